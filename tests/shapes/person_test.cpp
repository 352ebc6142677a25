/*
 * Builds people from the outfit and hair tables and checks them by measuring their meshes.
 * tailor::makeAnew builds a person afresh, while makePerson and makePersonLater serve the test of
 * keeping people in memory and on disk. Positions are in metres, with y up, z ahead and the right
 * side at positive x. Helpers move corners by named shapes, or pick out a part of the body by its
 * bone or by a change of colour.
 */
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "shapes/person_tables.hpp"
#include "tests/test_world.hpp"

#include <gtest/gtest.h>

#include <atomic>
#include <filesystem>
#include <thread>

static size_t triangles(const MeshRef& mesh) { return mesh ? mesh->indices.size() / 3 : 0; }

// Drops what a person lacks, so callers can use each mesh without a null test.
static std::vector<MeshRef> meshes(const Person& person) {
    std::vector<MeshRef> all{person.body, person.hair, person.face, person.pupils, person.middle, person.far};
    if (person.skirt) all.push_back(person.skirt);
    for (const Person::Worn& worn : person.worn) all.push_back(worn.mesh);
    all.erase(std::remove(all.begin(), all.end(), nullptr), all.end());
    return all;
}

/// What is wrong with somebody; nothing for a sound body.
static std::string faults(const Person& person) {
    // Stops at the first fault and makes no gtest checks itself, so it can run on worker threads.
    // The near count includes the skirt and everything worn; missing meshes count as 0.
    size_t near = triangles(person.body) + triangles(person.skirt) + triangles(person.hair) + triangles(person.face) + triangles(person.pupils);
    for (const Person::Worn& worn : person.worn) near += triangles(worn.mesh);
    if (near > 4600 || triangles(person.middle) > 1000 || triangles(person.far) > 300) return "too many triangles: " + std::to_string(near);
    for (const MeshRef& mesh : meshes(person)) {
        for (uint32_t i : mesh->indices)
            if (i >= mesh->vertices.size()) return mesh->name + ": a triangle without corners";
        if (mesh->skin.size() != mesh->vertices.size()) return mesh->name + ": a corner without bones";
        for (const Mesh::Skin& skin : mesh->skin) {
            // Exactly 255, because skinning divides by it: a sum of 254 would pull a corner 1/255
            // of its distance towards the origin.
            if (skin.weight[0] + skin.weight[1] + skin.weight[2] + skin.weight[3] != 255) return mesh->name + ": weights do not sum up";
            for (int bone : skin.bone)
                if (bone >= static_cast<int>(mesh->bones.size())) return mesh->name + ": an unknown bone";
        }
        // Both conditions are negated "smaller than" tests, so a NaN, for which such a comparison
        // is false, is reported too.
        for (const Vertex& v : mesh->vertices)
            if (!(std::abs(length(v.normal) - 1) < .01f) || !(length(v.at) < 5)) return mesh->name + ": a corner out of joint";
    }
    return "";
}

TEST(Person, EveryOutfitFits) {
    std::vector<std::string> outfits;
    for (const auto& [path, outfit] : tailor::Tables::read().outfits) outfits.push_back(path);
    ASSERT_GT(outfits.size(), 200u);

    std::vector<std::string> result(outfits.size());
    // Threads draw indexes from this counter, so each outfit goes to one thread and each result
    // has one writer. The results have their full size beforehand, so none of them moves while
    // threads write.
    std::atomic<size_t>      next = 0;
    std::vector<std::thread> tailors;
    for (int i = 0; i < 8; i++)
        tailors.emplace_back([&] {
            for (size_t at; (at = next++) < outfits.size();) result[at] = faults(*tailor::makeAnew(PersonLook::wearing(outfits[at])));
        });
    for (std::thread& tailor : tailors) tailor.join();
    // Compared after the join, on the test's own thread and in table order.
    for (size_t i = 0; i < outfits.size(); i++) EXPECT_EQ(result[i], "") << outfits[i];
}

