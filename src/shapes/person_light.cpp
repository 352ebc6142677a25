/*
 * Darkens corners that lie in folds or under other parts. Short rays leave each corner, and the
 * share that gets away sets its light and outline. All models go into one grid, so that clothes
 * shade the body and the body shades them. Places and normals must be final beforehand. Light is
 * multiplied and not set, so a second call would darken again.
 */
#include "shapes/person_finish.hpp"

namespace tailor {

namespace {

/// Triangles by the boxes of space they touch, for short rays.
class Grid {
public:
    explicit Grid(const std::vector<const Model*>& models) {
        for (const Model* m : models)
            for (const Corner& c : m->corners) bounds.add(c.at);
        // The extra cell takes the rest of the division: .10 at .03 a cell makes 3 + 1 = 4.
        for (int axis = 0; axis < 3; axis++) count[axis] = static_cast<int>(bounds.size()[axis] / Cell) + 1;

        std::vector<std::array<int, 6>> boxes;
        for (const Model* m : models)
            for (const auto& face : m->faces) {
                Vec3   a = m->corners[face[0]].at, b = m->corners[face[1]].at, c = m->corners[face[2]].at;
                Bounds box;
                box.add(a), box.add(b), box.add(c);
                triangles.push_back({a, b - a, c - a});
                boxes.push_back({cell(box.low, 0), cell(box.low, 1), cell(box.low, 2), cell(box.high, 0), cell(box.high, 1), cell(box.high, 2)});
            }
        // All lists in one: count, place, fill.
        first.assign(static_cast<size_t>(count[0]) * count[1] * count[2] + 1, 0);
        // Both passes go through this same loop, so the second fills exactly the places that the
        // first counted.
        auto eachCell = [&](auto call) {
            for (size_t i = 0; i < boxes.size(); i++)
                for (int z = boxes[i][2]; z <= boxes[i][5]; z++)
                    for (int y = boxes[i][1]; y <= boxes[i][4]; y++)
                        for (int x = boxes[i][0]; x <= boxes[i][3]; x++) call(index(x, y, z), static_cast<int>(i));
        };
        eachCell([&](int at, int) { first[at + 1]++; });
        // Counts of 2, 0 and 3 become 0, 2, 2, 5: the triangles of a cell run from its own entry
        // up to the next one.
        for (size_t i = 1; i < first.size(); i++) first[i] += first[i - 1];
        list.resize(first.back());
        // Filling moves these positions forward, so it works on a copy and leaves `first` intact.
        auto next = first;
        eachCell([&](int at, int triangle) { list[next[at]++] = triangle; });
    }

    // Walks from cell to cell along the ray until something is hit, the reach is used up or the
    // grid ends. `way` must have length 1, since distances are counted in it.
    bool blocked(Vec3 from, Vec3 way, float reach) const {
        int   at[3]{}, step[3]{};
        float edge[3], apart[3];                           // ray lengths to the next wall and between walls
        for (int k = 0; k < 3; k++) {
            at[k] = cell(from, k);
            step[k] = way[k] < 0 ? -1 : 1;
            // A ray that hardly moves along an axis gets a huge distance to the next wall, so that
            // axis is not chosen for a step within reach.
            float inverse = std::abs(way[k]) > 1e-6f ? 1 / std::abs(way[k]) : 1e9f, inside = (from[k] - bounds.low[k]) - at[k] * Cell;
            apart[k] = Cell * inverse;
            edge[k] = (way[k] < 0 ? inside : Cell - inside) * inverse;
        }
        for (float gone = 0; gone < reach;) {
            int cellNow = index(at[0], at[1], at[2]);
            // The whole reach is tested, not just the part in this cell; where the hit lies does
            // not matter for a yes or no.
            for (int i = first[cellNow]; i < first[cellNow + 1]; i++)
                if (hits(triangles[list[i]], from, way, reach)) return true;
            int k = edge[0] < edge[1] ? (edge[0] < edge[2] ? 0 : 2) : (edge[1] < edge[2] ? 1 : 2);
            gone = edge[k];
            edge[k] += apart[k];
            at[k] += step[k];
            if (at[k] < 0 || at[k] >= count[k]) return false;
        }
        return false;
    }

private:
    static constexpr float Cell = .03f;
    struct Triangle { Vec3 a, ab, ac; };

    Bounds                bounds;
    int                   count[3];
    std::vector<Triangle> triangles;
    std::vector<int>      first, list;

    int cell(Vec3 p, int axis) const { return std::clamp(static_cast<int>((p[axis] - bounds.low[axis]) / Cell), 0, count[axis] - 1); }
    int index(int x, int y, int z) const { return (z * count[1] + y) * count[0] + x; }

    static bool hits(const Triangle& t, Vec3 from, Vec3 way, float reach) {
        // u and v are the shares of the two edges at the point that is hit. Both sides of a
        // triangle stop a ray; hits within .001 are ignored, so that the surface at the start does
        // not block itself.
        Vec3  p = cross(way, t.ac);
        float d = dot(t.ab, p);
        if (std::abs(d) < 1e-10f) return false;
        float inverse = 1 / d;
        Vec3  s = from - t.a;
        float u = dot(s, p) * inverse;
        if (u < 0 || u > 1) return false;
        Vec3  q = cross(s, t.ab);
        float v = dot(way, q) * inverse, far = dot(t.ac, q) * inverse;
        return v >= 0 && u + v <= 1 && far > .001f && far < reach;
    }
};

}

void light(const std::vector<Model*>& models) {
    constexpr int   Rays = 14;
    constexpr float Reach = .22f;
    static const std::array<Vec3, Rays> ways = [] {
        std::array<Vec3, Rays> all;
        for (int i = 0; i < Rays; i++) {
            // Equal steps in y cut a sphere into belts of equal area, so the rays are spread
            // evenly. With 14 rays, y runs from .93 to -.93.
            float y = 1 - 2 * (i + .5f) / Rays, a = i * 2.399963f, r = std::sqrt(1 - y * y);
            all[i] = {r * std::cos(a), y, r * std::sin(a)};
        }
        return all;
    }();

    Grid grid({models.begin(), models.end()});
    for (Model* m : models)
        for (Corner& c : m->corners) {
            // Starting a little off the surface keeps the corner's own faces out of the way.
            Vec3  from = c.at + c.normal * .006f;
            float open = 0, all = 0;
            for (Vec3 way : ways) {
                float share = dot(way, c.normal);
                // Leaves out rays that point into the surface or merely graze it.
                if (share < .1f) continue;
                share *= 1 + .5f * way.y;                  // most light comes from above
                all += share;
                if (!grid.blocked(from, way, Reach)) open += share;
            }
            // Without any ray that counts, the corner is taken as open, which also avoids dividing
            // by 0.
            float free = all > 0 ? open / all : 1;
            // A quarter of the light remains in the deepest fold; half the rays free gives .625.
            c.light *= .25f + .75f * free;
            // The outline is gone at a quarter free and whole from .60 on, so creases are not
            // drawn black.
            c.outline *= smooth(.25f, .60f, free);
        }
}

}
