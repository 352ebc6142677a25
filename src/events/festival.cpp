/*
 * Staffs the stalls, moves a carried shrine up and down, equips whoever beats the drum and
 * launches fireworks. A stall's trigger starts Come when an eye enters and calls letGo when it
 * leaves far enough away. Between the two, Cobj is whoever serves, OldCobj the clerk's own body
 * while one in feast clothes stands in for it, and from_ the place to return to. The shrine and
 * the drum make their own changes in RideStart before handing on to the vehicle base.
 * FireworksShow is the common base of two shows and keeps one display at a time in fireobj_.
 */
#include "events/festival.hpp"

#include "core/localize.hpp"
#include "effects/fire_works_manager.hpp"
#include "events/event_guest.hpp"
#include "events/shows.hpp"
#include "inventory/inventory.hpp"
#include "looks/cloth_type.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/shopping_trigger.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "zones/zone_guests.hpp"

static const RegisterMembers<StallStaffType> keepers;
static const Register<MatsuriCharaTrigger> keeper("MatsuriCharaTrigger", [](Fields<MatsuriCharaTrigger>& it) {
    it.field("charaType", &MatsuriCharaTrigger::charaType);
    it.field("Respath", &MatsuriCharaTrigger::Respath);
    it.field("strigger", &MatsuriCharaTrigger::strigger);
});
static const Register<SaisenTrigger> offering("SaisenTrigger");
static const Register<MikoshiController, VehicleBaseController> shrine("MikoshiController", [](Fields<MikoshiController>& it) {
    it.field("MikoshiObj", &MikoshiController::MikoshiObj);
    it.field("AshiObj", &MikoshiController::AshiObj);
});
static const Register<MikoshiIkPoints> bearer("MikoshiIkPoints", [](Fields<MikoshiIkPoints>& it) {
    it.field("IKPoints", &MikoshiIkPoints::IKPoints);
    it.field("Mirror", &MikoshiIkPoints::Mirror);
});
static const Register<TaikoController, VehicleBaseController> drum("TaikoController", [](Fields<TaikoController>& it) {
    it.field("MakeItemHandL", &TaikoController::MakeItemHandL);
    it.field("MakeItemHandR", &TaikoController::MakeItemHandR);
});
static const Register<FireworksShow> show("FireworksShow", [](Fields<FireworksShow>& it) { it.field("FireworksPoint", &FireworksShow::FireworksPoint); });
static const Register<YuenchiCastleFireworksManager, FireworksShow> castle("YuenchiCastleFireworksManager");
static const Register<MatsuriManager, FireworksShow> festival("MatsuriManager");

// ---- Stalls and the offering box ----

static Ref<Object> clerkFor(StallStaffType kind) {
    // Indexed by StallStaffType, it gives a place in town->Clerks, or -1 for a stall without a
    // clerk. Kind 0 gives 6, which needs at least seven clerks in town; kind 3 gives -1 and so
    // null.
    static constexpr int clerks[]{6, 12, -1, -1, -1, 9, 11, 3, -1, -1, -1, 10, 13, 14};
    auto town = StudentManager::Instance;
    int  number = clerks[static_cast<size_t>(kind)];
    return town && number >= 0 && number < std::ssize(town->Clerks) ? town->Clerks[static_cast<size_t>(number)] : nullptr;
}

static void stand(Object& who, const Object& place) {
    // The body gets off whatever it rides, and its walking and navigation are switched off, before
    // it is placed, so that neither leads it away from the stall again.
    getOff(who);
    auto mind = who.get<CharacterAI>();
    mind->StopMove(true);
    mind->NavMeshOFF();
    mind->WaitMode = true;
    mind->m_RigidbodyCC->SetPosition(place.position());
    mind->m_RigidbodyCC->SetRotation(place.rotation());
}

static void keepHours(Object& who, bool on) {
    if (auto day = who.get<CharacterAI_Time>()) day->setEnabled(on);
}

