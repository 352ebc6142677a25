#include "people/person_bodies.hpp"

#include "looks/material_change_color_info.hpp"
#include "looks/outfit_ability.hpp"
#include "looks/wearing.hpp"
#include "people/abilities/die.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/content/tree_builder.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"

#include <set>

static void fit(Object& body, const PersonLook& look, const std::string& kind) {
    auto capsule = body.get<CapsuleCollider>();
    capsule->setHeight(look.height);
    capsule->setRadius(look.height * 0.15f);
    capsule->setCenter({0, look.height / 2, 0});

    bool small = look.age < 12, grown = look.age >= 19;
    auto voice = small ? "Child" : look.girl ? (grown ? "Woman" : "Girl") : grown ? "Man" : "Boy";
    body.get<CharacterHealth>()->SetDamageSound({Clip::find(std::string("CharacterHealth.m_DamageSound_") + voice)});
    body.get<Sit>()->CharacterHeightType = heightTypeOf(look.height);
    body.get<Die>()->m_DieSound = {Clip::find("Die.m_DieSound")};

    auto who = body.get<CharacterStatus>();
    who->Sex = look.girl ? 1 : 0;
    who->Age = static_cast<int>(look.age);
    who->Stature = look.height * 100;
    who->isChild = kind.starts_with("child");
    who->isCatB = kind == "cat butler";
    who->isTeddy = kind == "teddy";
    who->isBaby = OutfitAbility::of(look.outfit, OutfitAbility::IsBaby) > 0;
}

/// Who comes near somebody matters only if it is a person: walls and things stay out of the wide triggers.
static void keepRangesAmongPeople() {
    static const bool done = [] {
        int range = layerNamed("CharacterCollider"), people = layerNamed("Player"), enemies = layerNamed("Enemy");
        for (int other = 0; other < 32; other++) Physics::ignoreLayers(range, other, other != people && other != enemies);
        return true;
    }();
    (void)done;
}

/// How much a bone's hair stands off the head: 0 for what lies on the back, more for a ponytail.
static float standsOff(const Mesh& hair, size_t bone, Vec3 outwards) {
    constexpr int most = 150;                          // of 255: what follows this bone and hardly another
    Vec3 all;
    for (size_t i = 0; i < hair.skin.size(); i++)
        for (size_t j = 0; j < hair.skin[i].bone.size(); j++)
            if (hair.skin[i].bone[j] == bone && hair.skin[i].weight[j] > most) all += hair.vertices[i].at - hair.rest[bone].at;
    return std::max(0.f, 1.4f * dot(normalised(all), outwards));
}

/// Ponytails, bunches and long ends swing.
static void letHairSwing(Object& body, const std::shared_ptr<const DataFile>& file, TreeBuilder& builder) {
    auto face = body.findBelow("face");
    auto hair = face && face->childCount() ? face->child(0)->get<SkinnedShape>() : nullptr;
    if (!hair) return;
    auto& mesh = *hair->mesh;
    std::set<size_t> used;
    for (auto& skin : mesh.skin)
        for (size_t i = 0; i < skin.bone.size(); i++)
            if (skin.weight[i] > 100) used.insert(skin.bone[i]);
    struct Swinging { Ref<Object> bone; Vec3 outwards; float give; };
    std::vector<Swinging> all;
    for (size_t bone : used)
        if (mesh.bones[bone].ends_with("Hair")) {
            auto holder = body.findBelow(mesh.bones[bone]);
            Vec3 away = holder->localPosition(), outwards = normalised(Vec3{away.x, 0, away.z});
            builder.fill(file, file->json["swinging hair"], *holder);
            all.push_back({holder, outwards, standsOff(mesh, bone, outwards)});
        }
    mesh.letGo();
    if (all.empty()) return;
    auto back = body.findBelow("UpperChest");
    builder.fill(file, file->json["swinging back"], *back);
    builder.finish();
    for (auto& [bone, outwards, give] : all) {
        bone->get<YureBone>()->outwards = outwards;
        bone->get<YureBone>()->give = give;
    }
    back->get<YureManager>()->isRendered = body.find("Mesh")->get<IsRendered>();
}

/// Who belongs to no roster has a name all the same, and whoever comes as an enemy is one.
static void introduce(Object& made, const std::string& outfit, const Json& strangers) {
    if (strangers.contains(outfit)) made.get<CharacterStatus>()->Name = strangers[outfit].get<std::string>();
    if (!outfit.starts_with("Enemy/")) return;
    made.setTag("Enemy");
    made.setLayer("Enemy");
}

static void addGear(const Json& gear, const std::shared_ptr<const DataFile>& file, TreeBuilder& builder, Object& made) {
    for (auto& [bone, things] : gear.items())
        if (auto holder = bone == "note" ? nullptr : made.findBelow(bone))
            for (auto& thing : things) builder.add(file, thing, holder.get());
}

void buildPerson(Object& made, const PersonLook& look, const std::string& root, bool playable) {
    buildBody(made, look, false, root.c_str());
    made.find("Mesh")->add<IsRendered>();

    keepRangesAmongPeople();
    auto file = DataFile::read(CONTENT_FOLDER "/people/body.json");
    TreeBuilder builder(WorldParts::templates);
    builder.fill(file, file->json["everybody"], made);
    if (playable) {
        builder.fill(file, file->json["playable"], made);
        addGear(file->json["gear"], file, builder, made);
    }
    if (OutfitAbility::of(look.outfit, OutfitAbility::RidesABroom) > 0) addGear(file->json["witch"], file, builder, made);
    if (OutfitAbility::of(look.outfit, OutfitAbility::IsNinja) > 0) builder.fill(file, file->json["ninja"], made);
    if (auto& armed = file->json["armed"]; !playable && armed.contains(look.outfit)) {
        addGear(armed[look.outfit], file, builder, made);
        builder.fill(file, file->json["never runs out"], made);
    }
    if (auto& carried = file->json["carried"]; carried.contains(look.outfit)) addGear(carried[look.outfit], file, builder, made);
    if (auto& whole = file->json["of one piece"]; whole.contains(look.outfit)) builder.fill(file, whole[look.outfit], *made.find("Mesh"));
    builder.finish();
    if (auto belt = made.findBelow("BodyAcce")) made.add<MaterialChangeColorInfo>()->BodyAcce = belt;
    introduce(made, look.outfit, file->json["strangers"]);
    letHairSwing(made, file, builder);
    markLook(made);
    fit(made, look, tailor::Tables::read().outfits.at(look.outfit).who);
}

Ref<Object> makeSomebody(const PersonLook& look, Vec3 at, Quat turn, bool playable) {
    auto& outfit = tailor::Tables::read().outfits.at(look.outfit);
    auto  made = makeObject(look.outfit.substr(look.outfit.rfind('/') + 1) + "(Clone)");   // like all bodies that may go again
    made->setActive(false);                            // it wakes as a whole
    made->setPose(at, turn);
    buildPerson(*made, look, outfit.root, playable);
    made->setActive(true);
    return made;
}

/// "CharaPlayerGirl/…", "Character/…": whoever stands in the table of outfits comes as a living body.
static bool makeBody(const std::string& path, Object& made) {
    auto& outfits = tailor::Tables::read().outfits;
    auto  outfit = outfits.find(path);
    if (outfit == outfits.end()) return false;
    buildPerson(made, outfit->second.wearer, outfit->second.root, path.starts_with("CharaPlayer"));
    return true;
}

static const bool joined = (Resources::addSource(4, makeBody), true);   // before those that only look like one
