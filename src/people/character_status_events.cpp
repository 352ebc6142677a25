#include "combat/health.hpp"
#include "combat/weapons.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "effects/particle_manager.hpp"
#include "inventory/goods.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "people/abilities/die.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/bone_script_animation.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/mesh.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_manager.hpp"
#include "things/placing.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"
#include "zones/switch_select_trigger.hpp"

// Clips call these at their marks, so that a meal, a present, a hug and a goodbye end as they should.

namespace {
constexpr float BouquetSeconds = 60, PresentSeconds = 2;

void dropGone(List<Ref<Object>>& things) {
    std::erase_if(things.items(), [](auto& thing) { return !thing; });
}

void takeAway(Ref<Object> thing) {
    if (!thing) return;
    thing->setParent({});
    thing->setActive(false);
    thing->destroy();
}

Ref<Object> last(const List<Ref<Object>>& things) { return things.empty() ? nullptr : things[things.size() - 1]; }
Ref<ItemSub> itemOf(Ref<Object> thing) { return thing ? thing->get<ItemSub>() : nullptr; }

bool isBouquet(const Object& thing) {
    auto item = thing.get<ItemSub>();
    return item && item->type == ItemType::Bouquet;
}

void sound(const std::string& name) {
    if (auto player = SoundManager::Instance()) player->PlaySe(name);
}
}

void CharacterStatus::say(const std::string& line) {
    if (m_ChatEvent) m_ChatEvent->Chat(line, 4, -1, 0, true);
}

// ---- Eating and drinking ----

void CharacterStatus::OnEatChat() {
    if (EatChatEnd) return;
    EatChatEnd = true;
    auto food = itemOf(last(DeleteItem));
    auto good = food ? Good::of(food->objType) : nullptr;
    switch (good ? good->tastes : Taste::Nice) {
    case Taste::Bad:
        say(ChatManager::GetEatBad(Sex));
        ResetShapeSmile();
        SetShapeAnger(3);
        AddMood(-1);
        return;
    case Taste::Odd: say(ChatManager::GetEatNotBad(Sex)); break;
    case Taste::Nice: say(ChatManager::GetEatGood(Sex));
    }
    SetShapeSmile();
}

void CharacterStatus::EatEnd() {
    OnEatChat();
    cancel("EatEnd");
    if (last(DeleteItem)) DeleteAllItem();
}

void CharacterStatus::EatEndInvoke(float seconds) { later("EatEnd", seconds); }

void CharacterStatus::OnDrinkChat() {
    if (!DrinkChatEnd) say(ChatManager::GetDrinkGood(Sex));
    SetShapeSmile();
    DrinkChatEnd = true;
}

void CharacterStatus::DrinkEnd() {
    cancel("DrinkEnd");
    DeleteAllItem();
}

void CharacterStatus::DrinkEndInvoke(float seconds) { later("DrinkEnd", seconds); }
void CharacterStatus::EatDrinkChatFlagReset() { EatChatEnd = DrinkChatEnd = false; }

void CharacterStatus::DeleteAllItem() {
    auto used = DeleteItem.items();
    DeleteItem.clear();
    for (auto thing = used.rbegin(); thing != used.rend(); ++thing) {
        auto item = itemOf(*thing);
        if (auto good = item ? Good::of(item->objType) : nullptr; good && good->does) good->does(*this, *good);
        takeAway(*thing);
    }
}

// ---- Presents ----

void CharacterStatus::GiveEnd() {
    auto other = PresentFor ? std::exchange(PresentFor, {}) : GiveChara;
    auto receiver = other ? other->get<CharacterStatus>() : nullptr;
    if (!receiver) return;
    auto sit = receiver->object()->get<Sit>();
    bool seated = sit && sit->IsActive();
    if (receiver->m_Controller) receiver->m_Controller->play({.base = seated ? "" : "Get01", .upper = "Get01", .rightArm = "Get01"});
    if (!GiveItem || GiveItem->object() == Bouquet) return;    // its own flowers stay, also when it hands over money
    DeleteItem.remove(GiveItem->object());             // it is the other's now
    receiver->receive(GiveItem);
}

/// Takes the present into the right hand; the one before goes.
void CharacterStatus::receive(Ref<ItemSub> present) {
    auto thing = present->object();
    for (auto& collider : thing->allInChildren<Collider>(true)) collider->setEnabled(false);
    thing->setParent(HandRtrm, Object::Keep::Local);
    thing->setLocalScale(Ones);
    if (HandRtrm) placeThing(*thing, present->objType, Sex);
    thing->setActive(true);

    if (GiveItem && GiveItem != present) {
        if (GiveItem->object() == Bouquet) cancel("DeleteEquipItemTrue");
        GiveItem->object()->setActive(false);
        GiveItem->object()->destroy();
    }
    GiveItem = present;
    if (!isBouquet(*thing)) return GetItem.add(thing);
    Bouquet = thing;                                   // the end of a clip does not take it away
    later("DeleteEquipItemTrue", BouquetSeconds);
}

