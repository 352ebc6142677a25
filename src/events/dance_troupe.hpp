#pragma once
#include "platform/component.hpp"

#include <vector>

/// Dancers in black and red. Whoever bumps into one has them all, and then all the others.
class BlackSheckersManager : public Component {
public:
    static inline Ref<BlackSheckersManager> Instance;

    std::vector<Ref<Object>> BlackTrm, RedTrm;         ///< places, those of the first dance first
    std::vector<Ref<Object>> EnemyObj;                 ///< who dances or fights now
    int  WaveCount = 0, LastWave = 1;                  ///< how often help has come; with which wave it is over
    bool Started = false;

    void CharacterHide();

    void onWake() override;
    void onTriggerEnter(const Contact& guest) override;
    void onStep() override;                            ///< only while a wave is there

private:
    Routine CharacterShow(int wave);
    void    place(const char* who, const Object& point, int wave);
    bool    allBeaten() const;
};
