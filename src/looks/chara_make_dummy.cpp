/*
 * Moves a playable character onto another body and puts that body in the old one's place in the
 * town. ChangeStart checks the new body, hands over what the old one could do and owned, swaps the
 * two and destroys the old. onWake does the same when the maker has left a body for this
 * character, and then settles whether the body is steered or lives as one of the town. The helpers
 * read from the old body, so it has to last until they are all done.
 */
#include "looks/chara_make_dummy.hpp"

#include "looks/chara_make_tpc_manager.hpp"
#include "looks/look_data.hpp"
#include "looks/outfit_ability.hpp"
#include "looks/wearing.hpp"
#include "npc/character_ai_set.hpp"
#include "people/abilities/die.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/controller_handler.hpp"
#include "shapes/person_objects.hpp"
#include "talk/chat_event.hpp"
#include "town/system_manager.hpp"
#include "ui/show_error.hpp"
#include "zones/household.hpp"

static const Register<CharaMakeDummy> type("CharaMakeDummy", [](Fields<CharaMakeDummy>& it) {
    it.field("CharaNum", &CharaMakeDummy::CharaNum);
});

/// Until the player takes it over it is somebody of the town.
static void letLiveByItself(Object& body) {
    body.setTag("Character 1");
    body.events().raise("OnAllowGameplayInput", {false});
    if (auto input = body.get<PlayerInput>()) input->setEnabled(false);
    if (auto handler = body.get<ControllerHandler>()) handler->setEnabled(false);
    if (auto hands = body.get<InventoryHandler>()) hands->setEnabled(false);
    if (auto view = body.inChildren<IsRendered>(true)) view->StartBecame();
}

/// Wakes as the player, where the scene has its player stand. Who stood there lives their own life.
static void steer(Object& body, int chara) {
    auto town = World::first<SystemManager>(true);
    // Nothing to do without a town or a player in it, or if this body is the player already.
    if (!town || !town->m_Character || town->m_Character == &body) return;
    auto other = std::exchange(town->m_Character, &body);
    town->m_CharaNum = chara;
    // The two swap places, so this pose is kept before it is overwritten.
    Vec3 at = body.position();
    Quat turn = body.rotation();
    body.setPose(other->position(), other->rotation());
    other->setPose(at, turn);
    while (auto camera = CameraController::Following(*other)) camera->SetCharacter(&body);
    letLiveByItself(*other);
}

// Before anything in the town starts, so that nobody gets to know the stand-in. Only whom the camera follows is steered.
void CharaMakeDummy::onWake() {
    Ref<Object> body = object();
    if (auto built = CharaMakeTPCManager::Instance; built && built->Characters[CharaNum]) {
        // The place is emptied before ChangeStart runs, so the built body is taken once and a
        // dummy that wakes for the same character meanwhile finds none.
        body = std::exchange(built->Characters[CharaNum], {});
        ChangeStart(body);
    }
    // steer comes first because it brings the cameras to this body; the check below would
    // otherwise take the player's controls away from it.
    if (CharaNum == LookData::Played) steer(*body, CharaNum);
    if (!CameraController::Following(*body)) letLiveByItself(*body);
}

// ---- The same person on another body ----

static bool isWhole(Object& body, Object& old) {
    // A status is always needed, since passDay writes to it. An animator with a head is asked for
    // only if the old body had an animator.
    auto animator = body.get<Animator>();
    return body.get<CharacterStatus>() && (!old.get<Animator>() || (animator && animator->bone(Bone::Head)));
}

static void giveFace(Ref<Object> body) {
    auto looks = body ? body->get<PersonLooks>() : nullptr;
    // Puts on again the look it already has, and only when no face is found, so calling this twice
    // does no harm to a finished one.
    if (looks && !body->findBelow("face")) looks->wearNow(looks->look);
}

/// Some things can only be done once somebody has met what they are done with: the old body has.
static void passAbilities(Object& from, Object& to) {
    auto motor = to.get<RigidbodyCharacterController>();
    for (auto& known : from.all<Ability>()) {
        // Asked anew in each round, so an ability added a moment ago counts and two of one kind on
        // the old body give only one here.
        auto same = to.all<Ability>();
        if (std::any_of(same.begin(), same.end(), [&](auto& one) { return &one->type() == &known->type(); })) continue;
        AddedAbilities::AddAbility(motor, known->type().name, known->m_InputName, known->m_StartType, known->m_StopType);
    }
}

static bool isBaby(const Object& body) { return OutfitAbility::worn(body, OutfitAbility::IsBaby); }

