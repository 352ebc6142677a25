// Draws sheets of what people wear and hold, for who tunes content/looks:
//   worn FILE.png hats|glasses|masks|wings|tails|ears|girls|boys [first number]    worn on a girl, a boy and a child, from two sides; or their hair
//   worn FILE.png hand MOTION KIND ...                                             in the right hand, as in "eat_stand" or "kasa Umbrella"
//   worn FILE.png head KIND ...                                                    on the head, as somebody poses with it
//   worn FILE.png outfits MOTION noon|gale|sunset|lamp|stage|night [first number] [part of their names]     twelve whole people, as in "Sitting Upright"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "people/character_status.hpp"
#include "platform/picture/window.hpp"
#include "platform/resources.hpp"
#include "platform/town_wear.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "tests/picture/town_camera.hpp"
#include "things/desk_obj_manager.hpp"

#include <cstdio>
#include <cstdlib>
#include <cstring>

constexpr float Away = 9;                              // metres: nearer than where people and things get simpler
static const char* const Wearers[] = {"Cast/8", "Cast/48", "Cast/100"};

/// Somebody who stands still, with his head, hand or feet in his field of the sheet.
static Ref<Object> stand(const char* who, Vec3 at, float turn, Bone shown, const char* motion) {
    auto body = copy(Resources::object(who));
    for (auto& one : body->components())
        if (one->type().name != "Animator" && one->type().name != "CharacterStatus" && one->type().name != "PersonLooks") one->setEnabled(false);
    if (auto bag = body->inChildren<Kaban>(true)) bag->object()->destroyNow();
    body->setRotation(Quat::angles(0, turn, 0));
    auto bones = body->get<Animator>();
    bones->UpdateWhenUnseen = true;
    if (*motion) bones->play(motion, Animator::RightArm, 0);
    bones->update(0.01f);
    body->move(at - bones->bone(shown)->position());
    return body;
}

using PutOn = std::function<void(Ref<Object>)>;
struct Column { std::string name; PutOn putOn; };

static std::vector<Column> fromTable(const LookTable& table, int first, Ref<Object> (*change)(Ref<Object>, int, int, int, bool)) {
    std::vector<Column> all;
    for (int i = first; i < table.size() && all.size() < 9; i++)
        if (!table[i].empty()) all.push_back({std::to_string(i) + " " + table[i], [=](Ref<Object> body) { change(body, i, -1, -1, true); }});
    return all;
}

static std::vector<Column> columnsOf(const std::string& what, int count, char** words) {
    int first = count ? std::atoi(words[0]) : 1;
    if (what == "hats") return fromTable(LookData::HairAcceStr, first, Dressing::ChangeHairAcce);
    if (what == "glasses") return fromTable(LookData::GlassesResStrs, first, Dressing::ChangeGlasses);
    if (what == "masks") return fromTable(LookData::MaskResStrs, first, Dressing::ChangeMask);
    if (what == "wings") return fromTable(LookData::WingsResStrs, first, Dressing::ChangeWings);
    if (what == "tails") return fromTable(LookData::TailResStrs, first, Dressing::ChangeTail);
    if (what == "ears") return fromTable(LookData::EarsResStrs, first, Dressing::ChangeEars);
    if (what == "girls") return fromTable(LookData::HairResStrs[1], count ? first : 0, Dressing::ChangeHair);
    if (what == "boys") return fromTable(LookData::HairResStrs[0], count ? first : 0, Dressing::ChangeHair);
    std::vector<Column> all;
    bool hand = what == "hand";
    for (int i = hand; i < count; i++)
        all.push_back({words[i], [kind = enumNamed<DeskObjType>(words[i]), hand](Ref<Object> body) {
            auto who = body->get<CharacterStatus>();
            DeskObjManager::Instance->GetObj(body->get<Animator>()->bone(hand ? Bone::RightHand : Bone::Head), kind, true, who->Sex);
        }});
    return all;
}

static void light(const std::string& hour) {
    struct { const char* name; Colour sun, sky; float lamps; Vec3 towards; const char* lamp; } hours[] = {
        {"noon", Colour::hex("#f0e9d6"), Colour::hex("#7f8387"), 0, {-.46f, .8f, .42f}, nullptr},
        {"gale", Colour::hex("#f0e9d6"), Colour::hex("#7f8387"), 0, {-.46f, .8f, .42f}, nullptr},
        {"sunset", Colour::hex("#c87b7c"), Colour::hex("#7f3c46"), 0, {-.46f, .3f, .78f}, nullptr},
        {"lamp", Colour::hex("#787878"), Colour::hex("#42283c"), .8f, {-.7f, .42f, .5f}, "#ffd08a"},
        {"stage", Colour::hex("#555f68"), Colour::hex("#1c1c31"), 1, {.35f, .8f, .45f}, "#ff9fb0"},
        {"night", Colour::hex("#555f68"), Colour::hex("#1c1c31"), 1, {.35f, .8f, .45f}, nullptr}};
    auto it = std::ranges::find_if(hours, [&](auto& one) { return one.name == hour; });
    if (it == std::end(hours)) throw std::invalid_argument("no light is called " + hour);
    auto& now = Surroundings::now();
    now.sunColour = it->sun, now.skyTint = it->sky, now.lamps = it->lamps, now.sunDirection = it->towards;
    if (hour == "gale") TownWear::now().wind = {1, 0, 0};
    if (!it->lamp) return;
    auto lamp = makeObject("Lamp");
    lamp->setPosition({1, 4, Away});
    lamp->add<Light>()->colour = Colour::hex(it->lamp);
    lamp->get<Light>()->range = 40;
}

