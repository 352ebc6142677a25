/*
 * Opens and shuts a door, either through an animator's flag or by moving its leaves from code. For
 * the second way OpenStart sets Open and enters the door with TownDoors, and each call of
 * DoorAnime then brings the leaves one frame closer to open or shut. HitCnt counts the guests in
 * the zone, and the last to leave shuts the door; with AutoClose it also shuts after a wait, if
 * nobody is in the way. Once it is shut and the count is 0, DoorAnime signs it off again.
 */
#include "zones/door_open.hpp"

#include "music/sound_manager.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/town_doors.hpp"
#include "town/town_player.hpp"
#include "zones/switch_select_trigger.hpp"

static const Register<DoorOpen> type("DoorOpen", [](Fields<DoorOpen>& it) {
    it.field("TriggerON", &DoorOpen::TriggerON);
    it.field("AutoClose", &DoorOpen::AutoClose);
    it.field("ScriptAnimationON", &DoorOpen::ScriptAnimationON);
    it.field("SoundPlayerOnly", &DoorOpen::SoundPlayerOnly);
    it.field("animator", &DoorOpen::animator);
    it.field("DoorL", &DoorOpen::DoorL);
    it.field("DoorR", &DoorOpen::DoorR);
    it.field("SoundFileName", &DoorOpen::SoundFileName);
    it.field("SoundFileNameClose", &DoorOpen::SoundFileNameClose);
    it.field("openType", &DoorOpen::openType);
    it.field("moveXYZ", &DoorOpen::moveXYZ);
    it.field("RotateLimit", &DoorOpen::RotateLimit);
    it.field("SlideLimit", &DoorOpen::SlideLimit);
    it.field("Speed", &DoorOpen::Speed);
    it.field("WaitNum", &DoorOpen::WaitNum);
    it.field("HitRadius", &DoorOpen::HitRadius);
    it.field("TriggerOFF_AfterOpen", &DoorOpen::TriggerOFF_AfterOpen);
    it.field("ActiveColAfterOpen", &DoorOpen::ActiveColAfterOpen);
    it.field("HideColAfterOpen", &DoorOpen::HideColAfterOpen);
});

constexpr float Hearing = 10 * 10;             // squared metres
constexpr float DegreesForSpeed = 200;
constexpr int   SlidingWaitsLess = 100;        // frames

void DoorOpen::onStart() {
    if (!ScriptAnimationON && !animator) animator = object()->inChildren<Animator>(true);
    // All movement is added to these poses, so the leaves must hang shut when the scene starts.
    if (DoorL) left_ = {DoorL->localPosition(), DoorL->localAngles()};
    if (DoorR) right_ = {DoorR->localPosition(), DoorR->localAngles()};
    // The check for people in the way then reaches as far as the zone itself, whatever radius was
    // set by hand.
    if (auto zone = object()->get<SphereCollider>()) HitRadius = zone->radius();
}

// ---- Who comes and goes ----

bool DoorOpen::minds(const Contact& who) const {
    if (!TriggerON || !enabled() || !who.other || who.other->isTrigger()) return false;
    auto& tag = who.otherObject->tag();
    return tag == "Player" || tag == "Character 1" || tag == "Enemy" || tag == "Car" || tag == "Segway";
}

void DoorOpen::onTriggerEnter(const Contact& who) {
    if (minds(who)) OpenStart(who.otherObject, false);
}

void DoorOpen::onTriggerLeave(const Contact& who) {
    if (!minds(who)) return;
    // DoorHitObjCheck may have set the count to 0 while a guest was still counted, so a late leave
    // must not take it below that.
    HitCnt = std::max(HitCnt - 1, 0);
    if (HitCnt == 0) DoorClose();
}

void DoorOpen::OpenStart(Ref<Object> who, bool byPlayer) {
    if (who) HitCnt++;                         // whoever pressed a button does not stand in the zone
    WaitCnt = 0;
    if (animator) animator->setBool("Open", true);
    // Asked before Open is set below: a second guest at an open door makes no sound.
    if (!Open && (byPlayer || !SoundPlayerOnly || (who && who->tag() == "Player"))) sound(SoundFileName);
    if (!ScriptAnimationON) return;
    Open = true;
    if (auto town = TownDoors::here()) town->DoorAnimeObjSet(this);
}

