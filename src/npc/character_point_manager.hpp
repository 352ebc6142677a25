#pragma once
#include "platform/component.hpp"

/// Lets light stand-ins walk the patrols of people whom nobody sees.
class CharacterPointManager : public Component {
public:
    static inline Ref<CharacterPointManager> Instance;

    Ref<Object> Dummy;

    Ref<Object> Add(Ref<Object> character, int index); ///< its stand-in, or none; no character frees the place

    void onWake() override { Instance = this; }
};