TEST(Person, SkirtsHaveShortsBelow) {
    for (const auto& [path, outfit] : tailor::Tables::read().outfits) {
        bool skirt = false, legs = false;
        for (const tailor::Piece& piece : outfit.pieces) {
            skirt |= piece.shape == "skirt";
            legs |= piece.shape == "legs";
        }
        EXPECT_TRUE(legs) << path << (skirt ? " has nothing under the skirt" : " has no trousers");
        for (const tailor::Piece& piece : outfit.pieces) {
            // Legs without "from" that end above -1.1 are shorts; without "to" the fallback of -2
            // makes them long. Pale is a colour sum above 2.3: white has 3, a grey of .7 only 2.1.
            bool shorts = piece.shape == "legs" && !piece.numbers.contains("from") && piece("to", -2) > -1.1f, pale = piece.colour.r + piece.colour.g + piece.colour.b > 2.3f;
            EXPECT_FALSE(skirt && shorts && pale) << path << " shows what looks like underwear";
        }
    }
}

/// Where a corner is with some shapes on; the pupils and the face share the names of the eyes' shapes.
static std::vector<Vec3> shaped(const Mesh& mesh, const std::map<std::string, float>& weights) {
    // Weights are percent, and shapes that move the same corner add up. A name the mesh lacks is
    // passed over, so one map serves both face and pupils; an empty map gives the corners at rest.
    std::vector<Vec3> at;
    for (const Vertex& v : mesh.vertices) at.push_back(v.at);
    for (const auto& [name, weight] : weights)
        if (int shape = mesh.shapeNamed(name); shape >= 0)
            for (size_t i = 0; i < mesh.shapes[shape].vertex.size(); i++)
                at[mesh.shapes[shape].vertex[i]] += mesh.shapes[shape].at[i] * (weight / 100);
    return at;
}

TEST(Person, PupilsStayInTheEye) {
    // Lids are drawn in 12 steps; the lashes hide what a curve is more than that.
    constexpr int Columns = 13;                            // the right eyeball comes first: three rows from lid to lid
    // With 13 columns the lower lid is corners 0 to 12 of the face and the upper lid 26 to 38.
    // This depends on the order in which the face's corners are built.
    auto          person = tailor::makeAnew(PersonLook::ofCast(1));
    const std::map<std::string, float> faces[] = {
        {}, {{"EyeClose", 100}}, {{"EyeClose", 40}}, {{"EyeSmile", 60}, {"EyeClose", 40}}, {{"Eyeanger", 100}}, {{"Eyesadness", 50}},
        {{"Sleepy", 100}}, {{"EyeOpen", 100}}, {{"Eyesadness", 50}, {"EyeClose", 50}}};
    for (const auto& face : faces) {
        auto lids = shaped(*person->face, face), pupils = shaped(*person->pupils, face);
        for (Vec3 p : pupils) {
            // The columns cover only the eye at positive x, so the other pupil has nothing to be
            // compared with.
            if (p.x < 0) continue;
            for (int i = 0; i + 1 < Columns; i++) {
                Vec3 low = lids[i], nextLow = lids[i + 1], high = lids[2 * Columns + i], nextHigh = lids[2 * Columns + i + 1];
                if (p.x < low.x || p.x > nextLow.x) continue;
                // Lids are taken as straight between columns: from x = .02 to .03, a corner at
                // .025 has t = .5. The same t serves the upper lid, so its corners have to lie
                // above those of the lower one.
                float t = inverseLerp(low.x, nextLow.x, p.x);
                EXPECT_GT(p.y, lerp(low.y, nextLow.y, t) - .0015f) << (face.empty() ? "at rest" : face.begin()->first);
                EXPECT_LT(p.y, lerp(high.y, nextHigh.y, t) + .0015f) << (face.empty() ? "at rest" : face.begin()->first);
            }
        }
    }
}

