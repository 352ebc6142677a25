#include "combat/health.hpp"
#include "core/localize.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/standing_meal.hpp"
#include "npc/action_side.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "talk/chat_event.hpp"
#include "things/desk_obj_manager.hpp"

// Meals, tea, reading and training: the clip with what is in hand and on the table.

using Kind = DeskObjType;

// ---- Meals at a table ----

struct Meal {
    const char* upper;
    std::initializer_list<Kind> right, left;
    int mood = 10;
};

static void begin(CharacterAI& who, const Meal& meal, bool playAnim, bool addStatus, bool canMove = false) {
    ActionSide side{who};
    bool companion = who.DefendHuman;                  // has had enough after a round; others eat until their hour is over
    if (playAnim && who.m_RigidbodyCC) who.Eats = who.m_RigidbodyCC->play({.upper = meal.upper, .walks = canMove, .once = companion});
    auto take = [&](Kind kind, bool left) {
        auto thing = side.hold(kind, left);
        if (companion && playAnim) who.m_CharacterStatus->SetDeleteItem(thing);        // laid down after it
    };
    for (Kind kind : meal.left) take(kind, true);
    for (Kind kind : meal.right) take(kind, false);
    if (!addStatus) return;
    who.m_CharacterStatus->AddHungry(-20);
    who.m_CharacterStatus->AddMood(meal.mood);
}

void Bearer::EatKnifeForkStart(bool playAnim, bool addStatus) { begin(mind(), {"eat02", {Kind::Knife}, {Kind::ForkLeft}}, playAnim, addStatus); }
void Bearer::EatForkStart(bool playAnim, bool addStatus) { begin(mind(), {"eat01", {Kind::Fork}, {}}, playAnim, addStatus); }
void Bearer::EatHandStart(bool playAnim, bool addStatus) { begin(mind(), {"eat01", {}, {}}, playAnim, addStatus); }
void Bearer::EatSpoonStart(bool playAnim, bool addStatus) { begin(mind(), {"eat01", {Kind::Spoon}, {}}, playAnim, addStatus); }
void Bearer::EatSpoonHStart(bool playAnim, bool addStatus) { begin(mind(), {"eat 01 high", {Kind::Spoon}, {}}, playAnim, addStatus); }

void Bearer::EatHasiStart(bool playAnim, bool addStatus) { begin(mind(), {"eat 01_LhandDown", {Kind::Hasi}, {}}, playAnim, addStatus); }

/// A piece of what stands on the table.
static Kind bite(Kind dish) {
    switch (dish) {
    case Kind::FarmBoneSteak: return Kind::FarmBoneSteak1;
    case Kind::Shiro_Dango: return Kind::Shiro_dango1;
    case Kind::Shiro_PeluneMochi: return Kind::Shiro_pelunemochi1;
    case Kind::Table_RoastChickens: return Kind::Food_ChickenOnePiece;
    default: return dish;
    }
}

void Bearer::EatObjStart(DeskObjType kind, bool playAnim, bool addStatus) {
    bool onStick = kind == Kind::Food_Oden;
    begin(mind(), {onStick ? "eat stand_Oden" : "eat 01_LhandDown", {bite(kind)}, {}}, playAnim, addStatus, onStick);
}

void Bearer::Drink1Start(DeskObjType kind, bool playAnim, bool isCup, bool addStatus) {
    bool cup = isCup || kind == Kind::CoffeeBlackCup || kind == Kind::CaptinoCup || kind == Kind::CafelatteCup || kind == Kind::TeaCup;
    begin(mind(), {cup ? "drink 04" : "drink 03", {kind}, {}, 5}, playAnim, addStatus);
}

// ---- Reading, tea and dumbbells ----

static Ref<SitObject> takeSeat(CharacterAI& who) {
    auto seat = who.m_Sit ? who.m_Sit->m_SitObject : nullptr;
    if (seat) who.m_SittingSeat = seat;
    return seat;
}

void Bearer::ReadBookStart(bool playAnim) {
    ActionSide side{mind()};
    if (playAnim) side.play("", "ReadBook");
    side.layBefore(takeSeat(mind()), Kind::Book, m_CharacterStatus->Sex);
}