void CharacterStatus::DeleteGetItemInstant() {
    auto newest = last(GetItem);
    if (newest && ItemListManager::Instance)
        if (auto item = itemOf(newest)) ItemListManager::Instance->UseItemAnime(item, this);
    DeleteGetItem();
}

void CharacterStatus::DeleteGetItemInstantInvoke() { later("DeleteGetItemInstant", PresentSeconds); }

void CharacterStatus::DeleteGetItem() {
    dropGone(GetItem);                                 // a bouquet that has withered must not hide the others
    if (GetItem.empty()) return;
    takeAway(GetItem[0]);
    GetItem.removeAt(0);
}

void CharacterStatus::DeleteEquipItemTrue() {
    auto thing = Bouquet ? Bouquet : last(DeleteItem);
    if (!thing) return;
    if (auto used = itemOf(thing))
        for (int i = items.size() - 1; i >= 0; i--)
            if (items[i] && items[i]->Name == used->Name) {
                items.removeAt(i);
                break;
            }
    if (thing != Bouquet) return DeleteEquipItem();
    takeAway(thing);
    Bouquet = {};
}

void CharacterStatus::DeleteEquipItem() {
    if (DeleteItem.empty()) return;
    takeAway(last(DeleteItem));
    DeleteItem.removeAt(DeleteItem.size() - 1);
}

void CharacterStatus::DeleteEquipItemTrueInvoke() { later("DeleteEquipItemTrue", BouquetSeconds); }

// ---- Hugs and goodbyes ----

/// The clip is all but over. False while a seat keeps it.
bool CharacterStatus::leaveClip() {
    auto sit = object()->get<Sit>();
    return !(sit && sit->IsActive() && sit->m_SitObject && sit->m_SitObject->Freeze);
}

void CharacterStatus::HugEnd() {
    AddMood(1);
    if (!leaveClip() || !m_CharacterAI) return;
    m_CharacterAI->StopTalkWait = 0;
    if (object()->tag() == "Player") m_CharacterAI->StopMove(true);
    else m_CharacterAI->ResetAim();
    int players = layerNamed("Player");
    Physics::ignoreLayers(players, players, SettingManager::Instance && SettingManager::Instance->IgnoreCollision);
}

void CharacterStatus::ByebyeEndInvokeStart(float seconds) { later("ByebyeEnd", seconds); }

void CharacterStatus::ByebyeEnd() {
    if (!ByebyeEndON) return;
    if (!leaveClip() || !m_CharacterAI) return;
    m_CharacterAI->StopTalkWait = 0;
    if (object()->tag() == "Player") return;
    m_CharacterAI->ResetAim();
    homeAgain();
}

void CharacterStatus::homeAgain() {
    auto& mind = *m_CharacterAI;
    mind.isPurposeMode = PurposeMode::None;
    mind.DefendHuman = false;
    mind.DefendCharacter = {};
    mind.ChangeMoveMode(MoveMode::Idle, true, true);
    auto day = object()->get<CharacterAI_Time>();
    if (day && day->GetNextMoveCnt() > 0) {
        mind.StopMove(true);
        mind.NavMeshOFF();
        day->ResetStateNow();
        day->NowState = std::max(day->NowState - 1, -1);
        day->Next(false, true);
    } else if (auto home = DefaultPoint ? DefaultPoint : HomePoint) mind.NavMeshStart(home);
}

// ---- The sushi shop's surprises ----

void CharacterStatus::finishMeal(float heal, int mood, const char* line) {
    if (m_Health) m_Health->Heal(heal);
    AddMood(mood);
    say(Localize::FindChat(line));
    AttackEffectCount = 0;
    reacts_.end();
    if (m_Controller) m_Controller->TryStopAllGeneric();
}

void CharacterStatus::OnAnimeEat() {
    auto react = [&](const char* clip) {
        if (m_Controller) reacts_ = m_Controller->play({.upper = clip});
    };
    switch (Event_EatType) {
    case SushiPlate::Tokujou: return finishMeal(100, 10, "Delicious!");
    case SushiPlate::Jou: return finishMeal(80, 6, "Delicious!");
    case SushiPlate::Nami: return finishMeal(60, 3, "Delicious!");
    case SushiPlate::WasabiYamamori:
    case SushiPlate::WasabiGunkan: return react("Fist.HeadButt");
    case SushiPlate::SakanaHone: return react("Agony");
    }
}

/// A spark before the eyes.
void CharacterStatus::bump() {
    sound("hit1");
    auto where = eyes ? eyes : Headtrm ? Headtrm : Ref<Object>(object());
    if (auto marks = ParticleManager::Instance; marks && marks->AttackSpark)
        marks->MakeParticle(where->position(), where->rotation(), ParticleKind::AttackSpark);
    AttackEffectCount++;
}

