/*
 * Carries out what a person does at a spot, from eating to lifting weights. SetTarget reads the
 * kind from the ActionTrigger there, CanStartAbility refuses Kind::None, and AbilityStarted turns
 * the kind into state names, feeds or trains the person and deals with the dish. The state names
 * also choose the side effects, so ChooseStates has to run first. AbilityStopped ends the sound,
 * clears the things in hand and resets the kind, while tiredness and the turn at the desk carry
 * over to the next action.
 */
#include "people/abilities/generic_action.hpp"

#include "combat/health.hpp"
#include "core/localize.hpp"
#include "inventory/item_sub.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/seen.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "talk/chat_event.hpp"
#include "talk/eat_trigger.hpp"
#include "things/desk_obj_manager.hpp"
#include "zones/switch_select_trigger.hpp"

using Kind = GenericActionType;

static const Register<GenericAction, Ability> registered("GenericAction", [](Fields<GenericAction>& it) {
    it.field("type", &GenericAction::type);
    it.field("StopOnSitEnd", &GenericAction::StopOnSitEnd);
    it.field("DeskActionAnimes", &GenericAction::DeskActionAnimes);
    it.handler("StopGenericAction", &GenericAction::StopGenericAction);
});

// ---- What each action looks like, is called and starts ----

struct Look { Kind type; const char *base, *upper; };
// A kind without a row, such as Write, gets no names from here. StartSideEffects compares the
// upper names as text, so renaming "danbel" here means changing it there too.
static const Look looks[]{
    {Kind::PC, "", "pc01"}, {Kind::Eat, "", "eat01"}, {Kind::EatHand, "", "eat01"}, {Kind::EatFork, "", "eat01"}, {Kind::EatSpoon, "", "eat01"},
    {Kind::EatHasi, "", "eat 01_LhandDown"}, {Kind::EatObj, "", "eat 01_LhandDown"}, {Kind::EatKnifeFork, "", "eat02"},
    {Kind::EatSpoonH, "", "eat 01 high"}, {Kind::EatSushi, "", "Eat"}, {Kind::Drink, "", "drink 03"}, {Kind::DrinkCup, "", "drink 04"},
    {Kind::DrinkSadou, "", "sado_otoko"}, {Kind::Piano02, "", "piano02"}, {Kind::Danberu, "", "danbel"}, {Kind::ReadBook, "", "ReadBook"},
    {Kind::Sleep, "bed_01", "bed_01"}, {Kind::Squat, "squat_otoko", "squat_otoko"}, {Kind::MicStand01, "micstand01", "micstand01"},
    {Kind::MicStand02, "micstand02", "micstand02"}, {Kind::MicStand03, "micstand03", "micstand03"},
    {Kind::MicStand04, "micstand04", "micstand04"}, {Kind::Drum1, "drum_sit_girl", "drum_sit_girl"}};

// Each kind in this list needs a DisableObject, or AbilityStarted gives up. DrinkSadou is not in
// it, so it starts without one and calls SadouObjMake in StartSideEffects.
static bool isMeal(Kind type) {
    static const Kind meals[]{Kind::Eat, Kind::Drink, Kind::EatSushi, Kind::EatHand, Kind::EatKnifeFork, Kind::EatFork, Kind::EatSpoon,
                              Kind::EatHasi, Kind::DrinkCup, Kind::EatObj, Kind::EatSpoonH};
    return std::find(std::begin(meals), std::end(meals), type) != std::end(meals);
}

std::string GenericAction::Prompt() const {
    if (m_Active) return "Action:Stop";
    switch (type) {
    case Kind::PC: return "Action:PC";
    case Kind::Drink: case Kind::DrinkCup: case Kind::DrinkSadou: return "Action:Drink";
    case Kind::Piano02: return "Action:Piano";
    case Kind::Sleep: return "Action:Sleep";
    case Kind::Danberu: return "Action:Dumbbell";
    case Kind::ReadBook: return "Action:Read a book";
    case Kind::Squat: return "Action: Squat";
    case Kind::DeskAction: return "Action:" + NextAtDesk();
    default: return isMeal(type) ? "Action:Eat" : "Action";
    }
}

std::string GenericAction::NextAtDesk() const {
    // The remainder keeps the index inside the list even if the list has become shorter: 7 with
    // five entries gives 7 % 5 = 2, "desk_sit_03". The test for an empty list prevents a division
    // by zero.
    return DeskActionAnimes.empty() ? "" : DeskActionAnimes[static_cast<size_t>(DeskActionNum) % DeskActionAnimes.size()];
}