void DoorOpen::DoorClose() {
    if (animator) animator->setBool("Open", false);
    if (!ScriptAnimationON) return;
    if (Open) sound(SoundFileNameClose);
    Open = false;
}

// Puts the leaves back within one call and without a sound. HitCnt and the entry with TownDoors
// stay as they are; the next DoorAnime sees to the entry.
void DoorOpen::DoorCloseInstant() {
    Open = false;
    WaitCnt = 0;
    (openType == DoorOpenType::Slide ? Slide : RotateAngle)[static_cast<int>(moveXYZ)] = 0;
    moveLeaves();
}

void DoorOpen::sound(const std::string& name) const {
    auto town = TownPlayer::here();
    auto sounds = SoundManager::Instance();
    if (!name.empty() && town && sounds && town->GetDistancePlayer(object()->position()) < Hearing) sounds->PlaySeAtPoint(name, object()->position());
}

bool DoorOpen::DoorHitObjCheck() {
    static const uint32_t movers = layerMask({"Player", "Enemy", "CarCol"});
    // Whether or not somebody is found the wait starts anew, so a blocked door is looked at again
    // only after the full time.
    WaitCnt = 0;
    if (Physics::touches(object()->position(), HitRadius, movers)) return true;
    // A guest may vanish without leaving the zone. Its count would keep DoorAnime from ever
    // signing the door off.
    HitCnt = 0;
    DoorClose();
    return false;
}

// ---- Its movement ----

void DoorOpen::DoorAnime() {
    bool   slides = openType == DoorOpenType::Slide;
    float& now = (slides ? Slide : RotateAngle)[static_cast<int>(moveXYZ)];
    // With Speed 1.6 a leaf slides 1.6 metres a second, or swings 320 degrees a second, which
    // takes it to 95 degrees in about 0.3 seconds.
    float  most = slides ? SlideLimit : RotateLimit, step = Time::step() * Speed * (slides ? 1 : DegreesForSpeed);
    // Both ends are met exactly by the clamping, and the tests below for wide open and for 0 rely
    // on it.
    if (!Open) now = std::max(now - step, 0.f);
    else if (now < most) now = std::min(now + step, most);
    if (Open && now >= most) {
        // OpenActionDone is not reset when the door shuts, so what follows the opening happens the
        // first time only.
        if (!std::exchange(OpenActionDone, true)) OpenAction();
        // With WaitNum 400 a swinging door is checked at its 401st frame wide open, a sliding one
        // at its 301st.
        if (++WaitCnt > WaitNum - (slides ? SlidingWaitsLess : 0) && AutoClose) DoorHitObjCheck();
    }
    moveLeaves();
    // Comes after moveLeaves, so the leaves have reached their shut pose before the door is signed
    // off.
    if (auto town = TownDoors::here(); town && HitCnt == 0 && !Open && now == 0) town->DoorAnimeObjDestory(this);
}

void DoorOpen::moveLeaves() {
    auto move = [&](const Ref<Object>& leaf, const Shut& shut, float way) {
        if (!leaf) return;
        leaf->setLocalPosition(shut.at + Slide * way);
        leaf->setLocalAngles(shut.angles + RotateAngle * way);
    };
    move(DoorL, left_, 1);
    move(DoorR, right_, -1);
}

void DoorOpen::OpenAction() {
    auto triggers = [](const Object& of, bool on) {
        for (auto& zone : of.all<Collider>())
            if (zone->isTrigger()) zone->setEnabled(on);
    };
    if (TriggerOFF_AfterOpen) {
        triggers(*object(), false);
        if (auto area = object()->get<SwitchSelectTrigger>()) {
            area->OFF();
            area->setEnabled(false);
        }
    }
    // Follows the switching off above, so a trigger of the door itself can be listed here and
    // stays on.
    for (auto& one : ActiveColAfterOpen)
        if (one) triggers(*one, true);
    // Takes every collider, solid or not, and comes last: what stands in both lists ends up off.
    for (auto& one : HideColAfterOpen)
        if (one)
            for (auto& solid : one->all<Collider>()) solid->setEnabled(false);
}
