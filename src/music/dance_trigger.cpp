/*
 * Runs a dance floor from the first step onto it until DanceEnd. Whoever enters is invited and, if
 * they dance, remembered in dancers_; the first accepted entry also shows the notice and starts
 * the song a moment later. DanceEnd undoes this in turn: dancers are released, the song stops, the
 * floor is destroyed and the town's own music comes back.
 */
#include "music/dance_trigger.hpp"

#include "core/animation_load_manager.hpp"
#include "core/localize.hpp"
#include "music/guests.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"

static const Register<DanceTrigger> type("DanceTrigger", [](Fields<DanceTrigger>& it) {
    it.field("Started", &DanceTrigger::Started);
    it.field("BGMfilename", &DanceTrigger::BGMfilename);
    it.field("motion", &DanceTrigger::motion);
    it.field("Speed", &DanceTrigger::Speed);
    it.handler("StartDanceSong", &DanceTrigger::StartDanceSong);
});

void DanceTrigger::onTriggerEnter(const Contact& who) {
    // The player and other trigger zones neither dance nor start the song.
    if (!who.other || who.other->isTrigger() || !who.otherObject || who.otherObject->tag() == "Player") return;
    // A body that Invite turns away starts nothing. A thing without a character controller is not
    // invited, yet it does start the song.
    if (who.otherObject->get<RigidbodyCharacterController>() && !Invite(*who.otherObject)) return;
    if (Started) return;
    Started = true;
    if (auto town = TownMessages::here()) town->ShowEventNotice(Localize::FindEvent("DanceSong"));
    // The name must match the handler registered above. DanceEnd cancels the call if it is still
    // waiting.
    later("StartDanceSong", 0.01f);
}

bool DanceTrigger::Invite(Object& who) {
    auto mind = who.get<CharacterAI>();
    auto animal = who.inParents<DanceGeneric>();
    int  floor = static_cast<int>(object()->id());
    Playing dance;
    if (mind) {
        // Who cannot be a guest now is still somebody's body: the song may start, but they do not
        // dance and are not remembered.
        if (!canBeGuest(*mind)) return true;
        letDance(*mind, motion, floor);
        mind->MakeObjHandR("Obj_GlowStickLight");
    } else if (animal) {
        // DanceEnd takes this back with ResetAvatar.
        animal->ChangeHumanoid();
        if (auto solid = animal->object()->get<Collider>()) solid->setEnabled(true);
        // The controller needs no check, because onTriggerEnter invites only those who have one.
        dance = who.get<RigidbodyCharacterController>()->play(Motion::whole(motion));
    } else return false;
    // At the usual 0.967, a motion made for 120 beats a minute runs at about 116.
    if (auto body = who.get<Animator>()) body->Speed = Speed;
    auto fetched = who.get<AnimationLoadManager>();    // a minute of dancing, for this evening only
    if (!fetched) fetched = who.add<AnimationLoadManager>();
    fetched->LoadAnimation(motion, "");
    dancers_.push_back({&who, dance});
    return true;
}

void DanceTrigger::StartDanceSong() {
    if (auto sounds = SoundManager::Instance()) sounds->PlayBgm(BGMfilename);
}

void DanceTrigger::DanceEnd() {
    // A floor on which nobody has started the song stays where it is, and a second call does
    // nothing.
    if (!Started) return;
    Started = false;                                   // from here on the situation's music may play again
    // Otherwise a start still waiting could play the song after its end.
    cancelAll();
    for (auto& [who, dance] : std::exchange(dancers_, {})) {
        // A dancer may have been destroyed while the song played.
        if (!who) continue;
        if (who->get<CharacterAI>()) backToTheirDay(*who);
        else if (auto animal = who->inParents<DanceGeneric>()) {
            dance.end();
            animal->ResetAvatar();
        }
    }
    if (auto sounds = SoundManager::Instance()) sounds->StopBgm();
    // Started is false again, so a body entering now would begin a new dance; the zone is closed
    // before the floor goes.
    if (auto zone = object()->get<Collider>()) zone->setEnabled(false);
    object()->setActive(false);
    object()->destroy();
    auto town = TownMusic::here();
    if (!town) return;
    town->BattleCheckBGM();
    town->Sound_BGM_MainID = BGMTrack::None;           // its tune has given way to the dance: a fight, too, has its music again
    town->Play_BGM_Main(true);
}

void DanceTrigger::BGMPause() {
    if (auto sounds = SoundManager::Instance()) sounds->PauseBgm(BGMfilename);
}

void DanceTrigger::BGMResume() {
    if (auto sounds = SoundManager::Instance()) sounds->ResumeBgm(BGMfilename);
}
