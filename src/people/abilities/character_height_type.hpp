#pragma once

/// How tall somebody is: every seat and bed has a place for each.
enum class CharacterHeightTypeID { Big1, Big2, Middle1, Middle2, Middle3, Small1, Small2, CatButler, None };