static void fitSeat(Object& from, Object& to) {
    auto sit = to.get<Sit>(), sat = from.get<Sit>();
    if (!sit || !sat) return;
    // Babies sit at a height of their own. A body that comes out of baby clothes keeps the height
    // it was made with, and otherwise the old body's original height is passed on.
    if (isBaby(to)) sit->SetHeight(CharacterHeightTypeID::CatButler, false);
    else if (!isBaby(from)) sit->SetHeight(sat->HeightOriginal, true);
}

/// Ninjas are the fastest, children nearly.
static void setPace(Object& body, int chara) {
    constexpr float speeds[]{6, 6.2f, 7, 7, 7};
    auto fly = body.get<Fly>();
    if (!fly) return;
    // The outfit goes before the person: a ninja gets 7 whoever it is. Otherwise 0 gets 6, 1 gets
    // 6.2 and 2 to 4 get 7; other numbers keep the speed that the body came with.
    if (OutfitAbility::worn(body, OutfitAbility::IsNinja)) fly->m_FlySpeed = 7;
    else if (chara >= 0 && chara < static_cast<int>(std::size(speeds))) fly->m_FlySpeed = speeds[chara];
    // Kept in step with the speed above, also where that was left alone.
    fly->OriginalSpeed = fly->m_FlySpeed;
}

static void passVoice(Object& from, Object& to) {
    if (auto talk = to.get<ChatEvent>()) talk->DeepCopy(from.get<ChatEvent>());
    if (auto end = to.get<Die>(), before = from.get<Die>(); end && before) end->m_DieSound = before->m_DieSound;
}

/// Its home, its desk, its club and its way to school.
static void passDay(Object& from, Object& to) {
    auto who = to.get<CharacterStatus>(), before = from.get<CharacterStatus>();
    who->HomePoint = before->HomePoint;
    who->MySeat = before->MySeat;
    if (auto way = from.get<GotoSchoolAIset>()) to.add<GotoSchoolAIset>()->GotoSchoolAI = way->GotoSchoolAI;
    if (auto club = from.get<ChairSelect>()) to.add<ChairSelect>()->ClubChair = club->ClubChair;
}

static void takePlace(Ref<Object> old, Ref<Object> body) {
    // Off while it is moved and entered in the lists; ChangeStart switches it on when everything
    // is in place.
    body->setActive(false);
    body->setParent(old);                              // out of what is kept, into the town
    body->setParent(old->parent());
    // "Boku(Clone)" becomes "Boku". Without that ending find gives npos, and substr then keeps the
    // whole name.
    body->setName(body->name().substr(0, body->name().find("(Clone)")));
    body->setPose(old->position(), old->rotation());
    if (auto town = World::first<SystemManager>(true)) {
        std::replace(town->ChangeCharacter.begin(), town->ChangeCharacter.end(), old, body);
        if (town->m_Character == old) town->m_Character = body;
        // A shadow that hangs on the old body would be destroyed with it. Keeping its local pose
        // puts it at the same offset under the new one. The camera loop below ends only when
        // SetCharacter has taken each camera off the old body.
        if (town->BlobShadow && town->BlobShadow->isBelow(old.get())) town->BlobShadow->setParent(body, Object::Keep::Local);
    }
    while (auto camera = CameraController::Following(*old)) camera->SetCharacter(body);
}

bool CharaMakeDummy::ChangeStart(Ref<Object> newBody) {
    Ref<Object> old = object();
    if (!newBody || !isWhole(*newBody, *old)) {
        ShowError("ChangeStart", "The body " + (newBody ? newBody->name() : std::string("that is not there")) + " is not whole");
        if (newBody) newBody->destroy();
        return false;
    }
    // Has to be first: the new body may get its Sit, Fly or Die only here, and the steps below
    // look for them.
    passAbilities(*old, *newBody);
    fitSeat(*old, *newBody);
    setPace(*newBody, CharaNum);
    passVoice(*old, *newBody);
    passDay(*old, *newBody);
    giveFace(newBody);
    takeAlong(*old, *newBody);
    takePlace(old, newBody);
    // Goes off before the new body goes on, so the two are never active together.
    old->setActive(false);
    old->destroy();
    newBody->setActive(true);
    return true;
}

void CharaMakeDummy::LoadFaceInvoke() {
    // Without a town nothing happens, and a number beyond the end of the list is passed over;
    // giveFace itself takes an empty place.
    auto town = TownPlayer::here();
    for (int chara : {0, 1})
        if (town && chara < static_cast<int>(town->ChangeCharacter.size())) giveFace(at(town->ChangeCharacter, chara));
}
