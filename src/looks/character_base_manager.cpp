/*
 * Finds the outfits by type and sex, makes bodies that wear them and enters those bodies in the
 * lists of school and town. The tables are read once and then kept. A body is made from the
 * person's own looks if the tailor knows the outfit, which LayOut can begin ahead of newBody;
 * otherwise it is copied from a ready one under Cast. The Replace methods then put it where the
 * old body stood. Bodies made for the player wait in PendingNpcBodies, and ChangeToNPCInvoke turns
 * one of them into an ordinary person at each call.
 */
#include "looks/character_base_manager.hpp"

#include "combat/hit_triggers.hpp"
#include "core/string_split.hpp"
#include "looks/chara_make_dummy.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/small_abilities.hpp"
#include "people/body/character_footsteps.hpp"
#include "people/body/is_rendered.hpp"
#include "people/character_status.hpp"
#include "people/person_bodies.hpp"
#include "platform/content/records.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/sound_source.hpp"
#include "player/controller_handler.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

static const Register<CharacterBaseManager> wardrobe("CharacterBaseManager", [](Fields<CharacterBaseManager>& it) {
    it.handler("ChangeToNPCInvoke", &CharacterBaseManager::ChangeToNPCInvoke);
});

// Which outfits there are, whose body stands where in the school's lists, and how a player's body becomes an ordinary one.

namespace {
struct Outfit { std::string girl, boy; };

const std::map<ClothType, Outfit>& outfits() {
    static const auto all = [] {
        std::map<ClothType, Outfit> read;
        // The columns are the type, the girl's outfit and the boy's. If a type comes twice, its
        // last row stays.
        Table::plain(CONTENT_FOLDER "/people/wardrobe.tsv").each(1, [&](auto& row) { read[enumNamed<ClothType>(row.at(0))] = {row.at(1), row.at(2)}; });
        return read;
    }();
    return all;
}
void readPlaces() {
    using Manager = CharacterBaseManager;
    // Called at the start and again by onWake; without this check the second call would add every
    // row once more. The boys' list is asked because each row adds to it, while a girl's cell may
    // be empty.
    if (!Manager::ClothTypeMobBoy.empty()) return;
    Table::plain(CONTENT_FOLDER "/people/wardrobe_places.tsv").each(0, [](auto& row) {
        // Empty cells are left out, so the girls' list can be shorter and an index in one list
        // need not mean the same row in the other.
        if (!row.at(0).empty()) Manager::ClothTypeMobGirl.push_back(enumNamed<ClothType>(row[0]));
        Manager::ClothTypeMobBoy.push_back(enumNamed<ClothType>(row.at(1)));
    });
}
const ReadAtStart tables([] {
    outfits();
    readPlaces();
});
}

void CharacterBaseManager::onWake() {
    Instance = this;
    readPlaces();
}

std::string CharacterBaseManager::OutfitPath(ClothType cloth, int sex) {
    auto found = outfits().find(cloth);
    // Sex 0 gets the boy's outfit, any other value the girl's.
    return found == outfits().end() ? "" : sex == 0 ? found->second.boy : found->second.girl;
}

/// Cut to their own measure, with the hair that they have now; none for who has no such looks.
static std::optional<PersonLook> lookIn(const std::string& outfit, const CharacterStatus& who) {
    auto looks = who.object()->get<PersonLooks>();
    // Both are needed: looks on the body and an outfit that the tailor's tables know. Without them
    // newBody falls back on a ready body.
    if (!looks || !tailor::Tables::read().outfits.contains(outfit)) return {};
    // A copy, so changing the outfit and dropping the colours leaves the person's own look alone.
    PersonLook look = looks->wanted();
    look.outfit = outfit;
    look.colours.clear();
    return look;
}

void CharacterBaseManager::LayOut(const CharacterStatus& who, ClothType cloth) {
    // Kept by the person's ID, so laying out a second outfit replaces the first. Who has no such
    // looks gets nothing laid out.
    if (auto look = lookIn(OutfitPath(cloth, who.Sex), who)) laidOut_[who.ID] = makePersonLater(*look);
}

// True only between LayOut and the moment the clothes are made. False can also mean that nothing
// was laid out, so it does not tell that something is ready.
bool CharacterBaseManager::isSewing(const CharacterStatus& who) const {
    auto clothes = laidOut_.find(who.ID);
    return clothes != laidOut_.end() && !isMade(clothes->second);
}

