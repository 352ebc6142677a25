/*
 * Dresses bodies in each distinct cut of skirt, plays motions on them and measures how far thighs
 * come out through the cloth. Bone transforms are taken from the animated skeleton; the cloth then
 * goes through its shapes, Draped::lay and the bones, in that order, and the skin through its
 * bones alone. Lines from the thigh's axis to the skin are tested against the cloth's triangles.
 */
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "platform/sight/draped.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "tests/test_world.hpp"

#include <set>

// A result maps a point p of the mesh at rest to at + turned(p), with at chosen so that the bone's
// rest position lands where the bone is now: a bone that only moved 2 ahead gets {0, 0, 2}. Scale
// is read from x alone, so bones have to be scaled evenly.
static std::vector<Draped::Bent> bentBones(SkinnedShape& shape) {
    std::vector<Draped::Bent> all;
    for (size_t i = 0; i < shape.bones().size(); i++) {
        auto& bone = *shape.bones()[i];
        auto& rest = shape.mesh->rest[i];
        Quat  turn = bone.rotation() * rest.turn.inverse();
        float size = bone.scale().x;
        Draped::Bent bent{turn * Right * size, turn * Up * size, turn * Forward * size, {}};
        bent.at = bone.position() - bent.turned(rest.at);
        all.push_back(bent);
    }
    return all;
}

// Byte weights are parts of 255 and have to sum to it, or a corner is pulled towards the origin.
// The points must be in the order of the mesh's corners.
static std::vector<Vec3> bend(const Mesh& mesh, const std::vector<Draped::Bent>& bones, const std::vector<Vec3>& at) {
    std::vector<Vec3> bent(at.size());
    for (size_t i = 0; i < at.size(); i++)
        for (size_t k = 0; k < 4; k++)
            if (auto& skin = mesh.skin[i]; skin.weight[k]) bent[i] += (bones[skin.bone[k]].at + bones[skin.bone[k]].turned(at[i])) * (static_cast<float>(skin.weight[k]) / 255);
    return bent;
}

/// How far outside a triangle the end of a way lies that leads through it; 0 if it does not.
static float through(Vec3 from, Vec3 to, Vec3 a, Vec3 b, Vec3 c) {
    // The way is not normalised, so t is the fraction of it before the crossing: a way of .2 m
    // that crosses at t = .9 ends .02 m outside. The sign of det is ignored, so cloth counts from
    // both sides.
    Vec3  way = to - from, ab = b - a, ac = c - a, p = cross(way, ac);
    float det = dot(ab, p);
    if (std::abs(det) < 1e-12f) return 0;
    Vec3  s = from - a, q = cross(s, ab);
    float u = dot(s, p) / det, v = dot(way, q) / det, t = dot(ac, q) / det;
    return u < 0 || v < 0 || u + v > 1 || t < 0 || t > 1 ? 0 : (1 - t) * length(way);
}