void MatsuriCharaTrigger::onTriggerEnter(const Contact& eye) {
    // Somebody present or still on the way blocks a second call, so two eyes entering one after
    // the other bring one person.
    if (isEye(eye) && !Cobj && !coming_) coming_ = start(Come());
}

/// Whoever goes about with a friend is not called away. Their shop waits meanwhile.
Routine MatsuriCharaTrigger::Come() {
    // An empty Respath means a clerk borrowed from the town, who has to be given back; otherwise a
    // fresh copy is made, which letGo sends away.
    bool clerk = Respath.empty();
    auto who = clerk ? clerkFor(charaType) : copy(Resources::object(Respath), object()->position(), object()->rotation());
    if (!who || who->get<CharacterStatus>()->MovedFlag) co_return;
    who->setActive(true);
    // Taken before stand moves the body, since letGo returns a clerk to this spot.
    from_ = who->position();
    Cobj = who;
    keepHours(*who, false);
    stand(*who, *object());
    co_await seconds(0.01f);
    // Cobj can have become empty during the wait, so it is tested again before use.
    if (!Cobj) co_return;
    auto mind = Cobj->get<CharacterAI>();
    if (clerk && mind->ChangeCloth(ClothType::Matsuri, true, false, true, true) && mind->NewCloth) {
        // The feast clothes come as a second body with its own schedule and position, so both are
        // set again; the first body is kept for letGo to change back to.
        OldCobj = std::exchange(Cobj, mind->NewCloth);
        keepHours(*Cobj, false);
        stand(*Cobj, *object());
    }
    if (auto speech = Cobj->get<ChatEvent>()) {
        // A clerk who has a greeting keeps it; a copy gets the stall's greeting in any case.
        if (speech->str_Aisatu.empty() || !clerk) speech->str_Aisatu = speech->DefaultAisatu = Localize::FindChat("いらっしゃいませ！");
        speech->ShopMember = true;
    }
    if (strigger) strigger->ShopCharacter = Cobj;
}

bool MatsuriCharaTrigger::isBusy() const {
    // Needs a Cobj: letGo tests for one before it asks.
    auto mind = Cobj->get<CharacterAI>();
    auto does = mind->isMoveMode;
    return mind->DefendHuman || does == MoveMode::Chase || does == MoveMode::Attack || does == MoveMode::Defend || does == MoveMode::Runaway;
}

void MatsuriCharaTrigger::onTriggerLeave(const Contact& eye) {
    constexpr float near = 500;                        // squared metres
    // 500 squared metres is a distance of about 22 metres. Leaving the trigger 10 metres from the
    // clerk gives 100, and the clerk stays.
    if (isEye(eye) && Cobj && TownPlayer::now().GetDistancePlayer(Cobj->position()) >= near) letGo();
}

/// Back to the shop, in their own clothes.
void MatsuriCharaTrigger::letGo() {
    // Comes before the busy test: even when somebody busy is kept, the rest of their arrival is
    // called off.
    stop(coming_);
    if (!Cobj || isBusy()) return;
    auto who = std::exchange(Cobj, nullptr), own = std::exchange(OldCobj, nullptr);
    if (!Respath.empty()) return sendAway(who);
    auto mind = who->get<CharacterAI>();
    mind->WaitMode = false;
    mind->m_RigidbodyCC->SetPosition(from_);           // there the own body takes over
    if (own && mind->ResetCloth(true, false)) who = own;
    keepHours(*who, true);
    auto status = who->get<CharacterStatus>();
    status->MovedFlag = false;
    status->ByebyeEndON = true;
    status->ByebyeEnd();
}

/// A clerk in the middle of something goes home from there.
void MatsuriCharaTrigger::onDisable() {
    letGo();
    // Cobj is still set here only if letGo refused because they were busy. A clerk then just gets
    // the schedule back, without a change of place or clothes.
    auto busy = std::exchange(Cobj, nullptr);
    if (busy && Respath.empty()) keepHours(*busy, true);
    else sendAway(busy);
}

