#pragma once
#include "people/abilities/motion.hpp"
#include "platform/component.hpp"

#include <string>
#include <vector>

/// A dance floor: who steps on it dances to its song. It stays until the first has had enough.
class DanceTrigger : public Component {
public:
    static inline Ref<DanceTrigger> Instance;          ///< the floor that woke last

    bool        Started = false;
    std::string BGMfilename = "LiveHouse", motion = "dance_floor_01";
    float       Speed = 0.967f;                        ///< of the dancers, whose motion is made for 120 beats a minute

    void DanceEnd();                                   ///< gives the music back and is gone
    void BGMPause();
    void BGMResume();
    void StartDanceSong();

    void onWake() override { Instance = this; }
    void onTriggerEnter(const Contact& who) override;

private:
    bool Invite(Object& who);                          ///< false for who is nobody's body and no dancer
    struct Dancer {
        Ref<Object> who;
        Playing     dance;                             // an animal's; people have a mind that keeps theirs
    };
    std::vector<Dancer> dancers_;
};
