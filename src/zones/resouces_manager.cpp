/*
 * Keeps loaded objects in one list for each of a fixed set of kinds, and enters a character into
 * the kickboxing match. Adding, replacing and destroying all go through GetObj, so a kind without
 * a list is quietly ignored.
 */
#include "zones/resouces_manager.hpp"

#include "events/gangs.hpp"
#include "platform/object.hpp"

static const Register<ResoucesManager> manager("ResoucesManager");
static const RegisterEnum<CharaEventType> events({{"KickBoxing", CharaEventType::KickBoxing}});
static const Register<ResourceCharaEventRegist> regist("ResourceCharaEventRegist", [](Fields<ResourceCharaEventRegist>& it) {
    it.field("etype", &ResourceCharaEventRegist::etype);
    it.field("ArrayNum", &ResourceCharaEventRegist::ArrayNum);
});

Ref<ResoucesManager> ResoucesManager::Instance;

// The pointer leads to the list itself, so a caller sees later additions through it.
ResoucesManager::Objects* ResoucesManager::GetObj(AreaObjKind kind) {
    auto found = objs.find(kind);
    return found == objs.end() ? nullptr : &found->second;
}

void ResoucesManager::AddObj(AreaObjKind kind, Ref<Object> object) {
    if (auto list = GetObj(kind)) list->add(object);
}

// Replaces the list without destroying what the old one held.
void ResoucesManager::PutObj(AreaObjKind kind, Objects list) {
    if (auto own = GetObj(kind)) *own = list;
}

void ResoucesManager::DestroyImmediateObj(AreaObjKind kind) {
    auto list = GetObj(kind);
    if (!list) return;
    // Walks a copy, so that code run by destroyNow cannot upset the loop by changing the list.
    for (auto& object : std::vector(list->items()))
        if (object) object->destroyNow();
    // Zones tell by the size what is loaded, so it must return to 0 here.
    list->clear();
}

void ResoucesManager::AddCols(Vec3 a, Vec3 b) { EnterCols.push_back({a, b}); }

void ResourceCharaEventRegist::onStart() {
    if (auto match = KickBoxingManager::Instance; match && etype == CharaEventType::KickBoxing) at(match->Members, ArrayNum) = object();
}
