/*
 * Works the movable and burning things of a home: curtains, fireplace, drawers, heated table and
 * festive lights. Walking into a curtain, fireplace or light trigger only offers an action, and
 * leaving withdraws it; other methods carry it out. Curtains and drawers are enabled by a command,
 * move a little in each onStep and disable themselves once nothing moves. Sets of lights know of
 * each other through the town's Illuminations list.
 */
#include "zones/household.hpp"

#include "effects/effect_triggers.hpp"
#include "effects/particle_manager.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "town/town_prompts.hpp"
#include "zones/switches.hpp"

static const Register<CurtainOpen> curtain("CurtainOpen", [](Fields<CurtainOpen>& it) {
    it.field("jikuType", &CurtainOpen::jikuType); it.field("Max", &CurtainOpen::Max); it.field("Step", &CurtainOpen::Step);
    it.field("Open", &CurtainOpen::Open); it.field("ChangeTrm", &CurtainOpen::ChangeTrm);
});
static const Register<DanroActionTrigger> fireplace("DanroActionTrigger", [](Fields<DanroActionTrigger>& it) {
    it.field("ShowSelectWindow", &DanroActionTrigger::ShowSelectWindow);
    // later and cancel find the method by this string, so it must stay the same as theirs.
    it.handler("DestroyFire", &DanroActionTrigger::DestroyFire);
});
static const Register<HikidasiOpen> cabinet("HikidasiOpen", [](Fields<HikidasiOpen>& it) {
    it.field("HikidasiTrm", &HikidasiOpen::HikidasiTrm); it.field("openType", &HikidasiOpen::openType); it.field("moveXYZ", &HikidasiOpen::moveXYZ);
    it.field("SlideLimit", &HikidasiOpen::SlideLimit); it.field("RotateLimit", &HikidasiOpen::RotateLimit); it.field("Speed", &HikidasiOpen::Speed);
    it.field("Reverse", &HikidasiOpen::Reverse); it.field("OpenSound", &HikidasiOpen::OpenSound); it.field("CloseSound", &HikidasiOpen::CloseSound);
});
static const Register<KotatsuScript> kotatsu("KotatsuScript", [](Fields<KotatsuScript>& it) {
    it.field("Futon", &KotatsuScript::Futon);
    it.handler("Set", &KotatsuScript::Set);
    it.handler("Reset", &KotatsuScript::Reset);
});
static const Register<IlumiSwitchTrigger> lights("IlumiSwitchTrigger", [](Fields<IlumiSwitchTrigger>& it) {
    it.field("rtype", &IlumiSwitchTrigger::rtype);
    it.field("ResourcePath", &IlumiSwitchTrigger::ResourcePath);
});
static const Register<ChairSelect> clubSeat("ChairSelect", [](Fields<ChairSelect>& it) {
    it.field("ClubChair", &ChairSelect::ClubChair);
});

// ---- Curtains ----

void CurtainOpen::onStart() {
    // This comes before CloseInstant, because widen does nothing without a ChangeTrm.
    if (!ChangeTrm) ChangeTrm = object();
    if (!Open) CloseInstant();
    setEnabled(false);
}

// Adding the whole Max overshoots and is cut back: from a scale of 1, 1 + 6.43 = 7.43 becomes
// 6.43. The curtain is thus shut in one call, whatever its width was.
void CurtainOpen::CloseInstant() {
    Open = isOpen = isClose = false;
    widen(Max);
}

// Adds to the scale along jikuType and keeps it between 1 and Max, so Max must not be below 1. The
// result is true while the limit has not cut the step: at 6.4, adding 0.1 gives 6.43 and false.
// Axis Y is refused, which ends the movement at once.
bool CurtainOpen::widen(float by) {
    if (jikuType == DoorAxis::Y || !ChangeTrm) return false;
    Vec3   size = ChangeTrm->localScale();
    float& width = size[static_cast<int>(jikuType)];
    float  wanted = width + by;
    width = std::clamp(wanted, 1.f, Max);
    ChangeTrm->setLocalScale(size);
    return width == wanted;
}

void CurtainOpen::onStep() {
    // With the default Step this is 0.05 * 100 = 5 a second, so going from 1 to 6.43 takes about
    // 1.1 seconds at any frame rate.
    float by = Step * 100 * Time::step();
    if (isOpen) isOpen = widen(-by);
    if (isClose) isClose = widen(by);
    // OpenInvoke and CloseInvoke merely enable the component; the direction comes from isOpen or
    // isClose. With neither set, the first step turns it off again.
    if (!isOpen && !isClose) setEnabled(false);
}

void CurtainOpen::onTriggerEnter(const Contact& guest) { offerAction(*this, guest, ActionSwitchType::CurtainOpen); }
void CurtainOpen::onTriggerLeave(const Contact& guest) { withdrawAction(*this, guest); }

// ---- The fireplace ----

