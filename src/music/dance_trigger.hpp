#pragma once
#include "platform/component.hpp"

#include <string>

/// A dance floor: who steps on it dances to its song.
class DanceTrigger : public Component {
public:
    static inline Ref<DanceTrigger> Instance;          ///< the floor that woke last

    bool        Started = false;
    std::string BGMfilename, motion = "dance_floor_01";

    void DanceEnd();
    void BGMPause();
    void BGMResume();

    void onWake() override { Instance = this; }
};