void CharacterStatus::OnAnimeAttackEffect_HeadButt() {
    bump();
    if (AttackEffectCount < 3 || !m_Controller) return;
    reacts_ = m_Controller->play({.upper = "TukueBanban"});
}

void CharacterStatus::OnAnimeAttackEffect_TukueBanban() {
    bump();
    if (AttackEffectCount < 6) return;
    if (Event_EatType == SushiPlate::WasabiGunkan) finishMeal(7, -2, "Wow!");
    else finishMeal(10, -3, "Wow!");
}

void CharacterStatus::OnAnimeAgonyEnd() { finishMeal(10, -4, "Whew!"); }

// ---- Ends of other clips ----

void CharacterStatus::OnGenericActionEnd(int kind) {
    if (kind == 1) {                                   // the clip ended elsewhere than it began
        bool agent = m_Agent && m_Agent->enabled();
        if (m_Agent) m_Agent->setEnabled(false);
        if (auto hips = GetLowerBodyTrm()) object()->setPosition(hips->position());
        if (m_Agent) m_Agent->setEnabled(agent);
    }
    if (m_Controller) m_Controller->TryStopAllGeneric();
}

void CharacterStatus::RagdollReset() {
    if (!alive()) return;
    if (m_Animator) m_Animator->setEnabled(true);
    if (auto die = object()->get<Die>()) die->EnableRagdoll(false);
    if (object()->tag() == "Player" && TownPlayer::here()) TownPlayer::now().SkinnedMeshRendererVisible(false);
}

void CharacterStatus::SkillStart() {
    if (auto effect = object()->inChildren<SkillScript>(true)) effect->object()->setActive(true);
}

void CharacterStatus::SoundPlaySE(std::string name) { sound(name); }

void CharacterStatus::SoundPlaySEplace(std::string name) {
    if (auto player = SoundManager::Instance()) player->PlaySeAtPoint(name, object()->position());
}

// ---- Kicks and blows ----

void CharacterStatus::kicking(bool on) {
    isKickAttack = on;
    if (!on) isKickHit = false;
    for (auto& foot : {KickColliderL, KickColliderR})
        if (foot) foot->setEnabled(on);
}

void CharacterStatus::OnKickAttackStart() { kicking(true); }
void CharacterStatus::OnKickAttackEnd() { kicking(false); }

void CharacterStatus::Kick() {
    if (isKickHit && isKickAttack && m_MeleeWeapon && KickCol) m_MeleeWeapon->HitboxCollision(*KickCol);
}

void CharacterStatus::SetWeaponImpact() {
    if (m_MeleeWeaponImpact && m_MeleeWeaponImpact->FinalAttackStrongImpact) m_MeleeWeaponImpact->m_ImpactForce = 500 * Time::physicsStep();     // 500 N for one step
}

void CharacterStatus::ResetWeaponImpact() {
    if (m_MeleeWeaponImpact) m_MeleeWeaponImpact->ResetImpact();
}

void CharacterStatus::OnDied() {
    if (m_CharacterAI) m_CharacterAI->setEnabled(false);
    if (m_Agent) m_Agent->setEnabled(false);
    if (auto limbs = object()->get<BoneScriptAnimation>()) limbs->setEnabled(false);
    if (m_LookAtSolver) m_LookAtSolver->setEnabled(false);
    isKickAttack = false;
}

// ---- The bag ----

void CharacterStatus::Put(bool) {
    auto town = TownButtons::here();
    auto marker = object()->inChildren<Kaban>(true);
    if (marker) {
        auto   bag = marker->object();
        RayHit wall;
        bool   blocked = Physics::ray(object()->position() + Up, object()->forward(), &wall, 1, 0x27FFD7E9);
        bag->setParent(object(), Object::Keep::Local);
        bag->setLocalPosition({0, 0.5f, blocked ? wall.distance - 0.1f : 1});
        auto placed = bag->get<ItemEquipPosemode>();
        auto editor = CanvasCharaEditManager::Instance;
        bag->setParent(placed && placed->ByProps && editor ? editor->PropsParent : nullptr);

        if (!bag->get<Body>()) {
            auto box = bag->add<BoxCollider>();
            if (auto shape = bag->get<Shape>(); shape && shape->mesh) {
                box->setCenter(shape->mesh->bounds.middle());
                box->setSize(shape->mesh->bounds.size());
            }
            bag->add<Body>()->setDetectsContinuously(true);
        }
        ItemGetTrigger::OfferBag(*bag);
        auto choice = bag->inChildren<SwitchSelectTrigger>(true);
        if (choice && !choice->object()->get<SphereCollider>()) choice->object()->add<SphereCollider>()->setTrigger(true);
    }
    if (town && town->TouchRig_ButtonPut && !object()->inChildren<Kaban>(true)) town->TouchRig_ButtonPut->setActive(false);
}
