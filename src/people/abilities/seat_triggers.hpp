#pragma once
#include "platform/component.hpp"

#include <vector>

class SitObject;
class SleepObject;

/// Offers its seat to who comes near. Only the player has to press a button.
class SitTrigger : public Component {
public:
    Ref<SitObject> Sitobj;                             ///< none: the one on the same object
    bool SitEventInstant = false;
    bool SitObjCopy = false;                           ///< everybody gets a seat of their own
    bool NPC_ON = false, Enemy_ON = false;
    bool VisibleON = false, VisibleOFF = false;
    std::vector<Ref<Object>> VisibleObjs;              ///< shown while the player is near
    bool isInside = false;

    void onWake() override;
    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;
    void onDisable() override;

private:
    bool counts(const Contact& who) const;
    Ref<SitObject> ownSeat() const;
};

/// Gets up when the seated clip says so.
class SitEndOnAnimeEnd : public Component {
public:
    bool AnimatorOFF = false, DestroyMe = false;

    void SitEnd();
};

/// Offers its bed to the player, or a talk with who lies in it.
class SleepTrigger : public Component {
public:
    Ref<SleepObject> m_SleepObject;

    void ExitChara(Ref<Object> character);

    void onWake() override;
    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;
};