TEST(Person, FacesShowWhatTheirShapesAreCalled) {
    // The size picks the measure, 1 for height and 2 for outer ends against inner ones; the sign
    // gives the direction. Multiplying by it makes an expected change positive and counts the ends
    // double: a rise of .0003 gives .0006 and passes, an opening of .0003 does not.
    enum Change { Opens = 1, Shuts = -1, OuterEndsRise = 2, OuterEndsFall = -2 };
    struct { const char* shape; Change change; } const cases[] = {
        {"EyeClose", Shuts}, {"EyeSmile", Shuts}, {"EyeOpen", Opens}, {"MouthOpen", Opens}, {"MouthOpenBig", Opens},
        {"MouthSmile", OuterEndsRise}, {"MouthAfraid", OuterEndsFall}, {"EyeBrowAnger", OuterEndsRise}, {"EyeBrowAfraid", OuterEndsFall}};
    for (int id : {1, 2, 100}) {
        auto  person = tailor::makeAnew(PersonLook::ofCast(id));
        auto& face = *person->face;
        auto  rest = shaped(face, {});
        for (auto& [name, change] : cases) {
            int number = face.shapeNamed(name);
            ASSERT_GE(number, 0) << name;
            auto& moved = face.shapes[static_cast<size_t>(number)].vertex;
            // Outer corners lie beyond 70 % of this width at rest. Since the split uses rest
            // positions, both measurements compare the same corners.
            float wide = 0;
            for (auto i : moved) wide = std::max(wide, std::abs(rest[i].x));
            auto measure = [&](const std::vector<Vec3>& at) {
                float low = 9, high = -9, outer = 0, inner = 0, outside = 0, inside = 0;
                for (auto i : moved) {
                    low = std::min(low, at[i].y);
                    high = std::max(high, at[i].y);
                    bool out = std::abs(rest[i].x) > .7f * wide;
                    (out ? outer : inner) += at[i].y;
                    (out ? outside : inside)++;
                }
                // The lower bound of 1 keeps an empty group from dividing by zero.
                return std::abs(change) == 1 ? high - low : outer / std::max(outside, 1.f) - inner / std::max(inside, 1.f);
            };
            float by = measure(shaped(face, {{name, 100}})) - measure(rest);
            EXPECT_GT(by * static_cast<float>(change), .0005f) << id << " " << name << " " << by;
        }
    }
}

TEST(Person, ToesAreBareInSandalsOnly) {
    constexpr float high = .07f, toes = .09f;          // metres
    for (auto [outfit, bare] : {std::pair{"CharaPlayerBoy/Boku_YukataBodyOnly(Player", true}, {"CharaPlayerBoy/Boku_Uniform1(Player", false}}) {
        auto person = tailor::makeAnew(PersonLook::wearing(outfit));
        // A corner counts as bare when the top byte of its packed colour is zero.
        bool shows = std::ranges::any_of(person->body->vertices, [](auto& corner) { return corner.at.y < high && corner.at.z > toes && !(corner.colour >> 24); });
        EXPECT_EQ(shows, bare) << outfit;
    }
}

/// Where that word of the outfit's is seen.
static Bounds dyed(PersonLook look, const std::string& word) {
    // Builds the same look twice, the second time with the word in green, and gathers the corners
    // whose colour changed. Both builds have to give the same corners in the same order. If
    // nothing changes, the bounds stay empty.
    auto plain = tailor::makeAnew(look);
    look.colours[word] = {0, 1, 0};
    auto   green = tailor::makeAnew(look);
    Bounds all;
    for (size_t i = 0; i < plain->body->vertices.size(); i++)
        if (plain->body->vertices[i].colour != green->body->vertices[i].colour) all.add(plain->body->vertices[i].at);
    return all;
}

