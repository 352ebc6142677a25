#include "events/enter_trigger_resources.hpp"

#include "core/dont_destroy_flag.hpp"
#include "events/zone_guests.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "player/rigidbody_character_controller.hpp"

using Area = EnterTriggerResources;

static const RegisterMembers<AreaObjKind, AreaObjKind::MobHouse2> kinds;
static const Register<Area> type("EnterTriggerResources", [](Fields<Area>& it) {
    it.field("ResourceObjs", &Area::ResourceObjs); it.field("UnVisibleObjs", &Area::UnVisibleObjs); it.field("mType", &Area::mType);
    it.field("Pos", &Area::Pos); it.field("Rotate", &Area::Rotate); it.field("In", &Area::In); it.field("Exit", &Area::Exit);
});

void Area::onTriggerEnter(const Contact& eye) {
    if (In && isEye(eye)) start(Load());
}
void Area::onTriggerLeave(const Contact& eye) {
    if (Exit && isEye(eye)) start(Unload());
}

void Area::showStandIns(bool on) {
    for (auto& one : UnVisibleObjs)
        if (one) one->setActive(on);
}

/// One thing a frame: nobody feels it coming.
Routine Area::Load() {
    int  mine = ++change_;
    auto pool = ResoucesManager::Instance ? ResoucesManager::Instance->GetObj(mType) : nullptr;
    objs.resize(ResourceObjs.size());
    for (size_t i = 0; i < ResourceObjs.size(); i++) {
        // A pool is filled in the order of ResourceObjs, so its size tells what is missing: with 3
        // of 5 there, only indices 3 and 4 are made. Without a pool each slot is checked by
        // itself.
        bool there = pool ? pool->size() > static_cast<int>(i) : objs[i].alive();
        if (there) continue;
        auto made = copy(Resources::object(ResourceObjs[i]));
        if (i < Pos.size()) made->setPosition(Pos[i]);
        if (i < Rotate.size()) made->setAngles(Rotate[i]);
        if (pool) ResoucesManager::Instance->AddObj(mType, made);
        else objs[i] = made;
        co_await nextFrame();
        // What was made so far remains listed, for the next Load to complete or Unload to remove.
        if (mine != change_) co_return;
    }
    showStandIns(false);
}

/// Whatever somebody is in, or what is marked, stays.
static bool stays(Object& one) { return one.get<DontDestroyFlag>() || one.inChildren<RigidbodyCharacterController>(true); }

Routine Area::Unload() {
    int mine = ++change_;
    showStandIns(true);
    co_await nextFrame();
    if (mine != change_) co_return;                    // the camera came back
    if (ResoucesManager::Instance && ResoucesManager::Instance->GetObj(mType)) ResoucesManager::Instance->DestroyImmediateObj(mType);
    // Things that stay are still alive in objs, so the next Load does not make them twice.
    for (auto& one : objs)
        if (one && !stays(*one)) one->destroy();
}
