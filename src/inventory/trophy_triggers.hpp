#pragma once
#include "inventory/trophy_id.hpp"
#include "people/abilities/motion.hpp"
#include "platform/component.hpp"

#include <string>

class CharacterStatus;

/// A place where a sports lesson counts for whoever comes dressed for it.
class TrophyTrigger : public Component {
public:
    TrophyID m_trophy = TrophyID::None;

    void onTriggerEnter(const Contact& visitor) override;

private:
    void danceOrStop(const Object& body);

    Playing dance_;                                    // the visitor's
};

/// The same at any hour, and for swimmers.
class TaiikuRunTrophyTrigger : public Component {
public:
    TrophyID m_trophy = TrophyID::None;

    void onTriggerEnter(const Contact& visitor) override;
};

/// Honours whoever sits down on its seat.
class TrophySeat : public Component {
public:
    TrophyID Trophy = TrophyID::None;
};

/// Honours whoever keeps up with the one it sits on.
class JetAoiTrophyTrigger : public Component {
public:
    float SecMac = 3, SecCount = 0;                    ///< how often the player must be seen close by, and was
    bool  Checked = false;
    std::string During;                                ///< counts only in that part of its day; any time if empty

    void onStep() override;
};
