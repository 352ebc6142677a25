#include "platform/content/tree_builder.hpp"
#include "platform/person_body.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/shapes/person_tables.hpp"

// "CharaPlayerGirl/…", "Character/…": whoever stands in the table of outfits comes as a living body, with a motor.

static void fit(Object& body, float height) {
    auto capsule = body.get<CapsuleCollider>();
    capsule->setHeight(height);
    capsule->setRadius(height * 0.15f);
    capsule->setCenter({0, height / 2, 0});
}

static bool makeBody(const std::string& path, Object& made) {
    auto& outfits = tailor::Tables::read().outfits;
    auto  outfit = outfits.find(path);
    if (outfit == outfits.end()) return false;
    buildBody(made, outfit->second.wearer, false, outfit->second.root.c_str());

    auto file = DataFile::read(CONTENT_FOLDER "/people/body.json");
    bool playable = path.starts_with("CharaPlayer");
    TreeBuilder builder(WorldParts::templates);
    builder.fill(file, file->json["everybody"], made);
    if (playable) builder.fill(file, file->json["playable"], made);
    builder.finish();
    fit(made, outfit->second.wearer.height);
    return true;
}

static const bool joined = (Resources::addSource(4, makeBody), true);   // before those that only look like one
