#pragma once

/// How tall somebody is: every seat and bed has a place for each.
enum class CharacterHeightTypeID { Big1, Big2, Middle1, Middle2, Middle3, Small1, Small2, CatButler, None };

constexpr CharacterHeightTypeID heightTypeOf(float metres) {
    using enum CharacterHeightTypeID;
    return metres > 1.8f ? Big1 : metres > 1.74f ? Big2 : metres > 1.67f ? Middle1 : metres > 1.5f ? Middle2 : metres > 1.3f ? Middle3
         : metres > 1.1f ? Small1 : metres > .8f ? Small2 : CatButler;
}
