/*
 * Zones in which the player can do something. SwitchSelectTrigger offers its action on entering,
 * or acts at once if it is automatic, and withdraws it on leaving. ChangeSwitch then works on the
 * listed things by the kind of switch, while GetResObj and DestroyObj make and clear what a
 * numbered choice stands for. ActionTrigger writes its kind and its place into the player's
 * GenericAction, and clears them only if they are still its own.
 */
#include "zones/switch_select_trigger.hpp"

#include "combat/condition.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/guest.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/scenes.hpp"
#include "platform/world.hpp"
#include "town/action_offers.hpp"
#include "town/town_menus.hpp"
#include "zones/switches.hpp"
#include "zones/zone_guests.hpp"

static const Register<SwitchSelectTrigger> type("SwitchSelectTrigger", [](Fields<SwitchSelectTrigger>& it) {
    it.field("Atype", &SwitchSelectTrigger::Atype); it.field("ON", &SwitchSelectTrigger::ON); it.field("gobj", &SwitchSelectTrigger::gobj);
    it.field("AddScenes", &SwitchSelectTrigger::AddScenes); it.field("ResourcePath", &SwitchSelectTrigger::ResourcePath);
    it.field("ResourcePathSub", &SwitchSelectTrigger::ResourcePathSub); it.field("isHideUIObj", &SwitchSelectTrigger::isHideUIObj);
    it.field("Auto", &SwitchSelectTrigger::Auto); it.field("AutoRemove", &SwitchSelectTrigger::AutoRemove);
    it.handler("ColliderOn", &SwitchSelectTrigger::ColliderOn);
});

// ---- Coming and going ----

void SwitchSelectTrigger::onStart() {
    Robjs.resize(ResourcePath.size());
    // Without main paths the sub ones get no slots, and GetResObj then makes none of them.
    RobjSubs.resize(ResourcePath.empty() ? 0 : ResourcePathSub.size());
    if (auto town = TownMenus::here(); town && isHideUIObj) town->HideUIsList.push_back(object());
}

void SwitchSelectTrigger::onTriggerEnter(const Contact& guest) {
    if (!enabled() || !isPlayer(guest)) return;
    if (Auto) return entered();
    offerAction(*this, guest, Atype);
}

/// Whoever is thrown out of it is no solid body for the moment.
void SwitchSelectTrigger::onTriggerLeave(const Contact& guest) {
    // Recognised by the tag, since isPlayer alone would miss them and the offer would remain.
    bool thrown = guest.otherObject && guest.otherObject->tag() == "Player" && isFallen(guest.otherObject);
    if (enabled() && (isPlayer(guest) || thrown)) OFF();
}

void SwitchSelectTrigger::OFF() {
    if (AutoRemove) left();
    withdrawAction(*this);
}

// Takes the collider away for a second, so that a player who is still inside can enter anew. The
// timer calls ColliderOn by the name registered above.
void SwitchSelectTrigger::ResetTrigger() {
    if (auto area = object()->get<Collider>()) area->setEnabled(false);
    later("ColliderOn", 1);
}

void SwitchSelectTrigger::ColliderOn() {
    if (auto area = object()->get<Collider>()) area->setEnabled(true);
}

// ---- What it does ----

void SwitchSelectTrigger::ChangeSwitch(bool on) {
    // The argument matters to BoundBallONOFF alone; lasers and scenes look at their present state
    // and reverse it. The sound is played for any kind, even one without a case.
    switch (Atype) {
        case ActionSwitchType::Botangumi_1F_Laser:
        case ActionSwitchType::Botangumi_2F_Laser: switchLasers(); break;
        case ActionSwitchType::BoundBombMake: throwBalls(); break;
        case ActionSwitchType::BoundBallONOFF:
            if (!gobj.empty() && gobj[0]) gobj[0]->setActive(on);
            break;
        case ActionSwitchType::PalaceDinner: changeScene(); break;
        default: break;
    }
    playSwitchSound("FX76");
}