void Bearer::SadouStart(bool playAnim) {
    if (playAnim) ActionSide{mind()}.play("", "sado_otoko");
    SadouObjMake();
}

void Bearer::SadouObjMake() {
    auto seat = takeSeat(mind());
    if (!seat) return;
    ActionSide side{mind()};
    side.layBefore(seat, Kind::Cha_Yunomi, m_CharacterStatus->Sex);
    side.hold(Kind::Cha_Maze);
}

/// The tea is whisked: the bowl goes to the mouth.
void Bearer::SadouMazeDeleteAndYunomiHand() {
    DestroyWillDestroyObjFromName("Cha_Maze");
    DestroyWillDestroyObjFromName("Cha_Yunomi");
    ActionSide{mind()}.hold(Kind::Cha_Yunomi);
}

void Bearer::DanberuStart(bool playAnim) {
    ActionSide side{mind()};
    if (playAnim) side.play("", "danberu");
    side.hold(Kind::Danberu, true);
    side.hold(Kind::Danberu);
}

// ---- From the bag, standing ----

constexpr float MealSeconds = 3;                       // for which it stands still

/// The item as a thing that is gone after the meal. A present of the same name that is still in hand was this one.
static Ref<Object> unpack(CharacterStatus& who, const ItemSub& item, Ref<Object> parent) {
    if (auto present = who.GiveItem; present && present->Name == item.Name) {
        present->object()->setActive(false);
        present->object()->destroy();
    }
    auto thing = DeskObjManager::Instance->GetObj(parent, item.objType, true, who.Sex);
    for (auto& pickup : thing->allInChildren<ItemGetTrigger>(true)) pickup->destroy();
    for (auto& collider : thing->allInChildren<Collider>(true)) collider->destroy();
    return thing;
}

static void placeByCatalogue(CharacterStatus& who, Object& thing) {
    if (auto item = thing.get<ItemSub>(); item && ItemListManager::Instance) ItemListManager::Instance->GetItemHandPosition(item, &who);
}

static void say(CharacterAI& who, const char* line) {
    if (who.m_chatEvent) who.m_chatEvent->Chat(Localize::FindChat(line), 4, -1, 0, true);
}

static void standStill(CharacterAI& who) {
    who.StopTalkWait = MealSeconds;
    who.DanceRotateRestartInvoke();
}

void Bearer::Eat(int index) {
    EatFlag = false;
    auto& status = *m_CharacterStatus;
    if (index < 0) index = status.items.size() - 1;
    auto item = status.items[index];
    auto meal = StandingMeal::of(item->objType);
    meal.play(*m_RigidbodyCC);                         // first: what is in hand goes with the motion before
    if (meal.cutlery != Kind::None) status.SetDeleteItem(DeskObjManager::Instance->GetObj(status.HandRtrm, meal.cutlery, true, status.Sex));
    auto food = unpack(status, *item, meal.fromDish ? status.HandLtrm : status.HandRtrm);
    food->setActive(true);
    status.SetDeleteItem(food);

    if (m_Health) m_Health->Heal(static_cast<float>(item->Recovery));
    status.AddHungry(-(item->value / 20));
    status.EatChatEnd = false;
    say(mind(), "Munch munch...");
    status.items.removeAt(index);
    standStill(mind());
}

void Bearer::Drink(int index) {
    EatFlag = false;
    auto& status = *m_CharacterStatus;
    if (index < 0) index = status.items.size() - 1;
    auto item = status.items[index];
    m_RigidbodyCC->play({.upper = "drink_stand", .rightArm = "drink_stand"});

    auto drink = unpack(status, *item, status.HandRtrm);
    drink->setActive(true);
    placeByCatalogue(status, *drink);
    status.SetDeleteItem(drink);

    if (m_Health) m_Health->Heal(static_cast<float>(item->Recovery));
    say(mind(), "Gulp gulp...Delicious!");
    status.SetShapeSmile();
    standStill(mind());
    status.items.removeAt(index);
}
