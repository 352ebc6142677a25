#include "zones/enter_trigger_resources.hpp"

#include "combat/condition.hpp"
#include "events/event_guest.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "talk/chat_event.hpp"
#include "town/town_memory.hpp"
#include "town/town_places.hpp"
#include "vehicles/car_health.hpp"
#include "zones/dont_destroy_flag.hpp"
#include "zones/zone_guests.hpp"

using Area = EnterTriggerResources;

static const RegisterMembers<AreaObjKind> kinds;
static const Register<DontDestroyFlag> flag("DontDestroyFlag");
static const Register<Area> type("EnterTriggerResources", [](Fields<Area>& it) {
    it.field("ResourceObjs", &Area::ResourceObjs); it.field("UnVisibleObjs", &Area::UnVisibleObjs); it.field("mType", &Area::mType);
    it.field("Pos", &Area::Pos); it.field("Rotate", &Area::Rotate); it.field("In", &Area::In); it.field("Exit", &Area::Exit);
    it.field("Trms", &Area::Trms); it.field("ObjSizeFitTrm", &Area::ObjSizeFitTrm);
    it.field("Character", &Area::Character); it.field("SitCharacter", &Area::SitCharacter); it.field("m_sitObjects", &Area::m_sitObjects);
    it.field("m_Actions", &Area::m_Actions); it.field("ChatStrings", &Area::ChatStrings);
});

void Area::onStart() {
    if (Character) sewAhead(ResourceObjs);
}

void Area::onTriggerEnter(const Contact& eye) {
    if (In && isEye(eye)) start(Load());
}
void Area::onTriggerLeave(const Contact& eye) {
    // Leaving a zone of kind Shiro unloads nothing while the town still places the character in
    // Shiro.
    bool inCastle = mType == AreaObjKind::Shiro && TownPlaces::here() && TownPlaces::now().m_CharaPlace == CharaPlace::Shiro;
    if (Exit && isEye(eye) && !inCastle) start(Unload());
}

void Area::showStandIns(bool on) {
    for (auto& one : UnVisibleObjs)
        if (one) one->setActive(on);
}

/// One thing a frame: nobody feels it coming.
Routine Area::Load() {
    int  mine = ++change_;
    // Kinds without a list, such as None and JetGirl, give null here, and the zone then keeps its
    // things in objs.
    auto pool = ResoucesManager::Instance ? ResoucesManager::Instance->GetObj(mType) : nullptr;
    objs.resize(ResourceObjs.size());
    for (size_t i = 0; i < ResourceObjs.size(); i++) {
        // A shared list is filled in order, so its size tells what is done: with 2 in it, 0 and 1
        // are skipped and 2 is made next. Own slots are asked one by one, since Unload may have
        // spared some of them.
        bool there = pool ? pool->size() > static_cast<int>(i) : objs[i].alive();
        if (there) continue;
        auto made = copy(Resources::object(ResourceObjs[i]));
        place(*made, i);
        if (pool) ResoucesManager::Instance->AddObj(mType, made);
        else objs[i] = made;
        co_await nextFrame();
        if (mine != change_) co_return;
        if (Character && made) settle(*made, i);
    }
    showStandIns(false);
}

// The lists may be shorter than ResourceObjs, and an index past the end leaves that setting alone.
// A marker in Trms is applied last, so it overrides Pos and Rotate; without one, ObjSizeFitTrm has
// no effect.
void Area::place(Object& made, size_t i) const {
    if (auto vehicle = made.get<CarHealth>()) vehicle->LoadResObjFlag = true;
    if (i < Pos.size()) made.setPosition(Pos[i]);
    if (i < Rotate.size()) made.setAngles(Rotate[i]);
    if (i >= Trms.size() || !Trms[i]) return;
    made.setPose(Trms[i]->position(), Trms[i]->rotation());
    if (ObjSizeFitTrm) made.setLocalScale(Trms[i]->localScale());
}

// Runs a frame after place, for residents only. Seat, action and greeting are independent: a
// missing seat, ActionMode::None or an empty string skips just that one.
void Area::settle(Object& resident, size_t i) const {
    auto mind = resident.get<CharacterAI>();
    auto sit = resident.get<Sit>();
    if (SitCharacter && sit && i < m_sitObjects.size() && m_sitObjects[i] && !knockedOut(resident)) {
        sit->SetSitObject(m_sitObjects[i]);
        resident.get<RigidbodyCharacterController>()->TryStartAbility(sit);
    }
    if (mind && i < m_Actions.size() && m_Actions[i] != ActionMode::None) {
        mind->isMoveMode = MoveMode::Action;
        mind->isActionMode = m_Actions[i];
        mind->nextMoveMode = MoveMode::None;
        mind->nextActionMode = ActionMode::None;
        mind->ActionCheck(m_Actions[i], false);
        auto clerks = TownPlaces::here() ? TownPlaces::now().CharacterClerks : nullptr;
        if (clerks && mind->isPurposeMode == PurposeMode::ShopMember) resident.setParent(clerks);
    }
    if (auto voice = resident.get<ChatEvent>(); voice && i < ChatStrings.size() && !ChatStrings[i].empty()) voice->str_Aisatu = ChatStrings[i];
}

/// Who went elsewhere or lies on the ground stays; so does whatever somebody is in, or what is marked.
bool Area::stays(const Object& one) const {
    // A resident who is not knocked out must have a CharacterStatus, as it is read without a test.
    if (Character) return knockedOut(one) || one.get<CharacterStatus>()->MovedFlag;
    return one.get<DontDestroyFlag>() || one.inChildren<RigidbodyCharacterController>(true);
}

Routine Area::Unload() {
    int mine = ++change_;
    showStandIns(true);
    co_await nextFrame();
    if (mine != change_) co_return;                    // the camera came back
    // The shared list goes as a whole, without asking stays; that test guards only what is in
    // objs.
    if (ResoucesManager::Instance && ResoucesManager::Instance->GetObj(mType)) ResoucesManager::Instance->DestroyImmediateObj(mType);
    // Spared things keep their slot, so the next Load finds them alive and makes no second copy.
    for (auto& one : objs)
        if (one && !stays(*one)) one->destroy();
    if (TownMemory::here()) TownMemory::now().FreeMemoryFlag = true;
}