void DanroActionTrigger::Make() {
    auto at = object()->inChildren<FirePos>(true);
    auto maker = ParticleManager::Instance;
    if (!at || !maker) return;
    // StopFire leaves a removal pending for a second. Lighting again within it must call that off,
    // or the new flames would be destroyed.
    cancel("DestroyFire");
    if (!FireObj) {
        FireObj = maker->MakeParticle(at->object(), ParticleKind::Fire, false, false);
        playSwitchSound("fireboo2");
    }
    if (auto flames = FireObj ? FireObj->get<Particles>() : nullptr) flames->play();
}

// The flames stop now, but their object stays for one more second before DestroyFire removes it.
void DanroActionTrigger::StopFire() {
    if (!FireObj) return;
    if (auto flames = FireObj->get<Particles>()) flames->stop();
    playSwitchSound("kati4");
    later("DestroyFire", 1);
}

void DanroActionTrigger::DestroyFire() {
    if (FireObj) FireObj->destroy();
    // ONOFF decides by FireObj, so it must be empty before the button can light a new fire.
    FireObj = nullptr;
}

void DanroActionTrigger::onTriggerEnter(const Contact& guest) { offerAction(*this, guest, ActionSwitchType::Danro); }
void DanroActionTrigger::onTriggerLeave(const Contact& guest) { withdrawAction(*this, guest); }

// ---- Drawers ----

void HikidasiOpen::onStart() {
    // The resting poses are kept in the same order as HikidasiTrm. onStep sets each drawer from
    // its resting pose plus an offset, so no error builds up over many openings.
    for (auto& one : HikidasiTrm) drawers_.push_back({one->localPosition(), one->localAngles()});
    setEnabled(false);
}

/// The first one opens and shuts, then the second one, and so on.
void HikidasiOpen::ActionStart() {
    // Without drawers the remainder below would divide by zero.
    if (drawers_.empty()) return;
    bool shut = NowOpenNum < 0;
    playSwitchSound(shut ? OpenSound : CloseSound);
    NowOpenNum = shut ? next_ : -1;
    // next_ moves on at opening, not at shutting, and wraps: with three drawers it goes 0, 1, 2,
    // 0.
    if (shut) next_ = (next_ + 1) % static_cast<int>(drawers_.size());
    setEnabled(true);
}

void HikidasiOpen::onStep() {
    bool  slides = openType == DoorOpenType::Slide, moves = false;
    float by = Speed * Time::step();
    for (size_t i = 0; i < drawers_.size(); i++) {
        auto& [at, angles, out] = drawers_[i];
        // Only the drawer numbered NowOpenNum has a goal other than 0. One that is still closing
        // therefore carries on while the next one opens.
        float wanted = static_cast<int>(i) != NowOpenNum ? 0 : slides ? SlideLimit : RotateLimit;
        if (out == wanted) continue;
        // min and max land exactly on the goal, which lets the comparison above tell that a drawer
        // has arrived. At 1.6 a second, a slide of 0.7 takes about 0.44 seconds.
        out = out < wanted ? std::min(out + by, wanted) : std::max(out - by, wanted);
        moves = true;
        Vec3 way;
        way[static_cast<int>(moveXYZ)] = Reverse ? -out : out;
        if (slides) HikidasiTrm[i]->setLocalPosition(at + way);
        else HikidasiTrm[i]->setLocalAngles(angles + way);
    }
    if (!moves) setEnabled(false);
}

// ---- The heated table ----

void KotatsuScript::change(int sitters) {
    // Counts sitters, so with two at the table the blanket stays up when one leaves. The floor of
    // 0 keeps a surplus Reset from swallowing the next Set.
    sitters_ = std::max(sitters_ + sitters, 0);
    if (Futon) Futon->setLocalScale(sitters_ > 0 ? Vec3{1.05f, 1.22f, 1.05f} : Ones);
}

// ---- Festive lights ----

/// Only one set shines at a time.
Ref<Object> IlumiSwitchTrigger::GetObj() {
    auto town = TownPrompts::here();
    // Already lit, it hands back the same object; without a path or a town it stays dark and
    // returns none.
    if (Gobj || ResourcePath.empty() || !town) return Gobj;
    if (rtype == ActionSwitchType::Illumi)
        for (auto& one : town->Illuminations)
            if (auto other = one ? one->get<IlumiSwitchTrigger>() : nullptr) other->DestroyObj();
    // Sets of each rtype are listed here, but only lighting one of type Illumi puts the listed
    // others out.
    town->Illuminations.add(object());
    return Gobj = copy(Resources::object(ResourcePath));
}

void IlumiSwitchTrigger::DestroyObj() {
    if (Gobj) Gobj->destroy();
    Gobj = nullptr;
    if (auto town = TownPrompts::here()) town->Illuminations.remove(object());
}

void IlumiSwitchTrigger::onTriggerEnter(const Contact& guest) { offerAction(*this, guest, rtype); }
void IlumiSwitchTrigger::onTriggerLeave(const Contact& guest) { withdrawAction(*this, guest); }