/// Twelve outfits, each seen from before, from behind and from the side.
static float standInOutfits(int count, char** words) {
    constexpr int most = 12;
    std::string   motion = count > 0 ? words[0] : "Move.Idle", part = count > 3 ? words[3] : "";
    light(count > 1 ? words[1] : "noon");
    int skipped = count > 2 ? std::atoi(words[2]) : 0, shown = 0;
    for (auto& [path, outfit] : tailor::Tables::read().outfits) {
        if (outfit.pieces.empty() || path.find(part) == path.npos || skipped-- > 0 || shown == most) continue;
        std::printf("%s\n", path.c_str());
        auto  look = PersonLook::wearing(path);
        float across = (most / 2 - .5f - static_cast<float>(shown++)) * .74f, high = .91f;
        for (float turn : {15.f, 165.f, 90.f}) {
            auto body = makeObject("Somebody");
            buildBody(*body, look);
            body->setLocalScale(Ones * (1.5f / look.height));
            body->setPose({across, high, 0}, Quat::angles(0, turn, 0));
            body->get<Animator>()->UpdateWhenUnseen = true;
            body->get<Animator>()->play(motion, Animator::Base, 0);
            high -= 1.76f;
        }
    }
    return 5.2f;
}

/// People beside and before each other with what they wear or hold.
static float standWith(const std::string& what, int count, char** words) {
    bool hand = what == "hand", back = what == "wings" || what == "tails", hair = what == "girls" || what == "boys";
    auto columns = columnsOf(what, count, words);
    float wide = back ? 1.1f : hand ? 0.58f : 0.46f, high = back ? 1.3f : hand ? 0.78f : 0.5f;
    std::vector<std::pair<const char*, float>> rows;   // who, and how far turned
    for (auto* who : Wearers)
        for (float turn : hand && who != Wearers[0] ? std::vector<float>{} : back ? std::vector<float>{0, 140} : hand ? std::vector<float>{-10, -80} : std::vector<float>{20, 100}) rows.push_back({who, turn});
    if (hair) rows = {{what == "girls" ? Wearers[0] : Wearers[1], 0}, {what == "girls" ? Wearers[0] : Wearers[1], 50}, {what == "girls" ? Wearers[0] : Wearers[1], 110}, {what == "girls" ? Wearers[0] : Wearers[1], 180}};
    Bone shown = hand ? Bone::RightHand : back ? Bone::Spine : Bone::Head;
    for (size_t row = 0; row < rows.size(); row++)
        for (size_t i = 0; i < columns.size(); i++) {
            Vec3 at{(static_cast<float>(columns.size() - 1) / 2 - static_cast<float>(i)) * wide, (static_cast<float>(rows.size() - 1) / 2 - static_cast<float>(row)) * high,
                    static_cast<float>(row) * 0.45f};
            columns[i].putOn(stand(rows[row].first, at, rows[row].second, shown, hand ? words[0] : ""));
        }
    for (auto& column : columns) std::printf("%s\n", column.name.c_str());
    return std::max(high * static_cast<float>(rows.size()), wide * static_cast<float>(columns.size()) / 1.5f) + 0.2f;
}

int main(int count, char** words) {
    if (count < 3) return std::puts("worn FILE.png hats|glasses|masks|wings|tails|ears|girls|boys [first], hand MOTION KIND ..., head KIND ..., or outfits MOTION LIGHT [first] [name]"), 1;
    std::string what = words[2];
    Screen::setSize(1800, 1200);
    GameWindow window(Screen::width(), Screen::height());
    Picture    picture(window, true);
    makeObject("Catalogue")->add<DeskObjManager>();
    Surroundings::now().fog = false;

    float tall = what == "outfits" ? standInOutfits(count - 3, words + 3) : standWith(what, count - 3, words + 3);
    auto  camera = makeObject("Camera");
    camera->setTag("MainCamera");
    camera->setPosition({0, 0.06f, Away});
    camera->setAngles({0, 180, 0});
    camera->add<Camera>()->fieldOfView = degrees(2 * std::atan(tall / 2 / (Away - 1)));
    for (int i = 0; i < (what == "hand" ? 2 : 60); i++) World::frame(1 / 30.f);   // hair grows on other cores
    for (auto& shape : World::all<Shape>()) shape->farMesh = shape->mesh;
    for (auto& body : World::all<SkinnedShape>()) body->farMeshes = {};
    shoot(picture, words[1]);
    World::clear();
}
