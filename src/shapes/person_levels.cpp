/*
 * Thins a model to a wanted number of triangles by sliding one corner onto a neighbour, cheapest
 * first. The constructor gathers for each corner the planes of its faces, standing and sitting;
 * run takes slides from a queue and carries them out; result copies what is left. Surviving
 * corners stay where they were, so colours, weights and shapes carry over by number. Outdated
 * slides remain in the queue and are recognised by their version. Each shape must be as long as
 * the list of corners.
 */
#include "shapes/person_finish.hpp"

#include <queue>

namespace tailor {

namespace {

/// Sum of squared distances to many planes.
struct Planes {
    // The sum is kept as one quadratic formula: six products, three linear terms and a constant.
    // Its size does not grow with the number of planes.
    double xx = 0, xy = 0, xz = 0, yy = 0, yz = 0, zz = 0, x = 0, y = 0, z = 0, c = 0;

    void add(Vec3 n, Vec3 on, double share) {
        // n must have length 1 for distances to be true. Take n = (0, 1, 0) through y = 2 with
        // share 3: yy = 3, y = -6, c = 12, and at y = 5 from() gives 5 * (15 - 12) + 12 = 27,
        // which is 3 times 3 squared.
        double d = -dot(n, on);
        xx += share * n.x * n.x, xy += share * n.x * n.y, xz += share * n.x * n.z;
        yy += share * n.y * n.y, yz += share * n.y * n.z, zz += share * n.z * n.z;
        x += share * n.x * d, y += share * n.y * d, z += share * n.z * d, c += share * d * d;
    }
    void add(const Planes& o) {
        xx += o.xx, xy += o.xy, xz += o.xz, yy += o.yy, yz += o.yz, zz += o.zz, x += o.x, y += o.y, z += o.z, c += o.c;
    }
    double from(Vec3 p) const {
        return p.x * (xx * p.x + 2 * (xy * p.y + xz * p.z + x)) + p.y * (yy * p.y + 2 * (yz * p.z + y)) + p.z * (zz * p.z + 2 * z) + c;
    }
};

/// Where the corners are on a chair: what is flat while somebody stands may bend there.
std::vector<Vec3> seated(const Model& model, const Figure& f) {
    std::vector<Vec3> all;
    for (const Corner& c : model.corners) all.push_back(c.at);
    // The skirt's own sitting shape comes first, since the legs are turned from the place it leads
    // to.
    for (const auto& shape : model.shapes)
        if (shape.name == "SkirtSit")
            for (size_t i = 0; i < all.size(); i++) all[i] += shape.corners[i].at;
    for (size_t i = 0; i < all.size(); i++) {
        const Weights& w = model.corners[i].weights;
        Vec3           p = all[i];
        float          thigh = w[LeftThigh] + w[RightThigh], shin = w[LeftShin] + w[RightShin] + w[LeftFoot] + w[RightFoot];
        // Thighs turn a quarter forward about the hip, shins and feet are shifted without turning.
        // A knee at z = 0 lands at height f.hip and f.hip - f.knee ahead by either way, so mixed
        // weights do not tear there.
        all[i] = p * (1 - thigh - shin) + Vec3{p.x, f.hip + p.z, f.hip - p.y} * thigh + (p + Vec3{0, 1, 1} * (f.hip - f.knee)) * shin;
    }
    return all;
}

class Thinning {
public:
    // The model is kept by reference and must outlive this object. Faces are copied, because
    // slides rewrite them.
    Thinning(const Model& model, const Figure& figure) : m(model), faces(model.faces), alive(model.faces.size(), true), area(model.corners.size()), around(model.corners.size()), version(model.corners.size()) {
        for (const Corner& c : model.corners) poses[Standing].at.push_back(c.at);
        poses[Sitting].at = seated(model, figure);
        for (Pose& pose : poses) pose.planes.resize(model.corners.size());
        left = static_cast<int>(faces.size());
        // The lists of faces must be complete before the next loop, where shared() counts on them
        // to find open edges.
        for (size_t i = 0; i < faces.size(); i++)
            for (int k : faces[i]) around[k].push_back(static_cast<int>(i));
        for (size_t i = 0; i < faces.size(); i++)
            for (int k = 0; k < 3; k++) {
                int  a = faces[i][k], b = faces[i][(k + 1) % 3];
                bool open = shared(a, b) == 1;
                for (Pose& pose : poses) {
                    Vec3  n = cross(pose.at[faces[i][1]] - pose.at[faces[i][0]], pose.at[faces[i][2]] - pose.at[faces[i][0]]);
                    // Twice the area of the face, used as its share so that large faces hold their
                    // plane more firmly. The lower limit below spares a face without area a
                    // division by zero.
                    float size = length(n);
                    n = n / std::max(size, 1e-12f);
                    if (&pose == &poses[Standing]) area[a] += size;
                    pose.planes[a].add(n, pose.at[a], size);
                    if (!open) continue;
                    Vec3 edge = pose.at[b] - pose.at[a], wall = normalised(cross(edge, n));         // an open edge keeps its line
                    // The wall stands on the edge at right angles to the face. Its share is a
                    // squared length, so it compares with the areas used above.
                    for (int q : {a, b}) pose.planes[q].add(wall, pose.at[a], dot(edge, edge) * 12);
                }
            }
    }

    void run(int wanted) {
        for (size_t i = 0; i < m.corners.size(); i++) offer(static_cast<int>(i));
        // A slide may remove several faces at once, so the count can end below `wanted`; it stays
        // above when no slide is left that fits.
        while (left > wanted && !queue.empty()) {
            Slide s = queue.top();
            queue.pop();
            // Versions of living corners only rise, so the sum matches just when neither end has
            // changed. A slide that does not fit is dropped and returns if it is offered anew.
            if (s.version == version[s.from] + version[s.to] && fits(s.from, s.to)) slide(s.from, s.to);
        }
    }

