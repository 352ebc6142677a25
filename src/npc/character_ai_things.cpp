#include "combat/projectile.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "npc/school_bag.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "player/controller_handler.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_buttons.hpp"

// What a character has in its hands and on its body, and what its actions leave behind.

namespace {
/// Clips and scenes say kinds by name. One that nobody knows means no thing.
std::optional<DeskObjType> kindNamed(const std::string& name) {
    for (auto& [known, kind] : EnumNames<DeskObjType>::all())
        if (known == name) return kind;
    return {};
}

template<class Marker> Ref<Object> attach(Bearer& who, Ref<Object> place, const std::string& name) {
    auto kind = kindNamed(name);
    if (!kind || !place || !DeskObjManager::Instance) return {};
    auto thing = DeskObjManager::Instance->GetObj(place, *kind, true, who.m_CharacterStatus->Sex);
    if (thing) thing->add<Marker>();
    return thing;
}

template<class Marker> void detach(Ref<Object> from, const std::string& name) {
    auto kind = kindNamed(name);
    if (!kind || !from) return;
    for (auto& marker : from->allInChildren<Marker>(true))
        if (auto item = marker->object()->template get<ItemSub>(); item && item->objType == *kind) marker->object()->destroy();
}
}

// ---- Held and worn things ----

void Bearer::MakeObjHandL(const std::string& kind) { attach<ItemEquipHandL>(*this, m_CharacterStatus->HandLtrm, kind); }
void Bearer::MakeObjHead(const std::string& kind) { attach<ItemEquipHead>(*this, m_CharacterStatus->Headtrm, kind); }
void Bearer::MakeObjChest(const std::string& kind) { attach<ItemEquipChest>(*this, m_CharacterStatus->GetChestTrm(), kind); }
void Bearer::MakeObjLowerBody(const std::string& kind) { attach<ItemEquipLowerBody>(*this, m_CharacterStatus->GetLowerBodyTrm(), kind); }

Ref<Object> Bearer::MakeObjHandR(const std::string& kind) {
    bool second = contains(kind, "FireChargeSub");     // the same fire, beside the hand
    auto thing = attach<ItemEquipHandR>(*this, m_CharacterStatus->HandRtrm, second ? "Magic_FireCharge" : kind);
    if (thing && second) thing->move(thing->rotation() * Vec3{-0.16f, -0.1f, 0});
    return thing;
}

void Bearer::DestroyObjHandL(const std::string& kind) { detach<ItemEquipHandL>(m_CharacterStatus->HandLtrm, kind); }
void Bearer::DestroyObjHandR(const std::string& kind) { detach<ItemEquipHandR>(m_CharacterStatus->HandRtrm, kind); }
void Bearer::DestroyObjHead(const std::string& kind) { detach<ItemEquipHead>(m_CharacterStatus->Headtrm, kind); }
void Bearer::DestroyObjChest(const std::string& kind) { detach<ItemEquipChest>(object(), kind); }
void Bearer::DestroyObjUpperBody(const std::string& kind) { detach<ItemEquipUpperBody>(object(), kind); }
void Bearer::DestroyObjLowerBody(const std::string& kind) { detach<ItemEquipLowerBody>(object(), kind); }

/// Lets go of it: a projectile flies on ahead.
void Bearer::MakeObjHandR_NoParent(const std::string& name) {
    auto kind = kindNamed(name);
    if (!kind || !DeskObjManager::Instance) return;
    auto thing = DeskObjManager::Instance->GetObj(object(), *kind, false, m_CharacterStatus->Sex);
    thing->setRotation(object()->rotation());
    auto projectile = thing->get<Projectile>();
    if (!projectile) return;
    projectile->Initialize(object()->forward(), {}, object(), {}, false, EnemyType::None);
    if (contains(name, "Fire")) thing->move(thing->rotation() * Vec3{0, 0.64f, -1});
    if (contains(name, "Energy")) thing->move(thing->rotation() * Vec3{0, 0.6f, 0.7f});
    if (auto hull = thing->get<Collider>(); hull && m_CapsuleCollider) hull->ignore(m_CapsuleCollider);
}

void Bearer::SetColONItem(Bone bone) {
    auto hand = bone == Bone::RightHand ? m_CharacterStatus->HandRtrm : bone == Bone::LeftHand ? m_CharacterStatus->HandLtrm : nullptr;
    if (!hand) return;
    for (auto& item : hand->allInChildren<ItemSub>())
        if (auto collider = item->object()->get<Collider>()) collider->setEnabled(true);
}

void Bearer::SetDrinkObjPose(Ref<Object> thing) {
    thing->setActive(true);
    thing->setLocalPose({0.047f, -0.073f, -0.0317f}, Quat::angles(0, 0, -12.1f));
}

// ---- What goes when the action is over ----

Ref<Object> Bearer::GetWillDestroyObj() const { return WillDestroyObj.empty() ? nullptr : WillDestroyObj[WillDestroyObj.size() - 1]; }
void        Bearer::SetWillDestroyObj(Ref<Object> thing) { WillDestroyObj.add(thing); }

void Bearer::WillDestroyObjReset() {
    for (auto& thing : WillDestroyObj)
        if (thing) thing->destroy();
    WillDestroyObj.clear();
}

static int indexNamed(const List<Ref<Object>>& things, const std::string& text) {
    for (int i = 0; i < things.size(); i++)
        if (things[i] && contains(things[i]->name(), text)) return i;
    return -1;
}

void Bearer::DestroyWillDestroyObjFromName(const std::string& text) {
    int index = indexNamed(WillDestroyObj, text);
    if (index < 0) return;
    WillDestroyObj[index]->destroy();
    WillDestroyObj.removeAt(index);
}

void Bearer::ChangeWillDestroyObjParent(const std::string& text, Ref<Object> parent) {
    int index = indexNamed(WillDestroyObj, text);
    if (index < 0) return;
    WillDestroyObj[index]->setParent(parent);
    WillDestroyObj[index]->setLocalPose({}, {});
}

// ---- The school bag: at the desk during lessons, else over the shoulder ----

void Bearer::KabanOku() {
    if (auto worn = KabanTrm ? nullptr : object()->inChildren<Kaban>(true)) KabanTrm = worn->object();
    if (!MySeatObj || !KabanTrm) return;
    KabanTrm->setActive(true);
    KabanTrm->setParent(MySeatObj->object());
    KabanTrm->setLocalPose({0.41f, 0.01f, 0.56f}, Quat::angles(0, 90, 0));       // on the desk's hook
    if (!m_Sit || !m_Sit->IsActive()) m_SittingSeat = MySeatObj;                 // lunch lies where one sits, the bag hangs at the desk
}

void Bearer::KabanOku(Ref<SitObject> seat, Ref<Object> bag) {
    MySeatObj = seat;
    KabanTrm = bag;
    KabanOku();
    auto input = object()->get<ControllerHandler>();
    if (!isPlayerChara || !input || !input->enabled()) return;
    ItemGetTrigger::OfferBag(*bag);
    if (auto town = TownButtons::here(); town && town->TouchRig_ButtonPut) town->TouchRig_ButtonPut->setActive(false);
}

void Bearer::KabanToru() {
    if (!MySeatObj || !KabanTrm) return;
    wearSchoolBag(*KabanTrm, ChestTrm);
}