void GenericAction::ChatTired() {
    if (auto speech = object()->get<ChatEvent>()) speech->Chat(Localize::FindChat("疲れた！！"));
}

// ---- Start ----

void GenericAction::SetTarget(const Ref<Object>& place) {
    auto zone = place ? place->get<ActionTrigger>() : nullptr;
    type = zone ? zone->atype : Kind::None;
    Place = place;
}

bool GenericAction::CanStartAbility() {
    auto anime = object()->get<GenericAnime>();
    // A motion that GenericAnime is playing goes first; a body without that ability is not held up
    // by it.
    return enabled() && !(anime && anime->m_Active) && type != Kind::None;
}

void GenericAction::ChooseStates() {
    for (auto& look : looks)
        if (look.type == type) {
            m_BaseStateName = look.base;
            m_UpperBodyStateName = look.upper;
        }
    if (type == Kind::DeskAction && !DeskActionAnimes.empty()) {
        m_BaseStateName.clear();
        m_UpperBodyStateName = NextAtDesk();
    }
}

void GenericAction::AbilityStarted() {
    ChooseStates();
    if (m_Animator) m_Animator->setEnabled(true);
    auto sit = object()->get<::Sit>();
    if (Sit) {
        StopOnMove = true;
        // The seat is taken before the meal starts, because StartMeal is told below whether sit is
        // active by then.
        if (sit && !sit->m_Active && sit->m_SitObject) sit->StartAbility();
    }
    m_Controller->StopMovement();
    ObjectDeleteOnEnd = false;
    if (isMeal(type)) {
        if (!DisableObject) {
            // A meal without a dish ends here, before StartMeal would dereference it and before
            // the base class starts the ability.
            StopAbility(true);
            return;
        }
        StartMeal(Sit && sit && sit->m_Active);
    }
    StartSideEffects();
    if (DisableObject) {
        // A dish that is destroyed at the end stays in sight and only loses its collider; anything
        // else is hidden.
        if (!ObjectDeleteOnEnd) DisableObject->setActive(false);
        else if (auto collider = DisableObject->get<Collider>()) collider->setEnabled(false);
    }
    Ability::AbilityStarted();
}

void GenericAction::StartMeal(bool seated) {
    auto behaviour = object()->get<CharacterAI>();
    auto dish = DisableObject->get<ItemSub>();
    auto status = object()->get<CharacterStatus>();
    // Without an ItemSub the meal counts; with one, only if its Recovery is not 0. A dish with
    // Recovery 0 is still eaten, but counts is false.
    bool counts = !dish || dish->Recovery != 0;
    if (auto meal = DisableObject->get<EatTrigger>()) meal->Begin();
    if (dish) {
        if (auto health = object()->get<Health>()) health->Heal(static_cast<float>(dish->Recovery));
        if (dish->CoverObj) dish->CoverObj->setActive(false);
    }
    // Only at a seat are the companions marked as eating and sitting too. The loop runs over a
    // copy of the list and skips empty or disabled entries.
    if (seated && status)
        for (auto& one : status->DefenderChara.copy())
            if (auto friends = one ? one->get<CharacterAI>() : nullptr; friends && friends->enabled()) friends->isDefendCharaEat = friends->isDefendCharaSit = true;
    // Healing and companions are done by now. Without a CharacterAI, ObjectDeleteOnEnd stays
    // false, so AbilityStarted hides the dish instead of leaving it in view.
    if (!behaviour) return;

    auto kind = DeskObjManager::Instance ? DeskObjManager::Instance->GetObjType(DisableObject) : DeskObjType::None;
    StopOnMove = ObjectDeleteOnEnd = true;
    switch (type) {
    case Kind::EatSushi:
    case Kind::EatHasi: return behaviour->EatHasiStart(false, counts);
    case Kind::EatSpoon: return behaviour->EatSpoonStart(false, counts);
    case Kind::EatSpoonH: return behaviour->EatSpoonHStart(false, counts);
    case Kind::EatFork: return behaviour->EatForkStart(false, counts);
    case Kind::EatKnifeFork: return behaviour->EatKnifeForkStart(false, counts);
    case Kind::EatObj: return behaviour->EatObjStart(kind, false, counts);
    case Kind::Drink:
    case Kind::DrinkCup:
        behaviour->Drink1Start(kind, false, type == Kind::DrinkCup, counts);
        if (dish && dish->CoverObj) dish->RemoveNoneCover();
        return;
    default: return;
    }
}