TEST(Person, TiesHangInFrontAndBunchesOnBothSides) {
    Bounds tie = dyed(PersonLook::wearing("CharaPlayerBoy/Boku_Uniform1(Player"), "tie");
    ASSERT_FALSE(tie.empty());
    EXPECT_GT(tie.low.z, 0);
    auto twins = [](const tailor::Piece& piece) { return (piece.shape == "tail" || piece.shape == "bun") && piece("both") > 0; };
    int  seen = 0;
    for (auto& [name, style] : tailor::Tables::read().hair) {
        // Only styles with twins raise the count, and from the ninth on they are skipped to limit
        // the work.
        if (!std::ranges::any_of(style.locks, twins) || ++seen > 8) continue;
        auto look = PersonLook::ofCast(1);
        look.hair = name;
        Bounds hair = tailor::makeAnew(look)->hair->bounds;
        // The whole hair is measured: .15 to one side and .13 to the other is still within the 4
        // cm allowed.
        EXPECT_NEAR(hair.low.x, -hair.high.x, .04f) << name;
    }
    EXPECT_GT(seen, 2);
}

TEST(Person, LongSkirtsLieOnTheLap) {
    for (const char* outfit : {"CharaPlayerGirl/vovuziItoko_Natsu06(Player", "CharaPlayerGirl/vovuziItokoBrausu(Player", "CharaPlayerGirl/vovuziItoko_Princess(Player"}) {
        auto person = tailor::makeAnew(PersonLook::wearing(outfit));
        Vec3 hip, knee;
        for (const Person::Bone& bone : person->bones) {
            if (bone.name == "LeftThigh") hip = bone.at;
            if (bone.name == "LeftShin") knee = bone.at;
        }
        float thigh = hip.y - knee.y, top = 0, hem = hip.y;
        auto  corners = shaped(*person->skirt, {{"SkirtSit", 100}});
        for (size_t i = 0; i < corners.size(); i++) {
            Vec3 p = corners[i], there;                        // on a chair: thighs ahead, shins down
            for (int k = 0; k < 4; k++) {
                const Mesh::Skin&  skin = person->skirt->skin[i];
                const std::string& bone = person->skirt->bones[skin.bone[k]];
                // Thighs turn a quarter about the hip, so what was below goes ahead and what was
                // in front goes up; shins shift up and ahead by the thigh's length. Both agree at
                // the knee: with the hip at .9 and the knee at .5, a point at height .5 and depth
                // 0 goes to height .9 and depth .4 either way.
                Vec3               moved = bone.ends_with("Thigh") ? Vec3{p.x, hip.y + p.z, hip.y - p.y} : bone.ends_with("Shin") ? p + Vec3{0, thigh, thigh} : p;
                there += moved * (static_cast<float>(skin.weight[k]) / 255);
            }
            // Height counts only past 60 % of the thigh's length, because the waist is above the
            // hip anyway.
            if (there.z > thigh * .6f) top = std::max(top, there.y - hip.y);
            hem = std::min(hem, there.y);
        }
        EXPECT_LT(top, .13f) << outfit << " stands up from the lap";
        EXPECT_LT(hem, hip.y - .15f) << outfit << " does not fall before the shins";
    }
}

TEST(Person, IsMadeOnceAndKept) {
    // The process number keeps parallel runs apart. The variable has to be set before the first
    // person is made here, so that saved people go to this folder.
    auto folder = std::filesystem::temp_directory_path() / ("people" + std::to_string(::getpid()));
    setenv("XDG_CACHE_HOME", folder.c_str(), 1);
    PersonLook look = PersonLook::ofCast(2);
    look.colours["blazer"] = Colour::hex("#30c030");           // like nobody who comes with the game

    // While the person is alive, both ways of asking have to give the same object, not two alike.
    auto       later = makePersonLater(look);
    PersonRef  person = makePerson(look);
    EXPECT_EQ(later.get(), person);
    size_t corners = person->body->vertices.size();
    // Both references are dropped, so that the next call is not answered with a person still held
    // here.
    later = {};
    person = nullptr;

    // Longer files are cut and shorter ones padded with zeros. The walk throws if the folder does
    // not exist, so making the person must have created it.
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.is_regular_file())
            std::filesystem::resize_file(file, 5000);      // the power went while it was written
    EXPECT_EQ(makePerson(look)->body->vertices.size(), corners);

    // Only the colour changes, so a key that left colours out would bring back the green blazer.
    look.colours["blazer"] = Colour::hex("#c03030");
    person = makePerson(look);
    EXPECT_TRUE(std::any_of(person->body->vertices.begin(), person->body->vertices.end(), [](const Vertex& v) { return v.colour == packed(Colour::hex("#c03030")); }));
    std::filesystem::remove_all(folder);
}