    Model result() const {
        Model out;
        std::vector<int> place(m.corners.size(), -1);
        for (size_t i = 0; i < faces.size(); i++)
            if (alive[i]) {
                for (int k : faces[i])
                    if (place[k] < 0) {
                        // Corners are numbered in the order in which faces first use them; -1
                        // marks those not taken.
                        place[k] = static_cast<int>(out.corners.size());
                        out.corners.push_back(m.corners[k]);
                    }
                out.face(place[faces[i][0]], place[faces[i][1]], place[faces[i][2]]);
            }
        for (const auto& shape : m.shapes) {
            // shape() sizes its list by the corners present, so all of them must be in place
            // before this.
            auto& moved = out.shape(shape.name);
            for (size_t i = 0; i < place.size(); i++)
                if (place[i] >= 0) moved[place[i]] = shape.corners[i];
        }
        return out;
    }

private:
    struct Slide {
        double cost;
        int    from, to, version;
        // Turned round, because priority_queue puts the greatest on top and the cheapest is
        // wanted.
        bool   operator<(const Slide& o) const { return cost > o.cost; }
    };

    enum { Standing, Sitting };
    struct Pose {
        std::vector<Vec3>   at;
        std::vector<Planes> planes;
    };

    const Model&                    m;
    std::vector<std::array<int, 3>> faces;
    std::vector<char>               alive;
    std::array<Pose, 2>             poses;
    std::vector<float>              area;                  // of the faces that a corner stands for
    std::vector<std::vector<int>>   around;                // faces at a corner
    std::vector<int>                version;               // changes when its neighbourhood does
    std::priority_queue<Slide>      queue;
    int                             left;

    // Twice the area as a vector, in the standing pose, as if `from` were already replaced by
    // `to`. The default -1 matches no corner and leaves the face as it is.
    Vec3 across(int face, int from = -1, int to = -1) const {
        Vec3 p[3];
        for (int k = 0; k < 3; k++) p[k] = m.corners[faces[face][k] == from ? to : faces[face][k]].at;
        return cross(p[1] - p[0], p[2] - p[0]);
    }

    static bool has(const std::array<int, 3>& face, int corner) { return face[0] == corner || face[1] == corner || face[2] == corner; }

    int shared(int a, int b) const {
        return static_cast<int>(std::count_if(around[a].begin(), around[a].end(), [&](int f) { return alive[f] && has(faces[f], b); }));
    }

    double cost(int from, int to) const {
        const Corner &a = m.corners[from], &b = m.corners[to];
        // The worse pose decides, so a knee that is flat while standing keeps the corners it needs
        // for sitting. Starting from 0 also stops rounding errors from counting as a gain.
        double off = 0;
        for (const Pose& pose : poses) {
            Planes both = pose.planes[from];
            both.add(pose.planes[to]);
            off = std::max(off, both.from(pose.at[to]));
        }
        Colour c = a.colour, d = b.colour;
        float  paint = std::abs(c.r - d.r) + std::abs(c.g - d.g) + std::abs(c.b - d.b), bones = 0;
        for (int k = 0; k < Joints; k++) bones += std::abs(a.weights[k] - b.weights[k]);
        // A wrong colour over some cloth shows as much as the cloth standing off by 3 cm, a wrong bone by 1 cm.
        float change = 9e-4f * paint * paint + 1e-4f * bones * bones + 1e-7f;
        return off + area[from] * change;
    }

    void offer(int from) {
        for (int face : around[from])
            if (alive[face])
                for (int to : faces[face])
                    if (to != from)
                        queue.push({cost(from, to), from, to, version[from] + version[to]});
    }

    /// No triangle may turn over or become a needle.
    bool fits(int from, int to) const {
        for (int face : around[from]) {
            // Faces that hold both corners vanish with the slide and need no check.
            if (!alive[face] || has(faces[face], to)) continue;
            Vec3 before = across(face), after = across(face, from, to);
            // Refuses a turn of more than about 75 degrees, whose cosine is .25.
            if (dot(before, after) < .25f * length(before) * length(after)) return false;
        }
        return true;
    }

    void slide(int from, int to) {
        // The corner that stays inherits planes and area, so the error is measured against the
        // original faces however many slides follow.
        for (Pose& pose : poses) pose.planes[to].add(pose.planes[from]);
        area[to] += area[from];
        for (int face : around[from]) {
            if (!alive[face]) continue;
            if (has(faces[face], to)) {
                alive[face] = false;
                left--;
                continue;
            }
            std::replace(faces[face].begin(), faces[face].end(), from, to);
            // Dead faces stay in these lists, so whoever reads them has to check `alive`.
            around[to].push_back(face);
        }
        around[from].clear();
        // Far below what counting up reaches, so no waiting slide with this corner can match
        // again.
        version[from] = -1'000'000;
        version[to]++;
        offer(to);
        std::vector<int> near;
        // The new version has made slides in both directions stale. offer() renewed those away
        // from `to`; this renews those towards it, once for each neighbour.
        for (int face : around[to])
            if (alive[face]) near.insert(near.end(), faces[face].begin(), faces[face].end());
        std::sort(near.begin(), near.end());
        near.erase(std::unique(near.begin(), near.end()), near.end());
        for (int k : near)
            if (k != to)
                queue.push({cost(k, to), k, to, version[k] + version[to]});
    }
};

}

// A model that already has few enough triangles keeps all its faces and loses just the corners
// that none of them uses.
Model simplified(const Model& model, const Figure& figure, int triangles) {
    Thinning thinning(model, figure);
    thinning.run(triangles);
    return thinning.result();
}

}
