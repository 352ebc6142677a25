#pragma once
#include "platform/component.hpp"

/// An instrument's own sound, for as long as somebody plays it. In a show the song has it already, and so has the live house's tune its band.
class PlayedSound : public Component {
public:
    std::string Sound;                                 ///< a loop

    void onStep() override;
};