Ref<Object> CharacterBaseManager::newBody(const CharacterStatus& who, ClothType cloth) {
    std::string path = OutfitPath(cloth, who.Sex);
    if (auto look = lookIn(path, who)) {
        auto body = makeSomebody(*look, who.object()->position(), who.object()->rotation(), false);
        // Let go only after the body is made, so that what was laid out lasts until then. It also
        // works for somebody who had nothing laid out.
        laidOut_.erase(who.ID);
        return body;
    }
    auto outfit = path.empty() ? nullptr : Resources::object("Cast/" + std::to_string(who.ID) + "/" + path);
    // Null if there is no ready body either, so callers have to check.
    return outfit ? copy(outfit, who.object()->position(), who.object()->rotation()) : nullptr;
}

void CharacterBaseManager::ReplaceHideDistanceChara(Ref<CharacterStatus> oldStatus, Ref<CharacterStatus> newStatus) {
    if (!TownPlaces::here()) return;
    // This list holds statuses and not bodies, so it needs its own swap beside ReplaceRosterEntry.
    for (auto& hidden : TownPlaces::now().HideDistanceCharas)
        if (hidden == oldStatus) hidden = newStatus;
}

void CharacterBaseManager::ReplaceRosterEntry(Ref<CharacterStatus> status) {
    auto school = StudentManager::Instance;
    auto town = TownPlayer::here();
    int  id = status->ID;
    if (!school || id < 1) return;
    Ref<Object> body = status->object();
    if (id <= 96) {
        std::vector<Ref<Object>>* classes[] = {&school->Students1_1, &school->Students1_2, &school->Students2_1,
                                               &school->Students2_2, &school->Students3_1, &school->Students3_2};
        // IDs count from 1, hence the minus. If a class has 16 places, ID 20 gives 19 / 16 = 1 and
        // 19 % 16 = 3, the fourth place of Students1_2. The classes above must therefore stay in
        // the order of the IDs.
        at(*at(classes, (id - 1) / StudentManager::ClassSize), (id - 1) % StudentManager::ClassSize) = body;
        return;
    }
    // These tables lead from an ID to an index in one list. An ID that stands in none of them ends
    // in MobResources.
    static const std::map<int, int> players{{100, 2}, {101, 3}, {144, 4}};
    static const std::map<int, int> clerks{{104, 13}, {128, 12}, {134, 11}, {138, 3}, {141, 7}, {142, 9}, {143, 6},
                                           {145, 2}, {146, 0}, {147, 1}, {148, 5}, {149, 8}};
    static const std::map<int, int> others{{105, 4}, {126, 8}, {127, 6}, {130, 0}, {131, 1}, {137, 7}, {140, 5}};
    static const std::map<int, int> police{{135, 0}, {136, 1}};
    static const std::map<int, Ref<Object> StudentManager::*> teachers{
        {111, &StudentManager::Teacher_Kyoto}, {112, &StudentManager::Teacher_Kokugo}, {113, &StudentManager::Teacher_Eigo},
        {114, &StudentManager::Teacher_Sugaku}, {115, &StudentManager::Teacher_Rika}, {116, &StudentManager::Teacher_Kateika},
        {118, &StudentManager::Teacher_PC}, {119, &StudentManager::Teacher_Ongaku}, {120, &StudentManager::Teacher_TaiikuMan1},
        {122, &StudentManager::Teacher_TaiikuWoMan1}, {124, &StudentManager::Teacher_Kokugo2}};
    auto put = [&](std::vector<Ref<Object>>& list, const std::map<int, int>& places) {
        auto place = places.find(id);
        if (place == places.end()) return false;
        // The list grows as far as needed: with 2 entries and place 4 it gets 5, and places 2 and
        // 3 stay empty until their owners come.
        if (static_cast<int>(list.size()) <= place->second) list.resize(static_cast<size_t>(place->second) + 1);
        list[static_cast<size_t>(place->second)] = body;
        return true;
    };
    // Without a town the three players are in no other table either, and so they go on to
    // MobResources.
    if (town && put(town->ChangeCharacter, players)) return;
    if (put(school->Clerks, clerks) || put(school->MobOthers, others) || put(school->Polices, police)) return;
    if (auto teacher = teachers.find(id); teacher != teachers.end()) {
        // Each teacher is a member of its own and not a place in a list, so the table holds
        // pointers to members, and those are applied to the bare pointer.
        school.get()->*teacher->second = body;
        return;
    }
    // The old body is known by its ID, and empty entries are passed over. Only if nobody there has
    // this ID is the new body added, so that a person does not stand there twice.
    for (auto& one : school->MobResources)
        if (auto other = one ? one->get<CharacterStatus>() : nullptr; other && other->ID == id) {
            one = body;
            return;
        }
    school->MobResources.add(body);
}

