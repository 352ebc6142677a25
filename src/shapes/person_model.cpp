/*
 * Holds the building blocks of a figure and turns them into a mesh. Corners and faces are
 * collected first, bend gives them normals, and finished packs the result. Faces and shapes refer
 * to corners by number, `folds` runs parallel to `faces`, and a shape's list is brought to the
 * length of `corners` when it is used. Canvas looks straight at the front or back of a model and
 * finds the surface behind a point; draw uses it to lay a patch on the surface that moves along
 * with it.
 */
#include "shapes/person_model.hpp"

namespace tailor {

Weights bound(Joint joint) {
    Weights w{};
    w[joint] = 1;
    return w;
}

Weights bound(Joint a, Joint b, float share) {
    Weights w{};
    // Adding instead of setting keeps the sum at 1 even if both joints are the same.
    w[a] += 1 - share;
    w[b] += share;
    return w;
}

Weights mixed(const Weights& a, const Weights& b, float share) {
    Weights w;
    for (int i = 0; i < Joints; i++) w[i] = a[i] + (b[i] - a[i]) * share;
    return w;
}

// Works downwards as well: with a = .25 and b = -.25 it grows from 0 to 1 as x falls. a and b must
// differ.
float smooth(float a, float b, float x) {
    float t = clamp01((x - a) / (b - a));
    return t * t * (3 - 2 * t);
}

// An e below 1 pushes values towards 1 and -1, which makes a circle boxier: .5 with e = .9 gives
// .54. The sign is kept apart, as pow cannot take a broken power of a negative number.
float squarish(float x, float e) {
    return std::copysign(std::pow(std::abs(x), e), x);
}

int Model::add(Vec3 at, Colour colour, const Weights& weights, float light, float outline) {
    // The normal stays empty until bend. Callers keep the number and not a reference, since the
    // list may move when it grows.
    corners.push_back({at, {}, colour, weights, light, outline});
    return static_cast<int>(corners.size()) - 1;
}

void Model::face(int a, int b, int c, bool fold) {
    // Triangles that use a corner twice have no area and are dropped, so fans and strips may close
    // on a point.
    if (a == b || b == c || c == a) return;
    faces.push_back({a, b, c});
    folds.push_back(fold);
}

void Model::face(int a, int b, int c, Vec3 inside, bool fold) {
    Vec3 p = corners[a].at, q = corners[b].at, r = corners[c].at;
    // Swaps two corners if the face looks towards `inside`. Callers may thus list corners either
    // way round, as long as `inside` lies behind the face.
    if (dot(cross(q - p, r - p), (p + q + r) / 3 - inside) < 0) std::swap(b, c);
    face(a, b, c, fold);
}

void Model::quad(int a, int b, int c, int d, Vec3 inside, bool fold) {
    // The shorter diagonal is the split, which avoids long thin triangles on bent surfaces.
    if (distance(corners[a].at, corners[c].at) <= distance(corners[b].at, corners[d].at)) {
        face(a, b, c, inside, fold);
        face(a, c, d, inside, fold);
    } else {
        face(a, b, d, inside, fold);
        face(b, c, d, inside, fold);
    }
}

void Model::band(const Ring& a, const Ring& b, bool fold, bool closed) {
    // The mean of both rings serves as the inside. Both need the same number of corners: the
    // divisor and the loop go by the first ring alone.
    Vec3 middle;
    for (const Ring* ring : {&a, &b})
        for (int i : *ring) middle += corners[i].at / (2.f * a.size());
    int n = static_cast<int>(a.size());
    for (int i = 0; i < (closed ? n : n - 1); i++) {
        int j = (i + 1) % n;
        quad(a[i], a[j], b[j], b[i], middle, fold);
    }
}

void Model::cap(const Ring& ring, Vec3 tip, Vec3 inside) {
    // A copy, because add may move the corners. The tip takes colour, bones, light and outline
    // from the ring's first corner, so the ring must not be empty.
    Corner like = corners[ring[0]];
    int    top = add(tip, like.colour, like.weights, like.light, like.outline);
    for (size_t i = 0; i < ring.size(); i++) face(ring[i], ring[(i + 1) % ring.size()], top, inside);
}

void Model::ball(Vec3 middle, Vec3 radii, Colour colour, const Weights& weights, int around, int up) {
    std::vector<Ring> rings;
    // The poles are left to the caps, so `up` must be at least 2. With 8 around and 4 up there are
    // three rings at -45, 0 and 45 degrees, and 48 triangles.
    for (int j = 1; j < up; j++) {
        float latitude = Pi * j / up - Pi / 2;
        Ring  ring;
        for (int i = 0; i < around; i++) {
            float a = 2 * Pi * i / around;
            ring.push_back(add(middle + Vec3{std::cos(a) * std::cos(latitude), std::sin(latitude), std::sin(a) * std::cos(latitude)} * radii, colour, weights));
        }
        rings.push_back(ring);
    }
    for (size_t j = 0; j + 1 < rings.size(); j++) band(rings[j], rings[j + 1]);
    cap(rings.front(), middle - Up * radii.y, middle);
    cap(rings.back(), middle + Up * radii.y, middle);
}

// A step between two cloths keeps both sides flat; only corners that have no other face take its direction.
void Model::bend() {
    for (Corner& c : corners)
        c.normal = {};
    // Plain faces must all be counted before the folds, or a fold could not tell which corners are
    // still without a direction.
    for (bool step : {false, true})
        for (size_t i = 0; i < faces.size(); i++) {
            if (folds[i] != step) continue;
            auto [a, b, c] = faces[i];
            // Not normalised, so large faces weigh more in the mean.
            Vec3 n = cross(corners[b].at - corners[a].at, corners[c].at - corners[a].at);
            for (int k : faces[i])
                if (!step) corners[k].normal += n;
                else if (length(corners[k].normal) < 1e-9f) corners[k].normal += n * 1e-3f;
        }
    for (Corner& c : corners) {
        float l = length(c.normal);
        // Corners without a face have no direction and get Up instead of a division by 0.
        c.normal = l > 1e-12f ? c.normal / l : Up;
    }
    for (auto& [name, moved] : shapes) {
        moved.resize(corners.size());
        // The moved model is bent without shapes of its own, so this goes one level deep. Just the
        // difference from the resting normals is stored, which is why those must be finished
        // first.
        Model other{corners, faces, folds, {}, {}};
        for (size_t i = 0; i < moved.size(); i++) other.corners[i].at += moved[i].at;
        other.bend();
        for (size_t i = 0; i < moved.size(); i++) moved[i].normal = other.corners[i].normal - corners[i].normal;
    }
}

std::vector<Model::Moved>& Model::shape(const std::string& name) {
    // Finds the shape or makes it, then fills it up with unmoved entries for corners added since.
    // The reference holds only until another shape is made.
    auto it = std::find_if(shapes.begin(), shapes.end(), [&](const Shape& s) { return s.name == name; });
    if (it == shapes.end())
        it = shapes.insert(shapes.end(), {name, {}});
    it->corners.resize(corners.size());
    return it->corners;
}

void Model::move(const std::string& name, int corner, Vec3 by) {
    // Replaces the earlier offset and does not add to it.
    shape(name)[corner].at = by;
}

void Model::append(const Model& other) {
    int first = static_cast<int>(corners.size());
    for (auto& s : shapes) s.corners.resize(first);
    corners.insert(corners.end(), other.corners.begin(), other.corners.end());
    folds.insert(folds.end(), other.folds.begin(), other.folds.end());
    // Numbers are shifted by the old count: after 100 corners, face 0, 1, 2 becomes 100, 101, 102.
    for (auto [a, b, c] : other.faces)
        faces.push_back({a + first, b + first, c + first});
    // Shapes with the same name are joined. Those that the other model lacks are filled up below
    // with corners that do not move.
    for (const auto& [name, moved] : other.shapes) std::copy(moved.begin(), moved.end(), shape(name).begin() + first);
    for (Shape& s : shapes) s.corners.resize(corners.size());
}

Canvas::Canvas(const Model& model, bool back) : model_(model), side_(back ? -1 : 1) {
    for (const Corner& c : model.corners) bounds_.add(c.at);
    auto cell = [&](float at, int axis) {
        // The small addend keeps a flat model from dividing by 0, and the clamp holds rounding
        // inside the table.
        return std::clamp(static_cast<int>((at - bounds_.low[axis]) / (bounds_.high[axis] - bounds_.low[axis] + 1e-6f) * Cells), 0, Cells - 1);
    };
    for (size_t i = 0; i < model.faces.size(); i++) {
        Bounds box;
        for (int k : model.faces[i]) box.add(model.corners[k].at);
        // A face is entered in all cells that its box touches, so a lookup needs to read just one.
        for (int y = cell(box.low.y, 1); y <= cell(box.high.y, 1); y++)
            for (int x = cell(box.low.x, 0); x <= cell(box.high.x, 0); x++) faces_[y * Cells + x].push_back(static_cast<int>(i));
    }
}

bool Canvas::hit(float x, float y, Spot& spot) const {
    Vec3 size = bounds_.size() + Ones * 1e-6f;
    int  cx = static_cast<int>((x - bounds_.low.x) / size.x * Cells), cy = static_cast<int>((y - bounds_.low.y) / size.y * Cells);
    // Compared with the lower bound itself, because the cast rounds -.5 to 0 and would let points
    // just outside slip in.
    if (x < bounds_.low.x || y < bounds_.low.y || cx >= Cells || cy >= Cells) return false;
    float nearest = -1e9f;
    for (int i : faces_[cy * Cells + cx]) {
        auto [ia, ib, ic] = model_.faces[i];
        const Corner &a = model_.corners[ia], &b = model_.corners[ib], &c = model_.corners[ic];
        float d = (b.at.y - c.at.y) * (a.at.x - c.at.x) + (c.at.x - b.at.x) * (a.at.y - c.at.y);
        // Faces seen edge-on cover no area here and would divide by nearly 0.
        if (std::abs(d) < 1e-10f) continue;
        float u = ((b.at.y - c.at.y) * (x - c.at.x) + (c.at.x - b.at.x) * (y - c.at.y)) / d;
        float v = ((c.at.y - a.at.y) * (x - c.at.x) + (a.at.x - c.at.x) * (y - c.at.y)) / d;
        float w = 1 - u - v;
        // A little tolerance, so that a point on the edge between two faces is not missed by both.
        if (std::min({u, v, w}) < -1e-4f) continue;
        float z = (u * a.at.z + v * b.at.z + w * c.at.z) * side_;
        // Times side_, greater is nearer to the viewer from the front as well as the back, so the
        // outermost layer wins.
        if (z <= nearest) continue;
        nearest = z;
        spot.at = {x, y, z * side_};
        spot.normal = normalised(a.normal * u + b.normal * v + c.normal * w);
        for (int k = 0; k < Joints; k++) spot.weights[k] = a.weights[k] * u + b.weights[k] * v + c.weights[k] * w;
        spot.corners = model_.faces[i];
        spot.shares = {u, v, w};
    }
    return nearest > -1e9f;
}

Canvas::Spot Canvas::under(float x, float y) const {
    Spot spot;
    // Points beside the model are drawn towards the middle line, 3% a try, down to about .63 of x;
    // the height stays.
    for (int tries = 0; tries < 16; tries++, x *= .97f)
        if (hit(x, y, spot)) return spot;
    // If nothing is found, a flat spot at z = 0 stands in. Its shares are 0, so in draw no shape
    // moves it.
    return {{x, y, 0}, {0, 0, side_}, bound(Hips), {}, {}};
}

void draw(Model& onto, const Canvas& canvas, const Drawing& it) {
    Model patch;
    for (int j = 0; j <= it.along; j++)
        for (int i = 0; i <= it.across; i++) {
            float u = static_cast<float>(i) / it.across, v = static_cast<float>(j) / it.along;
            Vec2  p = it.place(u, v);
            auto  spot = canvas.under(p.x, p.y);
            patch.add(spot.at + spot.normal * it.lift, it.paint(u, v), spot.weights, 1, it.outline);
            // Taken from the surface, so the patch is lit like what lies beneath it and needs no
            // bend.
            patch.corners.back().normal = spot.normal;
            patch.corners.back().drawn = true;
            for (const Model::Shape& shape : canvas.model().shapes) {
                Vec3 by;
                // The same mix of three corners that gave the place also gives its movement, so
                // the drawing stays on the surface in each shape.
                for (int k = 0; k < 3; k++) by += shape.corners[spot.corners[k]].at * spot.shares[k];
                patch.move(shape.name, static_cast<int>(patch.corners.size()) - 1, by);
            }
        }
    Vec3 towards{0, 0, canvas.side()};
    auto face = [&](int a, int b, int c) {
        Vec3 p = patch.corners[a].at;
        bool turned = dot(cross(patch.corners[b].at - p, patch.corners[c].at - p), towards) < 0;
        turned ? patch.face(a, c, b) : patch.face(a, b, c);
    };
    for (int j = 0; j < it.along; j++)
        for (int i = 0; i < it.across; i++) {
            int a = j * (it.across + 1) + i, b = a + 1, d = a + it.across + 1, c = d + 1;
            // On a disc the first row is one point, so of its two triangles this one would have no
            // area. For 4 across, the first square has a = 0, b = 1, d = 5, c = 6.
            if (!it.disc || j > 0) face(a, b, c);
            face(a, c, d);
        }
    onto.append(patch);
}

/// The four strongest bones share 255, the first takes what rounding leaves.
static Mesh::Skin strongest(const Weights& weights) {
    std::array<uint8_t, Joints> order;
    for (uint8_t i = 0; i < Joints; i++) order[i] = i;
    std::partial_sort(order.begin(), order.begin() + 4, order.end(), [&](int a, int b) { return weights[a] > weights[b]; });
    float sum = 0;
    // Dividing by the sum of these four shares out what the weaker bones lose. Weights of .6, .25
    // and .15 become 153, 64 and 38, together 255.
    for (int i = 0; i < 4; i++) sum += weights[order[i]];
    Mesh::Skin skin{{order[0], order[1], order[2], order[3]}, {255, 0, 0, 0}};
    for (int i = 1; i < 4; i++) {
        skin.weight[i] = static_cast<uint8_t>(std::lround(weights[order[i]] / sum * 255));
        skin.weight[0] -= skin.weight[i];
    }
    return skin;
}

/// A whole cast has no room to spare.
static void trim(auto&... lists) { (lists.shrink_to_fit(), ...); }

MeshRef Model::finished(std::string name, const std::vector<std::string>& bones, const std::vector<Mesh::Rest>& rest) const {
    auto mesh = std::make_shared<Mesh>();
    mesh->name = std::move(name);
    mesh->bones = bones;
    mesh->rest = rest;

    std::vector<int> place(corners.size(), -1);            // corners that no face needs are left out
    for (const auto& face : faces)
        for (int i : face) place[i] = 0;
    for (size_t i = 0; i < corners.size(); i++) {
        if (place[i] < 0) continue;
        const Corner& c = corners[i];
        place[i] = static_cast<int>(mesh->vertices.size());
        mesh->vertices.push_back({c.at, c.normal, packed(c.colour), c.light, c.outline, 0, c.hangs});
        mesh->skin.push_back(strongest(c.weights));
    }
    // Faces keep their order, so ranges of indices in `pieces` stay right. A model without pieces
    // becomes a single solid one.
    for (const auto& face : faces)
        for (int i : face) mesh->indices.push_back(place[i]);
    mesh->pieces = pieces;
    if (pieces.empty())
        mesh->pieces.push_back({Surface::Solid, 0, static_cast<uint32_t>(mesh->indices.size())});
    for (const auto& [shape, moved] : shapes) {
        Mesh::Shape s{shape, {}, {}, {}};
        // Just the corners that really move are stored, under their new numbers; a normal that
        // turns on an unmoved corner is left out.
        for (size_t i = 0; i < moved.size(); i++)
            if (place[i] >= 0 && length(moved[i].at) > 1e-5f) {
                s.vertex.push_back(place[i]);
                s.at.push_back(moved[i].at);
                s.normal.push_back(moved[i].normal);
            }
        if (std::ranges::all_of(s.normal, [](Vec3 turned) { return turned == Vec3{}; })) s.normal = {};           // faces are lit as if at rest
        trim(s.vertex, s.at, s.normal);
        mesh->shapes.push_back(std::move(s));
    }
    trim(mesh->vertices, mesh->indices, mesh->skin);
    mesh->measure();
    return mesh;
}

}