void GenericAction::StartSideEffects() {
    auto behaviour = object()->get<CharacterAI>();
    auto status = object()->get<CharacterStatus>();
    auto things = DeskObjManager::Instance;
    auto hand = [&](DeskObjType kind, Bone bone) {
        if (!things || !behaviour) return;
        // If the animator returns no such bone, the thing is made at the body itself. It is handed
        // to the CharacterAI, whose WillDestroyObjReset is called when the action stops.
        auto holder = m_Animator->bone(bone);
        if (auto made = things->GetObj(holder ? holder : Ref<Object>(object()), kind, true, status ? status->Sex : 0)) behaviour->SetWillDestroyObj(made);
    };
    // The state name decides and not the kind, since DeskAction alone stands for several names,
    // such as desk_write and desk_smapho.
    const std::string& does = m_UpperBodyStateName;
    if (does == "piano02") {
        if (auto sounds = SoundManager::Instance()) sounds->PlaySeLoop("Piano_NekoFunjatta");
    } else if (does == "pc01") {
        if (behaviour) behaviour->PCTrophyCheck();
    } else if (does == "danbel") {
        if (behaviour) behaviour->DanberuStart(false);
        if (things) things->ShowDanbel(false);
        Train(LifeArmCnt, &CharacterStatus::AddArmStrength);
    } else if (does == "squat_otoko") {
        Train(LifeLegCnt, &CharacterStatus::AddLegStrength);
    } else if (does == "ReadBook") {
        if (behaviour) behaviour->ReadBookStart(false);
        Train(LifeInteliCnt, &CharacterStatus::AddIntelligence);
    } else if (does == "desk_write") {
        hand(DeskObjType::Enpitu, Bone::RightHand);
        hand(DeskObjType::Note, Bone::Count);
    } else if (does == "desk_smapho") {
        hand(DeskObjType::SmartPhone, Bone::LeftHand);
    } else if (does == "sado_otoko") {
        if (behaviour) behaviour->SadouObjMake();
    }
}

/// Each round is dearer to the health and teaches less than the one before, until somebody has rested.
void GenericAction::Train(int& tired, void (CharacterStatus::*add)(float, bool)) {
    auto health = object()->get<Health>();
    auto status = object()->get<CharacterStatus>();
    if (!health || !status) return;
    // With 100 health the cost is 20; with 15 it is 21 - 15 = 6. It is taken only once tired has
    // reached 8, and at least 1 health is left.
    float cost = health->m_CurrentHealth - 20 > 1 ? 20 : 21 - health->m_CurrentHealth;
    if (cost > 0 && tired >= 8) {
        health->SetHealthAmount(std::max(health->m_CurrentHealth - cost, 1.f));
        ChatTired();
    }
    // At cost 20 and tired 0 this is (20 - 1) / 8 = 2.375, cut to 2. From tired 4 on, 15 / 8 gives
    // 1, and from tired 12 on, 7 / 8 gives 0 and nothing is added. The cost sets the gain even in
    // rounds that take no health.
    int gain = static_cast<int>((std::max(cost, 1.f) - static_cast<float>(tired + 1)) / 8);
    tired++;
    if (gain >= 1) ((*status).*add)(static_cast<float>(gain), true);
}

// ---- Meanwhile, and the end ----

/// Sideways or back means away; a push ahead is only impatience.
bool GenericAction::Move() {
    Vec3 push = m_Controller->RelativeInputVector();
    if (StopOnMove && (push.z < -0.1f || std::abs(push.x) > 0.1f)) StopAbility();
    return true;
}

void GenericAction::AbilityStopped() {
    if (auto view = viewOf(*object()); view && !view->isRendered && m_Animator) m_Animator->setEnabled(false);
    // The turn moves on while type still says that this was a DeskAction. With five entries, (4 +
    // 1) % 5 leads from the last back to the first.
    if (type == Kind::DeskAction && !DeskActionAnimes.empty()) DeskActionNum = (DeskActionNum + 1) % static_cast<int>(DeskActionAnimes.size());
    Ability::AbilityStopped();
    if (type == Kind::Piano02)
        if (auto sounds = SoundManager::Instance()) sounds->StopSe();
    if (type == Kind::Danberu && DeskObjManager::Instance) DeskObjManager::Instance->ShowDanbel(true);
    if (auto behaviour = object()->get<CharacterAI>()) behaviour->WillDestroyObjReset();
    if (ObjectDeleteOnEnd && DisableObject) {
        DisableObject->setActive(false);
        DisableObject->destroy();
    }
    m_BaseStateName.clear();
    m_UpperBodyStateName.clear();
    // The kind and the dish are cleared last, because the lines above still ask for them.
    // CanStartAbility then refuses until a new kind is set.
    type = Kind::None;
    DisableObject = nullptr;
    Sit = false;
}
