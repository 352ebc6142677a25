#pragma once
#include "people/mouth_kana.hpp"
#include "platform/component.hpp"

#include <string>
#include <vector>

class CharacterStatus;

/// Sings along: shows one sound after the other on a face. Silent, it keeps the mouth closed.
class LipSyncScript : public Component {
public:
    std::vector<MouthKana> mouthData;                  ///< what is still to come
    int   cnt = -1;                                    ///< which of them is shown
    float spd = 0.1f;                                  ///< a sound lasts 1 / (30 * spd) seconds
    float wait = 0;

    void        SetMouth(float speed, std::vector<MouthKana> sounds);
    std::string GetNowMouth() const;                   ///< "ka"; empty between lines
    void        SetStatus(Ref<CharacterStatus> who) { status = who; }

    void onWake() override;
    void onLateStep() override;

private:
    Ref<CharacterStatus> status;
};
