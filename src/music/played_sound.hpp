#pragma once
#include "platform/component.hpp"

#include <string>

class SoundSource;

/// An instrument's own sound, for as long as somebody plays it. In a show the song has it already, and so has the live house's
/// tune its band; in a fight one hears the fight. All keep the same time, so that friends play together.
class PlayedSound : public Component {
public:
    std::string Sound;                                 ///< a loop
    std::string Motion;                                ///< of whoever plays it; without one they step into it, as into a ride

    void onStep() override;

private:
    enum class Who { Nobody, Townsfolk, Player };
    Who  whoPlays() const;
    bool isNear(float metres) const;
    void begin();

    Ref<SoundSource> source_;
    Who              who_ = Who::Nobody;
    double           looks_ = 0;
};
