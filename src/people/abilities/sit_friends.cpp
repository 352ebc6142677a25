#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "talk/chat_event.hpp"

// Whom a sitter brings along, and what is special about cats, dogs, bags and sizes.

template<class Does> static void forFriends(const Object& body, Does does) {
    auto status = body.get<CharacterStatus>();
    if (!status) return;
    for (auto& one : status->DefenderChara.copy())
        if (auto behaviour = one ? one->get<CharacterAI>() : nullptr; behaviour && behaviour->enabled()) does(*one, *behaviour);
}

void Sit::FriendsSitToo(SitObject& seat) {
    constexpr float near = 20;                 // squared metres
    forFriends(*object(), [&](Object& one, CharacterAI& behaviour) {
        behaviour.isDefendCharaSit = true;
        auto sit = one.get<Sit>();
        Vec3 way = one.position() - object()->position();
        if (!seat.SitNearDefender || !sit || sit->m_Active || dot(way, way) >= near || !seat.CanSit()) return;
        sit->SetSitObject(&seat);
        sit->StartAbility();
        behaviour.NavMeshOFF();
    });
}

void Sit::PlaceAnimal(const SitObject& seat) {
    auto status = object()->get<CharacterStatus>();
    if (!status || !(status->isCat || status->isDog) || m_Animator->isHuman()) return;
    bool sofa = seat.Deep, passenger = seat.DrivePassengerSeatPose;
    Vec3 by = status->isCat ? passenger ? Vec3{0, -0.08f, -0.1f} : Vec3{0, sofa ? 0.38f : 0.29f, 0}
                            : passenger ? Vec3{-0.11f, -0.3f, 0} : sofa ? Vec3{0, 0.3f, -0.1f} : Vec3{0, 0.24f, -0.12f};
    object()->setLocalPosition(object()->localPosition() + by);
}

/// At one's own desk the school bag comes off the shoulder.
void Sit::PutBagDown(SitObject& seat) {
    auto status = object()->get<CharacterStatus>();
    auto behaviour = object()->get<CharacterAI>();
    auto bag = object()->inChildren<Kaban>(true);
    if (!status || !behaviour || !bag || status->MySeat != &seat) return;
    auto item = bag->object()->get<ItemSub>();
    if (item && (item->objType == DeskObjType::KabanBoy || item->objType == DeskObjType::KabanGirl)) behaviour->KabanOku(&seat, bag->object());
}

void Sit::RestoreBody(const SitObject& seat) {
    forFriends(*object(), [](Object&, CharacterAI& behaviour) {
        behaviour.isDefendCharaSit = behaviour.isDefendCharaSleep = behaviour.isDefendCharaOrder = behaviour.isDefendCharaEat = false;
    });
    auto status = object()->get<CharacterStatus>();
    if (!status) return;
    if (seat.SitEventON) status->EatDrinkChatFlagReset();
    if (status->Sex == 1) status->SetShapeSkirtReset();
    if (!seat.ScaleReset) return;
    bool changed = object()->localScale() != Cscale;
    object()->setLocalScale(status->isBig && changed ? Ones * (3 * status->OriginalSize) : status->isSmall ? Ones * (status->OriginalSize / 5) : Cscale);
}