void CharacterBaseManager::CopyBodyMesh(Ref<Object> target, Ref<Object> source) {
    auto to = target->inChildren<SkinnedShape>(), from = source->inChildren<SkinnedShape>();
    if (!to || !from) return;
    to->mesh = from->mesh;
    to->farMeshes = from->farMeshes;
    to->shared = from->shared;
    // Comes after the meshes are exchanged, because it is the new ones that have to be bound.
    to->rebind();
    source->setActive(false);
    // It is the town's player who is switched off and on, even if the target is somebody else.
    if (auto player = TownPlayer::here() ? TownPlayer::now().m_Character : nullptr) {
        player->setActive(false);
        player->setActive(true);
    }
}

// ---- Bodies made for the player become ordinary ones ----

void CharacterBaseManager::ChangeToNPCInvoke() {
    if (PendingNpcBodies.empty()) return;
    auto body = PendingNpcBodies.back();
    // Taken off before it is changed, the last one added first. A body that is gone by now still
    // uses up its call, so two entries need two calls.
    PendingNpcBodies.pop_back();
    if (body) ChangeToNPC(body);
}

/// Takes a part away together with the collider, body and sound that belong to it.
template<class T> static void strip(Object& body) {
    for (auto& part : body.allInChildren<T>(true)) {
        // Asked before the part is destroyed, since its object is still needed afterwards.
        auto own = part->object();
        part->destroyNow();
        // If the part sits on the body itself, only the part goes; the person keeps their own
        // collider, mass and sound.
        if (own == &body) continue;
        for (auto& collider : own->template all<Collider>()) collider->destroyNow();
        if (auto mass = own->template get<Body>()) mass->destroyNow();
        if (auto sound = own->template get<SoundSource>()) sound->destroyNow();
    }
}

template<class T> static void takeOff(Object& body) {
    if (auto part = body.get<T>()) part->destroyNow();
}

template<class T> static void switchOn(Object& body, bool on) {
    if (auto part = body.get<T>()) part->setEnabled(on);
}

void CharacterBaseManager::ChangeToNPC(Ref<Object> body) {
    // Three ways are used here: strip also searches the children, takeOff removes a part from the
    // body itself, and switchOn leaves the part there and only sets whether it runs.
    takeOff<CharacterFootsteps>(*body);
    strip<KickAttackHitCollider>(*body);
    strip<CharacterFootTrigger>(*body);
    switchOn<PickupItem>(*body, false);
    switchOn<InventoryHandler>(*body, false);
    switchOn<ControllerHandler>(*body, false);
    // Removed and not just disabled, as it is for a playable body that lives by itself for a
    // while: this one is not meant to be steered again.
    takeOff<PlayerInput>(*body);
    takeOff<EnemyHitTrigger>(*body);
    takeOff<SphereCollider>(*body);
    takeOff<CharaMakeDummy>(*body);
    // The ways of an ordinary person are switched on after the player's controls are off, so that
    // both do not move the body.
    switchOn<NavAgent>(*body, true);
    switchOn<CharacterAI>(*body, true);
    if (auto view = body->inChildren<IsRendered>(true)) view->AnimatorStop = true;
    body->setName(OrdinaryName(body->name()));
}

std::string CharacterBaseManager::OrdinaryName(std::string name) {
    // Longer names stand before those they contain. If "Boku" came first, "Boku_BodyOnly" would
    // turn into "MobMan_BodyOnly" instead of "MobMan". Likewise " (Player" comes before "(Player",
    // so that its blank goes too.
    const std::pair<std::string, std::string> others[] = {
        {"vovuziItoko", "MobGirl"}, {"Boku_BodyOnly", "MobMan"}, {"Boku_Body", "MobMan"}, {"Boku", "MobMan"}, {" (Player", ""}, {"(Player", ""}};
    // Each pair is replaced wherever it occurs. The search goes on behind what was put in, so a
    // replacement is not searched again by its own pair.
    for (auto& [old, by] : others)
        for (size_t at = 0; (at = name.find(old, at)) != name.npos; at += by.size()) name.replace(at, old.size(), by);
    return name;
}