/// How far thighs come through the cloth round them, in metres.
static float thighsThrough(SkinnedShape& body, SkinnedShape& skirt, const Draped& draped) {
    auto  bones = bentBones(skirt), own = bentBones(body);
    auto& cloth = *skirt.mesh;
    std::vector<Vec3> at;
    for (auto& vertex : cloth.vertices) at.push_back(vertex.at);
    // A shape lists just the corners it moves, and a weight of 100 applies it in full.
    for (size_t s = 0; s < cloth.shapes.size(); s++)
        for (size_t k = 0; k < cloth.shapes[s].vertex.size(); k++) at[cloth.shapes[s].vertex[k]] += cloth.shapes[s].at[k] * (skirt.weight(static_cast<int>(s)) / 100);
    draped.lay(bones, at);
    at = bend(cloth, bones, at);
    std::vector<Vec3> bare, skin;
    for (auto& vertex : body.mesh->vertices) bare.push_back(vertex.at);
    skin = bend(*body.mesh, own, bare);
    float most = 0;
    for (auto [thigh, shin] : {std::pair{"LeftThigh", "LeftShin"}, {"RightThigh", "RightShin"}}) {
        auto& names = body.mesh->bones;
        // These numbers come from the mesh's names but also index bones(), so both lists must have
        // the same order and contain both names.
        auto  bone = static_cast<size_t>(std::ranges::find(names, thigh) - names.begin()), next = static_cast<size_t>(std::ranges::find(names, shin) - names.begin());
        Vec3  top = body.bones()[bone]->position(), end = body.bones()[next]->position(), along = end - top;
        for (size_t i = 0; i < skin.size(); i++) {
            int weight = 0;
            for (size_t k = 0; k < 4; k++)
                if (body.mesh->skin[i].bone[k] == bone) weight += body.mesh->skin[i].weight[k];
            // 200 of 255 means that the thigh has about 78 % of the corner. Front and back are
            // told apart at rest, so the same corners are judged in every motion.
            if (weight < 200 || bare[i].z < 0) continue;                  // between thigh and calf nobody sees it
            // The nearest point on the axis, held between hip and knee. Cloth that crosses the way
            // from there to the skin has the skin outside it.
            Vec3 middle = top + along * clamp01(dot(skin[i] - top, along) / dot(along, along));
            for (size_t f = 0; f + 2 < cloth.indices.size(); f += 3)
                if (cloth.vertices[cloth.indices[f]].v > 0)            // what closes it from below has no outline
                    most = std::max(most, through(middle, skin[i], at[cloth.indices[f]], at[cloth.indices[f + 1]], at[cloth.indices[f + 2]]));
        }
    }
    return most;
}

/// What hangs round the legs, and what they wear: many outfits have the same.
static std::string cutOf(const tailor::Pieces& pieces) {
    // The key leaves out colours, so outfits that differ only in dye are measured once.
    std::string cut;
    for (auto& piece : pieces)
        if (piece.shape == "skirt" || piece.shape == "legs" || piece.shape == "apron") {
            cut += piece.shape;
            for (auto& [name, number] : piece.numbers) cut += name + std::to_string(number);
        }
    return cut;
}

TEST(Draped, NoThighComesThroughASkirtOrCoat) {
    constexpr float seen = .01f, step = .26f;                  // metres; seconds
    const char* const motions[] = {"Move.Walk", "Move.Run", "Dancing", "Swing Dancing", "DanceRotate", "Disco Point", "RollingStage", "dance_shecker", "Bon dance",
                                   "Sitting Upright", "Lunch on the Bench", "Squats", "squat_otoko"};
    TestWorld             town;
    std::set<std::string> cuts;
    for (auto& [path, outfit] : tailor::Tables::read().outfits) {
        bool skirt = std::ranges::any_of(outfit.pieces, [](auto& piece) { return piece.shape == "skirt"; }), ballet = path.find("Hakutyou") != path.npos;      // a tutu stands off the hips
        // The insertion comes last, so only cuts that are really measured are counted.
        if (!skirt || ballet || !cuts.insert(cutOf(outfit.pieces)).second) continue;
        auto body = makeObject("Somebody");
        buildBody(*body, PersonLook::wearing(path));
        auto skin = body->find("Mesh")->get<SkinnedShape>(), cloth = body->find("Mesh/Skirt")->get<SkinnedShape>();
        auto bones = body->get<Animator>();
        bones->UpdateWhenUnseen = true;
        Draped draped(*cloth->mesh, *skin->mesh);
        for (auto* motion : motions) {
            bones->play(motion, Animator::Base, 0);
            float most = 0;
            // Four steps of .26 s sample 1.04 s of each motion, and the worst one counts.
            for (int i = 0; i < 4; i++) {
                bones->update(step);
                most = std::max(most, thighsThrough(*skin, *cloth, draped));
            }
            EXPECT_LT(most, seen) << path << " " << motion;
        }
        body->destroyNow();
    }
    EXPECT_GT(cuts.size(), 40u);
}