void SaisenTrigger::onTriggerEnter(const Contact& guest) {
    offerAction(*this, guest, ActionDeed::Saisen);
    if (auto hands = isPlayer(guest) ? guest.otherObject->get<Inventory>() : nullptr) hands->UnequipCurrentItem();
}

void SaisenTrigger::onTriggerLeave(const Contact& guest) { withdrawAction(*this, guest); }

// ---- What is carried and beaten ----

/// Put down, it belongs to its feast again: it goes with it, or at once if that is over.
void MikoshiController::RideStart(bool on) {
    // The parent is noted before the base call. A shrine lifted without a parent leaves feast_ and
    // ofFeast_ as they were.
    if (on && object()->parent()) {
        feast_ = object()->parent();
        ofFeast_ = true;
    }
    if (AshiObj) AshiObj->setActive(!on);
    auto who = RidingCharacter ? RidingCharacter->get<CharacterStatus>() : nullptr;
    // The height at which it rests and from which it bobs: 0.18 for a bearer whose Sex is 0, 0.05
    // for others or when there is no status to ask, 0 once put down.
    rest_ = on ? (who && who->Sex == 0 ? 0.18f : 0.05f) : 0;
    if (MikoshiObj) MikoshiObj->setLocalPosition(Up * rest_);
    VehicleBaseController::RideStart(on);
    if (on || !ofFeast_) return;
    feast_ ? object()->setParent(feast_) : object()->destroy();
}

/// Slowly up and quickly down, as long as it moves.
void MikoshiController::onPhysicsStep() {
    VehicleBaseController::onPhysicsStep();
    constexpr float bob = 0.06f, up = 0.18f, down = 0.5f;      // metres, metres a second
    if (!RidingCharacter || !MikoshiObj) return;
    float high = MikoshiObj->localPosition().y, step = Time::physicsStep();
    // With rest_ at 0.05 it climbs to 0.11 in about a third of a second, turns, and is down again
    // after some 0.12 seconds. Below a pace of 0.1 in either direction it sinks to rest_ and stays
    // there.
    if (std::abs(pace_) < 0.1f) high = std::max(high - down * step, rest_);
    else if (rises_) rises_ = (high += up * step) < rest_ + bob;
    else rises_ = (high -= down * step) <= rest_;
    MikoshiObj->setLocalPosition(Up * high);
}

void TaikoController::RideStart(bool on) {
    auto thing = object()->parent();
    // The MoveObj under the same parent is hidden while the drum is in use and comes back
    // afterwards.
    if (auto ready = thing ? thing->find("MoveObj") : nullptr) ready->setActive(!on);
    auto hands = RidingCharacter ? RidingCharacter->get<CharacterAI>() : nullptr;
    if (hands && !MakeItemHandL.empty()) on ? hands->MakeObjHandL(MakeItemHandL) : hands->DestroyObjHandL(MakeItemHandL);
    // The cast drops the result of MakeObjHandR, as both branches of the conditional have to be
    // void.
    if (hands && !MakeItemHandR.empty()) on ? (void)hands->MakeObjHandR(MakeItemHandR) : hands->DestroyObjHandR(MakeItemHandR);
    VehicleBaseController::RideStart(on);
}

// ---- Fireworks ----

/// Whoever buys a second show sees it from the beginning.
void FireworksShow::StartFireWorks() {
    if (fireobj_) fireobj_->destroy();
    auto things = DeskObjManager::Instance;
    // Without a manager or without points fireobj_ becomes null and the show ends below, so
    // FireworksPoint[0] is read only when there is a first point.
    fireobj_ = things && !FireworksPoint.empty() ? things->GetObj({}, DeskObjType::FireWorks, false, 0) : nullptr;
    auto fires = fireobj_ ? fireobj_->get<FireWorksManager>() : nullptr;
    if (!fires) return;
    fireobj_->setPosition(FireworksPoint[0]->position());
    fires->FirePoints = FireworksPoint;
    fires->StartFire(true);
}

// The display is an object of its own, so it is destroyed here when the show is switched off.
void FireworksShow::onDisable() {
    if (fireobj_) fireobj_->destroy();
}