/// The first thing is the barrier, the second its lever; the others are there when the barrier is not.
void SwitchSelectTrigger::switchLasers() {
    if (gobj.empty() || !gobj[0]) return;
    constexpr float stroke = 0.1f;
    constexpr Vec3  around{4, 2, 4};
    // The barrier itself remembers the state: this is what it will be after the switch, so if it
    // is away now, it comes back.
    bool barred = !gobj[0]->activeSelf();
    gobj[0]->setActive(barred);
    // Has to follow the change of the barrier, so that the new paths reckon with it. Only a box of
    // 8 by 4 by 8 around it is built again.
    if (Navigation::built()) Navigation::rebuildInside({gobj[0]->position() - around, gobj[0]->position() + around});              // whoever is after somebody gets through, too
    // Along the lever's own up: up by a stroke when the way opens, down by the same when it is
    // barred, so two presses bring it back.
    if (gobj.size() > 1 && gobj[1]) gobj[1]->move(gobj[1]->up() * (barred ? -stroke : stroke));
    // The first floor's kind stops after the fourth thing, the second floor's takes the whole
    // list. With six things, the former changes indexes 2 and 3, the latter 2 to 5.
    size_t last = Atype == ActionSwitchType::Botangumi_2F_Laser ? gobj.size() : std::min<size_t>(gobj.size(), 4);
    for (size_t i = 2; i < last; i++) {
        if (!gobj[i]) continue;
        gobj[i]->setActive(!barred);
        if (auto effect = i >= 4 && !barred ? gobj[i]->inChildren<Particles>() : nullptr) effect->play();
    }
}

/// Copies of the first thing fly off from each of the others.
void SwitchSelectTrigger::throwBalls() {
    for (size_t i = 1; i < gobj.size(); i++) {
        if (!gobj[0] || !gobj[i]) continue;
        auto ball = copy(gobj[0], gobj[i]->position(), {});
        // The copied thing may itself be switched off, and the copy with it.
        ball->setActive(true);
        if (auto body = ball->get<Body>()) body->setVelocity({-1, Chance::range(-1.f, -0.1f), -1});
    }
}

/// Whoever presses again while it is still being laid waits.
void SwitchSelectTrigger::changeScene() {
    if (AddScenes.empty() || (sceneOperation_ && !sceneOperation_->done())) return;
    // The same press lays the scene or takes it away, depending on whether it is loaded. Only the
    // first of the list is used.
    sceneOperation_ = Scenes::isLoaded(AddScenes[0]) ? Scenes::unload(AddScenes[0]) : Scenes::loadInBackground(AddScenes[0], true);
}

// ---- What the options of a choice have made ----

void SwitchSelectTrigger::GetResObj(int option) {
    // What the former option made goes first, even if the new one makes nothing.
    DestroyObj();
    auto make = [&](const std::vector<std::string>& paths, std::vector<Ref<Object>>& made) {
        auto i = static_cast<size_t>(option);
        // Negative options are ruled out before the index is used, as they would become huge ones.
        // The two lists are judged apart: with three main paths and one sub path, option 2 makes
        // only the main thing.
        if (option >= 0 && i < std::min(paths.size(), made.size()) && !paths[i].empty()) made[i] = copy(Resources::object(paths[i]));
    };
    make(ResourcePath, Robjs);
    make(ResourcePathSub, RobjSubs);
}

void SwitchSelectTrigger::DestroyObj() {
    for (auto* made : {&Robjs, &RobjSubs})
        for (auto& one : *made) {
            if (!one) continue;
            // People beneath it have to get off first, or they would be destroyed along with it.
            for (auto& who : one->allInChildren<RigidbodyCharacterController>(true)) getOff(*who->object());
            one->destroy();
            // The emptied slot keeps the next call from destroying it twice.
            one = nullptr;
        }
}

// ---- Places where one can do something ----

static const Register<ActionTrigger> action("ActionTrigger", [](Fields<ActionTrigger>& it) {
    it.field("atype", &ActionTrigger::atype);
    it.field("FlyCancel", &ActionTrigger::FlyCancel);
});

void ActionTrigger::onTriggerEnter(const Contact& guest) {
    // Only on entering: a flight that begins inside the zone is not stopped by it.
    auto flight = FlyCancel && isPlayer(guest) ? guest.otherObject->get<Fly>() : nullptr;
    if (flight && flight->IsActive()) flight->StopAbility(true);
    onTriggerStay(guest);
}

// Tried again for as long as the player stays, so the action comes back once another one has
// ended.
void ActionTrigger::onTriggerStay(const Contact& guest) {
    auto able = isPlayer(guest) ? guest.otherObject->get<GenericAction>() : nullptr;
    // The first zone keeps its claim: where two overlap, the second gets its turn when the type is
    // None again.
    if (!able || able->type != GenericActionType::None) return;
    able->type = atype;
    able->Place = object();
}

void ActionTrigger::onTriggerLeave(const Contact& guest) {
    auto able = isPlayer(guest) ? guest.otherObject->get<GenericAction>() : nullptr;
    // Leaving one of two overlapping zones must not wipe out what the other has written.
    if (!able || able->Place != object()) return;
    able->type = GenericActionType::None;
    able->Place = nullptr;
}
