/*
 * Pushes the corners of hanging cloth out of the legs for a given pose of the bones. The
 * constructor measures how thick the body is round each leg bone, then splits the cloth into
 * connected pieces: corners of large pieces hang, corners of small ones ride on a nearby face of a
 * large one. lay() moves the hanging corners first, since the riding ones blend the moves of the
 * three corners they lie on.
 */
#include "platform/sight/draped.hpp"

#include <numeric>

constexpr size_t   Small = 50;                             // corners: what has fewer is printed on cloth, or closes it from below
constexpr float    Cloth = .008f, Layer = .005f;           // metres from the leg, and from the cloth below
constexpr uint32_t Corners = 3;

static const char* const Below[] = {"LeftShin", "RightShin", "LeftThigh", "RightThigh"};          // thighs have the last word: on folded legs cloth lies between
static const char* const Ends[] = {"LeftFoot", "RightFoot", "LeftShin", "RightShin"};

static size_t boneNamed(const Mesh& mesh, const char* name) {
    return static_cast<size_t>(std::ranges::find(mesh.bones, name) - mesh.bones.begin());
}

// Keeps a reference to cloth, which therefore has to outlive this object. Both meshes are measured
// against the same limbs, so they need a common rest space.
Draped::Draped(const Mesh& cloth, const Mesh& body) : cloth_(cloth) {
    for (int i = 0; i < 4; i++) {
        size_t bone = boneNamed(cloth, Below[i]), end = boneNamed(cloth, Ends[i]), own = boneNamed(body, Below[i]);
        if (std::max(bone, end) >= cloth.rest.size() || own >= body.bones.size()) continue;
        Limb limb{bone, cloth.rest[bone].at, cloth.rest[end].at, {}};
        for (size_t k = 0; k < body.vertices.size() && k < body.skin.size(); k++) {
            int weight = 0;
            for (int b = 0; b < 4; b++)
                if (body.skin[k].bone[b] == own) weight += body.skin[k].weight[b];
            if (weight < 120) continue;
            Vec3  at = body.vertices[k].at;
            float down = clamp01(inverseLerp(limb.top.y, limb.end.y, at.y));
            // Rounds to the nearest of six heights: down = .5 gives .5 * 5 + .5 = 3. The widest
            // corner found there sets the girth.
            auto& girth = limb.girth[static_cast<size_t>(down * (Girths - 1) + .5f)];
            girth = std::max(girth, length(flat(at - lerp(limb.top, limb.end, down))));
        }
        // Heights without a corner take the girth above, then gaps at the top take the one below:
        // 0 0 .08 0 .06 0 ends as .08 .08 .08 .08 .06 .06.
        for (size_t k = 1; k < Girths; k++)
            if (limb.girth[k] == 0) limb.girth[k] = limb.girth[k - 1];
        for (size_t k = Girths - 1; k-- > 0;)
            if (limb.girth[k] == 0) limb.girth[k] = limb.girth[k + 1];
        limbs_.push_back(limb);
    }

    auto                part = parts();
    std::vector<size_t> size(part.size());
    std::vector<int>    layer(part.size(), -1);
    for (int p : part) size[static_cast<size_t>(p)]++;
    std::vector<uint32_t> faces;                           // of cloth that hangs by itself
    for (uint32_t i = 0; i + 2 < cloth.indices.size(); i += Corners)
        if (size[static_cast<size_t>(part[cloth.indices[i]])] > Small) faces.push_back(i);
    Vec3 half = cloth.bounds.size() / 2;
    int  layers = 0;
    for (uint32_t i = 0; i < cloth.vertices.size(); i++) {
        auto own = static_cast<size_t>(part[i]);
        if (size[own] <= Small) {
            ride(i, faces);
            continue;
        }
        if (layer[own] < 0) layer[own] = layers++;
        Vec3 at = cloth.vertices[i].at;
        // Dividing by the half sizes makes the way out follow an oval: with halves of .2 and .1, a
        // corner at x = .1, z = .1 points along (.5, 0, 1). The first hanging piece keeps .008 off
        // the leg, the second .013.
        hanging_.push_back({i, normalised(Vec3{at.x / half.x, 0, at.z / half.z}), Cloth + Layer * static_cast<float>(layer[own])});
    }
}

std::vector<int> Draped::parts() const {
    std::vector<int> part(cloth_.vertices.size());
    std::iota(part.begin(), part.end(), 0);
    auto first = [&](int i) {
        while (part[static_cast<size_t>(i)] != i) i = part[static_cast<size_t>(i)] = part[static_cast<size_t>(part[static_cast<size_t>(i)])];
        return i;
    };
    for (size_t i = 0; i + 2 < cloth_.indices.size(); i += Corners)
        for (size_t k = 1; k < Corners; k++) {
            int a = first(static_cast<int>(cloth_.indices[i])), b = first(static_cast<int>(cloth_.indices[i + k]));
            // The lower root wins, so links lead downwards and can't form a circle. A triangle 4,
            // 7, 9 on its own makes 4 the number of its piece.
            part[static_cast<size_t>(std::max(a, b))] = std::min(a, b);
        }
    for (size_t i = 0; i < part.size(); i++) part[i] = first(static_cast<int>(i));
    return part;
}