TEST(Person, HandsReachToTheSidesAtRest) {
    auto person = tailor::makeAnew(PersonLook::ofCast(3));
    // A name that no bone has gives the origin rather than an error.
    auto at = [&](const char* name) {
        for (const Person::Bone& bone : person->bones)
            if (bone.name == name) return bone.at;
        return Vec3{};
    };
    EXPECT_NEAR(at("RightHand").y, at("RightArm").y, .001f);
    EXPECT_GT(at("RightHand").x, at("RightArm").x + .3f);
    EXPECT_LT(at("LeftHand").x, at("LeftArm").x - .3f);
}

/// All of a body that one bone moves, at rest: arms to the sides, palms down.
static Bounds limb(const Person& person, const std::string& bone) {
    // Weights sum to 255, so only one bone can hold 128 or more, and a corner belongs to one limb
    // or to none.
    constexpr int mostly = 128;
    Bounds all;
    for (const MeshRef& mesh : {person.body, person.skirt})
        for (size_t i = 0; mesh && i < mesh->vertices.size(); i++)
            for (int k = 0; k < 4; k++)
                if (mesh->skin[i].weight[k] >= mostly && mesh->bones[mesh->skin[i].bone[k]] == bone) all.add(mesh->vertices[i].at);
    return all;
}

TEST(Person, HasToesAndThumbsAheadAndTwoHalvesAlike) {
    for (int id : {1, 2, 100}) {
        auto person = tailor::makeAnew(PersonLook::ofCast(id));
        for (const Person::Bone& bone : person->bones) {
            Bounds right = limb(*person, bone.name);
            // Left bones are reached through their right partners; bones that mostly move no
            // corner have nothing to measure.
            if (!bone.name.starts_with("Right") || right.empty()) continue;
            // Compares what lies ahead of the bone with what lies behind: .17 against .08 passes,
            // as 1.4 * .08 is .112, and the same foot turned round fails.
            if (bone.name == "RightFoot") { EXPECT_GT(right.high.z - bone.at.z, 1.4f * (bone.at.z - right.low.z)) << id << " has the heels in front"; }
            if (bone.name == "RightThumb") { EXPECT_GT(right.middle().z, bone.at.z + .005f) << id; }
            // "Right" has five letters, so RightFoot becomes LeftFoot. Its middle is then compared
            // with the right one mirrored at x = 0.
            Bounds left = limb(*person, "Left" + bone.name.substr(5));
            EXPECT_LT(distance(left.middle(), {-right.middle().x, right.middle().y, right.middle().z}), .03f) << id << " " << bone.name;
            EXPECT_LT(distance(left.size(), right.size()), .04f) << id << " " << bone.name;
        }
        // 1 means ahead and -1 behind, so z times this is positive on the expected side. Places
        // not listed here are passed over.
        const std::map<std::string, float> sides{{"glasses", 1}, {"mask", 1}, {"front", 1}, {"wings", -1}, {"tail", -1}, {"back", -1}};
        for (auto& place : person->places)
            if (auto side = sides.find(place.name); side != sides.end()) { EXPECT_GT(place.at.z * side->second, .03f) << id << " wears " << place.name << " on the other side"; }
    }
}
