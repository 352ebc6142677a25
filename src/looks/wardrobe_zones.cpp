/*
 * Lets people change clothes where they walk. The player is offered an action on entering a zone,
 * and LayOut() hands that zone's outfits to the town. Others are changed by ChangeClothMobTrigger
 * without being asked, either back to their own clothes or, through a routine that waits for the
 * sewing, into a type of clothes. ChangeFunnyScript has weapons changed shortly after its start if
 * funny mode is on.
 */
#include "looks/wardrobe_zones.hpp"

#include "combat/condition.hpp"
#include "combat/weapon_manager.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/character_base_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/physics.hpp"
#include "save/setting_manager.hpp"
#include "town/body_kinds.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<ChangeClothTrigger> playerZone("ChangeClothTrigger", [](Fields<ChangeClothTrigger>& it) {
    it.field("ObjFileName", &ChangeClothTrigger::ObjFileName); it.field("VisibleObj", &ChangeClothTrigger::VisibleObj);
    it.field("ChildOK", &ChangeClothTrigger::ChildOK); it.field("ChildOnly", &ChangeClothTrigger::ChildOnly);
});
static const Register<ChangeClothMobTrigger> characterZone("ChangeClothMobTrigger", [](Fields<ChangeClothMobTrigger>& it) {
    it.field("ResetCloth", &ChangeClothMobTrigger::ResetCloth); it.field("ResetClothOK", &ChangeClothMobTrigger::ResetClothOK);
    it.field("ClothType", &ChangeClothMobTrigger::ClothType); it.field("AItimeStop", &ChangeClothMobTrigger::AItimeStop);
    it.field("ChildOnly", &ChangeClothMobTrigger::ChildOnly);
    it.field("ON", &ChangeClothMobTrigger::ON);
});
static const Register<ChangeFunnyScript> funny("ChangeFunnyScript", [](Fields<ChangeFunnyScript>& it) {
    it.handler("ApplyFunnyWeapon", &ChangeFunnyScript::ApplyFunnyWeapon);
});

// ---- The player ----

/// Children's clothes are not for those who have outgrown them, and the other way round.
bool ChangeClothTrigger::isFor(const Ref<Object>& player) const {
    bool child = BodyKinds::isChild(player), childsBody = TownPlayer::now().m_CharaNum >= 2;
    if (ChildOnly) return child;
    // Bodies 0 and 1 get in wherever ChildOnly is off. From 2 on it takes ChildOK, and the body
    // must really be a child's.
    return !childsBody || (ChildOK && child);
}

static bool canChange(const Ref<Object>& body) {
    auto rides = body->get<RideBike>();
    auto who = body->get<CharacterStatus>();
    // Nobody changes while fallen, riding, shrunk or grown. A body without one of these components
    // is not held back by it.
    return !isFallen(body) && !(rides && rides->IsActive()) && !(who && (who->isSmall || who->isBig));
}

void ChangeClothTrigger::onTriggerEnter(const Contact& who) {
    // TownPlayer::here() is asked before isFor(), which needs the town's player. Entering only
    // makes the offer; nothing is changed yet.
    if (isPlayer(who) && TownPlayer::here() && canChange(who.otherObject) && isFor(who.otherObject)) offerAction(*this, who, ActionDeed::ChangeCloth);
}

void ChangeClothTrigger::onTriggerLeave(const Contact& who) {
    // Done before the tests below, so that the offer also goes when the body is no longer the
    // player's.
    withdrawAction(*this, who);
    if (!isPlayer(who) || !TownPlayer::here() || who.otherObject != TownPlayer::now().m_Character) return;     // the body that was left behind with the old clothes
    if (auto wardrobe = ChangeClothCanvasManager::Instance) wardrobe->object()->setActive(false);
}

void ChangeClothTrigger::LayOut() const {
    auto& clothes = TownOutfits::now().ClothObjFileName;
    // Made anew in the right size, so that no outfit of another zone is left in it. With no names
    // it is empty.
    clothes = List<std::string>(ObjFileName.size());
    for (size_t i = 0; i < ObjFileName.size(); i++) clothes[static_cast<long long>(i)] = ObjFileName[i];
    TownPrompts::now().VisibleObjChangeCloth = VisibleObj;
}

// ---- Everybody else ----

void ChangeClothMobTrigger::onTriggerEnter(const Contact& who) {
    // Whoever the player can steer is left alone here.
    if (!who.other || who.other->isTrigger() || !who.otherObject || who.otherObject->tag() != "Character 1" || TownPlayer::CanSteer(*who.otherObject)) return;
    if (ChildOnly && !BodyKinds::isChild(who.otherObject)) return;
    // The switch turns before it is read: starting from true, the first one is changed, the second
    // passes, the third is changed. Those turned away above do not use up a turn, but somebody
    // without a CharacterAI does.
    if (ON = !ON; ON) return;
    auto mind = who.otherObject->get<CharacterAI>();
    if (!mind) return;
    // ResetCloth forces the old clothes on everybody; ResetClothOK gives them back just to those
    // who can take them. The others get ClothType.
    if (ResetCloth || (ResetClothOK && mind->CanResetCloth())) mind->ResetCloth(false, true);
    else start(change(mind));
}

Routine ChangeClothMobTrigger::change(Ref<CharacterAI> who) {
    auto wardrobe = CharacterBaseManager::Instance;
    auto status = who->m_CharacterStatus;
    if (wardrobe && status) wardrobe->LayOut(*status, ClothType);
    while (wardrobe && status && wardrobe->isSewing(*status)) co_await nextFrame();
    // Frames may have passed since the start, so `who` is asked for again. Without a wardrobe or a
    // status there is no waiting.
    if (who) who->ChangeCloth(ClothType, AItimeStop, true, false, false);
}

// ---- Funny weapons ----

void ChangeFunnyScript::onStart() {
    if (SettingManager::Instance && SettingManager::Instance->FunnyMode) later("ApplyFunnyWeapon", 0.5f);
}

void ChangeFunnyScript::ApplyFunnyWeapon() {
    // Asked again, since the manager may be gone after the delay.
    if (auto weapons = WeaponManager::Instance; weapons && SettingManager::Instance) weapons->ChangeFunnyModeWeapon(SettingManager::Instance->FunnyMode, object());
}
