#pragma once
#include "platform/component.hpp"

#include <array>

/// Keeps the playable bodies that the maker has built until the town takes them.
class CharaMakeTPCManager : public Component {
public:
    static inline Ref<CharaMakeTPCManager> Instance;

    std::array<Ref<Object>, 10> Characters;            ///< boy, girl, child boy, child girl

    void onWake() override { Instance = this; }
};
