#pragma once
#include "platform/component.hpp"

#include <array>

class IsRenderedDummy;

/// Lets light stand-ins walk the patrols of people whom nobody sees.
class CharacterPointManager : public Component {
public:
    static inline Ref<CharacterPointManager> Instance;

    Ref<Object> Dummy;                                 ///< what they are copied from
    std::array<Ref<IsRenderedDummy>, 151> Dummies;
    int DummyCnt = -1;                                 ///< the last one in use, -1 for none
    int UpdateIndex = 0;

    Ref<Object> Add(Ref<Object> character, int index); ///< its stand-in, or none; no character frees the place

    void onWake() override { Instance = this; }
    void onStart() override;
    void onStep() override;
};
