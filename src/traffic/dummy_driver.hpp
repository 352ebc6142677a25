#pragma once
#include "platform/component.hpp"

#include <string>

/// A body without a mind at the wheel, but with a voice.
class DummyDriver : public Component {
public:
    int LooksLike = 0;                                 ///< the one of the cast with that number

    /// From now on it is somebody of flesh and blood, who says that and jogs home, or runs from a danger.
    void JumpOut(const std::string& line, Ref<Object> from);
};

Ref<Object> seatDummy(Object& car, int looksLike);
