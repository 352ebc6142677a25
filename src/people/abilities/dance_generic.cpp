/*
 * Swaps an animal's skeleton, capsule and seat height for human ones and back, and plays its
 * dances and its voice. onStart notes the animal's own measures, ChangeHumanoid replaces them, and
 * ResetAvatar restores them from those notes. The RagdollGenerater that ChangeHumanoid makes sure
 * of doubles as the mark of human form, which CheckHumanoid reads and ResetAvatar removes.
 */
#include "people/abilities/dance_generic.hpp"

#include "music/sound_manager.hpp"
#include "npc/random_walk.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/car_attack.hpp"

static const Register<DanceGeneric> dancer("DanceGeneric", [](Fields<DanceGeneric>& it) {
    it.field("HumanoidAvatar", &DanceGeneric::HumanoidAvatar); it.field("HumanoidColHeight", &DanceGeneric::HumanoidColHeight);
    it.field("HumanoidColYpos", &DanceGeneric::HumanoidColYpos); it.field("OriginalSitID", &DanceGeneric::OriginalSitID);
    it.field("HumanoidSitID", &DanceGeneric::HumanoidSitID);
});

namespace {
// Pairs a flag of CharacterStatus with the sound for it, so another animal needs just one more row
// in the table below.
struct Voice {
    bool CharacterStatus::* kind;
    const char*             sound;
};
const Voice Voices[] = {
    {&CharacterStatus::isCat, "nekonyaakawaii"}, {&CharacterStatus::isDog, "DogBarking"}, {&CharacterStatus::isPig, "Pig"},
    {&CharacterStatus::isCow, "CowMoo"}, {&CharacterStatus::isChicken, "Chicken"}, {&CharacterStatus::isSheepBaby, "SheepBaby"},
};
}

// Must run before the first change of shape, while skeleton and capsule are still the animal's
// own.
void DanceGeneric::onStart() {
    if (auto animator = object()->get<Animator>()) ownSkeleton_ = animator->skeleton();
    auto capsule = object()->get<CapsuleCollider>();
    if (!capsule) return;
    ownHeight_ = capsule->height();
    ownCentre_ = capsule->center().y;
    ownRadius_ = capsule->radius();
}

bool DanceGeneric::CheckHumanoid() const { return object()->get<RagdollGenerater>().alive(); }

// Only the height and the centre's y differ between the two forms. The radius goes back to the
// animal's own each time, whatever had set it in between.
void DanceGeneric::fit(float height, float centre) {
    auto capsule = object()->get<CapsuleCollider>();
    if (!capsule) return;
    capsule->setHeight(height);
    capsule->setCenter({capsule->center().x, centre, capsule->center().z});
    capsule->setRadius(ownRadius_);
}

// The monitor's layer names are reset after the swap, when the new skeleton is already in place.
void DanceGeneric::borrow(const std::string& skeleton) {
    if (auto animator = object()->get<Animator>()) animator->setSkeleton(skeleton);
    if (auto monitor = object()->get<AnimatorMonitor>()) monitor->ResetLayerName();
}

void DanceGeneric::ChangeHumanoidCol() { fit(HumanoidColHeight, HumanoidColYpos); }

// Without a HumanoidAvatar nothing at all is touched. Otherwise the running motion ends first,
// while the skeleton it was started on is still there.
void DanceGeneric::ChangeHumanoid() {
    if (HumanoidAvatar.empty()) return;
    if (auto motor = object()->get<RigidbodyCharacterController>()) motor->endMotion();
    if (auto sit = object()->get<Sit>()) sit->SetHeight(HumanoidSitID, false);
    borrow(HumanoidAvatar);
    ChangeHumanoidCol();
    auto limp = object()->get<RagdollGenerater>();
    if (!limp) limp = object()->add<RagdollGenerater>();
    // A ragdoll that already has its hip is taken as set up, so a second call neither adds another
    // nor builds it again.
    if (!limp->Hip_T) {
        limp->ragdollType = RagdollType::Boy;
        limp->RagdollSetFromType();
    }
    // The right hand stands for both: if it is known, the two hands are left as they are.
    if (auto who = object()->get<CharacterStatus>(); who && !who->HandRtrm) {
        who->HandLtrm = limp->HandL_T;
        who->HandRtrm = limp->HandR_T;
    }
    if (auto stroll = object()->get<RandomWalk>()) stroll->setEnabled(false);
}

// Relies on the notes from onStart; without them it would set an empty skeleton name and a capsule
// of height 0.
void DanceGeneric::ResetAvatar() {
    borrow(ownSkeleton_);
    fit(ownHeight_, ownCentre_);
    if (auto limp = object()->get<RagdollGenerater>()) limp->destroy();
    if (auto sit = object()->get<Sit>()) sit->SetHeight(OriginalSitID, false);
}

void DanceGeneric::AnimeStart(const std::string& stateName) {
    // The same state goes to base and upper layer, so legs and arms dance together.
    if (auto motor = object()->get<RigidbodyCharacterController>()) motor->play({.base = stateName, .upper = stateName, .walks = true});
}

// Sit1 gets the sitting clip, any other pose the petted one, and either plays once. The motion
// comes before the checks below, so it plays even where there is no status or no sound manager.
void DanceGeneric::Naku(DancePose pose) {
    if (auto motor = object()->get<RigidbodyCharacterController>())
        motor->play({.base = pose == DancePose::Sit1 ? "Arm_Cat|Sit_idle_2" : "Petted_idle", .once = true});
    auto who = object()->get<CharacterStatus>();
    auto sounds = SoundManager::Instance();
    if (!who || !sounds) return;
    // The flags are tested one by one, so a body with two of them set is heard twice.
    for (auto& [kind, sound] : Voices)
        if (who.get()->*kind) sounds->PlayVoiceAtPoint(sound, object()->position());
    // A horse has no row in the table; its sound comes from the CarAttack among its children.
    auto hooves = who->isHorse ? object()->inChildren<CarAttack>(true) : nullptr;
    if (hooves) hooves->PlaySound();
}