/// Goes with the face it lies on, if there is one.
void Draped::ride(uint32_t corner, const std::vector<uint32_t>& faces) {
    constexpr float near = .03f;                           // metres
    Vec3   at = cloth_.vertices[corner].at;
    float  best = near;
    Riding riding{corner, {}, {}};
    for (uint32_t face : faces) {
        std::array on{cloth_.indices[face], cloth_.indices[face + 1], cloth_.indices[face + 2]};
        Vec3  a = cloth_.vertices[on[0]].at, b = cloth_.vertices[on[1]].at - a, c = cloth_.vertices[on[2]].at - a, p = at - a;
        auto  isBeside = [&](float Vec3::* along) { return p.*along > std::max({0.f, b.*along, c.*along}) + near || p.*along < std::min({0.f, b.*along, c.*along}) - near; };
        if (isBeside(&Vec3::y) || isBeside(&Vec3::x) || isBeside(&Vec3::z)) continue;
        float bb = dot(b, b), bc = dot(b, c), cc = dot(c, c), pb = dot(p, b), pc = dot(p, c), area = bb * cc - bc * bc;
        if (area < 1e-12f) continue;
        // Pulls the point back onto the triangle: v = .9 and w = .6 add up to 1.5 and become .6
        // and .4, which leaves nothing for the first corner.
        float v = std::max(0.f, (cc * pb - bc * pc) / area), w = std::max(0.f, (bb * pc - bc * pb) / area), all = std::max(1.f, v + w);
        v /= all, w /= all;
        if (float away = length(p - b * v - c * w); away < best) best = away, riding = {corner, on, {1 - v - w, v, w}};
    }
    // Without a face nearer than 3 cm the corner gets no entry, and lay() leaves it where it is.
    if (best < near) riding_.push_back(riding);
}

Draped::Over Draped::over(const Limb& limb, const Bent& bone, Vec3 at, const Hanging& corner) {
    constexpr float steep = 2.5f;
    // Undoes the bone's turn and scale to get back to rest space. One division is enough as long
    // as the axes are square to each other and equally long.
    Vec3  from = at - bone.at, rest = Vec3{dot(from, bone.x), dot(from, bone.y), dot(from, bone.z)} / dot(bone.y, bone.y);
    float along = (limb.top.y - rest.y) / (limb.top.y - limb.end.y), down = clamp01(along), place = down * (Girths - 1);
    auto  k = std::min(static_cast<size_t>(place), static_cast<size_t>(Girths - 2));
    float thick = std::lerp(limb.girth[k], limb.girth[k + 1], place - static_cast<float>(k)) + corner.off, beyond = (along - down) * (limb.top.y - limb.end.y);
    if (std::abs(beyond) >= thick) return {};
    // Past either end the limb closes like a ball: thick = .1 and beyond = .06 leave sqrt(.01 -
    // .0036) = .08.
    thick = std::sqrt(thick * thick - beyond * beyond);
    Vec3  off = flat(rest - lerp(limb.top, limb.end, down));
    float out = dot(off, corner.outwards), aside = length(off - corner.outwards * out), tip = std::sqrt(1 + steep * steep);
    // Up to about .93 of thick aside, cloth follows the round leg; further out it follows the
    // straight slope that touches the circle there. Both give thick / tip at that point, so the
    // cloth gets no step.
    return {out, aside < thick * steep / tip ? std::sqrt(thick * thick - aside * aside) : thick * tip - steep * aside};
}

void Draped::lay(const std::vector<Bent>& bones, std::vector<Vec3>& at) const {
    std::vector<Vec3> moved(at.size());
    for (const Hanging& corner : hanging_) {
        const Mesh::Skin& skin = cloth_.skin[corner.corner];
        Bent              bent{};
        for (size_t k = 0; k < 4; k++) {
            const Bent& bone = bones[skin.bone[k]];
            float       share = static_cast<float>(skin.weight[k]) / 255;
            bent.x += bone.x * share, bent.y += bone.y * share, bent.z += bone.z * share, bent.at += bone.at * share;
        }
        Vec3 was = bent.at + bent.turned(at[corner.corner]), now = was;
        for (const Limb& limb : limbs_) {
            if (cloth_.vertices[corner.corner].at.y > limb.top.y) continue;       // what ends above the knee minds no shin
            const Bent& bone = bones[limb.bone];
            if (auto [out, least] = over(limb, bone, now, corner); out < least) now += bone.turned(corner.outwards) * (least - out);
        }
        if (now == was) continue;
        // The bones bend the corners after this, so the push is first taken back through the
        // blended bones by Cramer's rule, with the determinant in size. A blend that is nearly
        // flat has no usable inverse, and the corner stays unmoved.
        Vec3  by = now - was, yz = cross(bent.y, bent.z), zx = cross(bent.z, bent.x), xy = cross(bent.x, bent.y);
        float size = dot(bent.x, yz);
        if (std::abs(size) > 1e-3f) moved[corner.corner] = Vec3{dot(by, yz), dot(by, zx), dot(by, xy)} / size;
    }
    for (const Riding& corner : riding_)
        moved[corner.corner] = moved[corner.on[0]] * corner.shares.x + moved[corner.on[1]] * corner.shares.y + moved[corner.on[2]] * corner.shares.z;
    for (size_t i = 0; i < at.size(); i++) at[i] += moved[i];
}
