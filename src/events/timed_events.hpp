#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <vector>

class RideableObject;

// Casts that appear somewhere at their hours while the player is near. The central manager asks each once in a while.

/// The swans on the lake.
class SwanManager : public Component {
public:
    static inline Ref<SwanManager> Instance;

    std::vector<Ref<Object>> SwanS;

    void SwanShow();
    void SwanHide();                                   ///< those that nobody sits on

    void onWake() override { Instance = this; }
};

/// The riding club and its horses.
class RidingClubManager : public Component {
public:
    static inline Ref<RidingClubManager> Instance;

    void CharacterBeginCheck();
    Ref<RideableObject> SearchHorse();                 ///< a free one, or none

    void onWake() override { Instance = this; }
};

/// Skeletons and statues in the school at night.
class HoneoManager : public Component {
public:
    static inline Ref<HoneoManager> Instance;
    void CharacterBeginCheck();
    void onWake() override { Instance = this; }
};

/// The heroes' show.
class SentaiManager : public Component {
public:
    static inline Ref<SentaiManager> Instance;
    void CharacterBeginCheck();
    void onWake() override { Instance = this; }
};

/// The wedding in the chapel.
class ChapelEventManager : public Component {
public:
    static inline Ref<ChapelEventManager> Instance;
    void CharacterBeginCheck();
    void onWake() override { Instance = this; }
};

/// The barbecue on the beach.
class BeachBBQManager : public Component {
public:
    static inline Ref<BeachBBQManager> Instance;
    void CharacterBeginCheck();
    void onWake() override { Instance = this; }
};

/// The skeletons in the canal.
class SuiroGaikotuManager : public Component {
public:
    static inline Ref<SuiroGaikotuManager> Instance;
    void CharacterBeginCheck();
    void onWake() override { Instance = this; }
};
