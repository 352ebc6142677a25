/*
 * Builds triangle meshes for plain shapes: positions, normals and triangle corners gathered in a
 * Solid, with picture coordinates for the flat cards. The makers add corners first, keep the
 * indices that come back and join those into triangles or quads. Where shading is to run smoothly,
 * neighbouring triangles share a corner; where an edge is to look hard, the same place is added
 * again with another normal. Ball, dome and pill only work out an outline and leave the rest to
 * turned; sheet and bent do likewise with strip.
 */
#include "shapes/solids.hpp"

// The direction may have any length, such as the sum of two normals, because it is normalised
// here.
uint32_t Solid::add(Vec3 where, Vec3 way) {
    at.push_back(where);
    normal.push_back(normalised(way));
    return static_cast<uint32_t>(at.size() - 1);
}

// Picture parts line up with positions only if all corners of a solid come through this overload.
uint32_t Solid::add(Vec3 where, Vec3 way, Vec2 part) {
    picture.push_back(part);
    return add(where, way);
}

// Cut along a to c, so the four must be given in order round the edge.
void Solid::quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
    triangle(a, b, c);
    triangle(a, c, d);
}

void Solid::bothSides() {
    // Both counts are taken before anything grows, as the loops below append to the arrays they
    // read.
    auto first = static_cast<uint32_t>(at.size());
    size_t last = corners.size();
    at.insert(at.end(), at.begin(), at.begin() + first);
    picture.insert(picture.end(), picture.begin(), picture.end());
    for (uint32_t i = 0; i < first; i++) normal.push_back(-normal[i]);
    // Swapping two corners turns the triangle round: with four corners before, 0 1 2 gains the
    // twin 4 6 5.
    for (size_t i = 0; i < last; i += 3) triangle(corners[i] + first, corners[i + 2] + first, corners[i + 1] + first);
}

namespace solids {

// Eight corners of three points each: a point carries the normal of its face, so the narrow strips between faces shade round.
Solid box(Vec3 size, BoxLook look) {
    Solid s;
    // More than half the shortest side would pull points past the middle. Dividing by the widest
    // end keeps the box within its size: top 2 gives half the width below and the full width
    // above, top .5 the full width below and half above.
    float round = std::min({look.round, size.x / 2, size.y / 2, size.z / 2}), widest = std::max(1.f, look.top);
    Vec3  half{size.x / 2, size.y / 2, size.z / 2};
    auto  point = [&](int axis, Vec3 way) {
        Vec3 at = half * way;
        // A point keeps its full reach along its own axis and draws back along the other two,
        // which opens the gap the strips fill. Without rounding the three points coincide and
        // differ only in their normals, so the edges stay hard.
        for (int other = 0; other < 3; other++)
            if (other != axis) at[other] -= round * way[other];
        at.y += half.y;
        float width = (1 + (look.top - 1) * at.y / size.y) / widest;
        Vec3  normal;
        normal[axis] = way[axis];
        // Tilts the normal of a leaning side: upwards if the box narrows towards the top,
        // downwards if it widens.
        if (axis != 1) normal.y = half[axis] / widest * (1 - look.top) / size.y;
        return s.add({at.x * width, at.y, at.z * width}, normal);
    };
    for (int corner = 0; corner < 8; corner++)
        for (int axis = 0; axis < 3; axis++) point(axis, {corner & 1 ? 1.f : -1.f, corner & 2 ? 1.f : -1.f, corner & 4 ? 1.f : -1.f});

    // Must match the order of the loops above, corner outside and axis inside: axis 1 of corner 5
    // is 16.
    auto index = [](int axis, int corner) { return static_cast<uint32_t>(corner * 3 + axis); };
    // Compares the way a triangle runs with the normals of its corners, so the loops below may
    // list corners without regard to direction.
    auto outward = [&](uint32_t a, uint32_t b, uint32_t c) { return dot(cross(s.at[b] - s.at[a], s.at[c] - s.at[a]), s.normal[a] + s.normal[b] + s.normal[c]) > 0; };
    auto quad = [&](uint32_t a, uint32_t b, uint32_t c, uint32_t d) { outward(a, b, c) ? s.quad(a, b, c, d) : s.quad(d, c, b, a); };
    for (int axis = 0; axis < 3; axis++) {
        // Bits of the corner number: 1 is +x, 2 is +y, 4 is +z. For axis 1 own is 2, b is 4 and c
        // is 1, so side 0 is the underside and side 2 the top.
        int own = 1 << axis, b = 1 << (axis + 1) % 3, c = 1 << (axis + 2) % 3;
        for (int side : {0, own})
            if (axis != 1 || (side ? !look.open : look.under)) quad(index(axis, side), index(axis, side | b), index(axis, side | b | c), index(axis, side | c));
        if (round <= 0) continue;
        // The four edges that run along this axis, each joining the points of the two other axes.
        for (int edge : {0, b, c, b | c}) {
            int one = (axis + 1) % 3, two = (axis + 2) % 3;
            quad(index(one, edge), index(one, edge | own), index(two, edge | own), index(two, edge));
        }
    }
    // A rounded corner still lacks the small triangle between its three points.
    for (int corner = 0; corner < 8 && round > 0; corner++) {
        uint32_t a = index(0, corner), b = index(1, corner), c = index(2, corner);
        outward(a, b, c) ? s.triangle(a, b, c) : s.triangle(a, c, b);
    }
    return s;
}

// The outline needs at least two points and must run upwards on the outside, since outward is
// taken to its right. Nothing is closed by itself: an end away from the axis stays open. The
// outline 0,0 1,0 1,1 0,1 with eight sides makes a closed can of six rings, as each right angle
// doubles its ring, and 32 triangles.
Solid turned(std::span<const Vec2> outline, Vec3 size, int sides, bool allSmooth) {
    constexpr float smooth = .64f;                       // cosine of 50°
    Solid s;
    float width = (size.x + size.z) / 4;
    std::vector<Vec2> outward(outline.size() - 1);       // of each stretch; nothing where two points are one
    for (size_t i = 0; i < outward.size(); i++) {
        Vec2  way{(outline[i + 1].x - outline[i].x) * width, (outline[i + 1].y - outline[i].y) * size.y};
        float l = length(way);
        if (l > 1e-6f) outward[i] = Vec2{way.y, -way.x} / l;
    }
    auto isSmooth = [&](size_t i, size_t j) {
        // For the first stretch i - 1 wraps to a huge number, which this test catches as well.
        if (i >= outward.size() || j >= outward.size()) return false;
        float near = outward[i].x * outward[j].x + outward[i].y * outward[j].y;
        return near > (allSmooth ? -1 : smooth) && length(outward[i]) > 0 && length(outward[j]) > 0;
    };
    auto ring = [&](size_t i, Vec2 way) {
        // At a tip on the axis the corners of a ring lie in one place, so they all get the axis
        // itself as normal: down at the first point, up at others.
        if (allSmooth && outline[i].x < 1e-6f) way = {0, i ? 1.f : -1.f};
        auto first = static_cast<uint32_t>(s.at.size());
        for (int side = 0; side < sides; side++) {
            // Starts half a step beside +x, so that four sides face along x and z; the first
            // corner is then at 45°.
            float turn = (1 - 2 * side) * Pi / sides, c = std::cos(turn), z = std::sin(turn);
            s.add({outline[i].x * size.x / 2 * c, outline[i].y * size.y, outline[i].x * size.z / 2 * z},
                  {c * way.x * width / size.x, way.y / 2, z * way.x * width / size.z});
        }
        return first;
    };
    uint32_t above = 0;
    for (size_t i = 0; i < outward.size(); i++) {
        if (length(outward[i]) == 0) continue;
        // A smooth joint takes over the ring that the stretch below ended with, whose normals
        // already hold the sum of both; a hard one starts a ring of its own in the same place.
        uint32_t low = isSmooth(i - 1, i) ? above : ring(i, outward[i]);
        uint32_t high = above = ring(i + 1, isSmooth(i, i + 1) ? outward[i] + outward[i + 1] : outward[i]);
        for (int side = 0; side < sides; side++) {
            uint32_t next = (side + 1) % sides;
            // On the axis one of the two triangles would have no area, so it is left out.
            if (outline[i].x > 1e-6f) s.triangle(low + side, low + next, high + next);
            if (outline[i + 1].x > 1e-6f) s.triangle(low + side, high + next, high + side);
        }
    }
    return s;
}

Solid ball(Vec3 size, int sides) {
    int rings = std::max(sides > 4 ? 3 : 2, sides / 2);
    std::vector<Vec2> outline;
    // Even steps of angle, not height: four rings lie at 0, .15, .5, .85 and 1 of the height.
    for (int i = 0; i <= rings; i++) outline.push_back({std::sin(Pi * i / rings), (1 - std::cos(Pi * i / rings)) / 2});
    // The sine of a rounded Pi need not be exactly zero; the tip has to be on the axis.
    outline.back().x = 0;
    return turned(outline, size, sides, true);
}

Solid dome(Vec3 size, int sides) {
    int rings = std::max(2, sides / 3);
    std::vector<Vec2> outline;
    // Begins at full width on the ground, so there is no floor.
    for (int i = 0; i <= rings; i++) outline.push_back({std::cos(Pi / 2 * i / rings), std::sin(Pi / 2 * i / rings)});
    outline.back().x = 0;
    return turned(outline, size, sides, true);
}

Solid pill(Vec3 size, int sides) {
    int   rings = sides <= 8 ? 2 : 3;
    // Share of the height that each round end takes, at most half. For 1 by 4 by 1 it is .125,
    // leaving a straight wall from .125 to .875.
    float end = std::min({size.x / 2, size.z / 2, size.y / 2}) / size.y;
    std::vector<Vec2> outline;
    for (int i = 0; i <= rings; i++) outline.push_back({std::sin(Pi / 2 * i / rings), end * (1 - std::cos(Pi / 2 * i / rings))});
    // Mirrors the lower end. If the ends meet in the middle, their widest ring is there already
    // and is not added twice.
    for (int i = end > .499f ? rings - 1 : rings; i >= 0; i--) outline.push_back({outline[i].x, 1 - outline[i].y});
    return turned(outline, size, sides, true);
}

Solid hoop(Vec3 size, int sides, int section, float arc, float middle) {
    Solid s;
    // The radius runs to the middle of the section, and thick is half its thickness, so the
    // outside meets the size.
    float thick = size.y / 2, radius = size.x / 2 - thick, deep = size.z / size.x;
    // A section of six has its highest corners at 60°, sine .866; dividing by the cosine of 30°
    // lifts them to the full height.
    float tallest = section % 4 ? std::cos(Pi / section) : 1;      // of a section with a corner outside
    bool  whole = arc >= 360;
    // A whole hoop joins its last stretch to ring 0 through the remainder in at; a part needs one
    // more ring to end on, and its ends stay open.
    int   rings = whole ? sides : sides + 1;
    for (int i = 0; i < rings; i++) {
        // The minus turns positive angles towards -z: a middle of 90 lies there.
        float turn = -radians(arc * (static_cast<float>(i) / sides - .5f) + middle), c = std::cos(turn), z = std::sin(turn);
        for (int j = 0; j < section; j++) {
            float round = 2 * Pi * j / section, out = std::cos(round), up = std::sin(round) / tallest, r = radius + thick * out;
            s.add({r * c, thick + thick * up, r * z * deep}, {out * c, up, out * z});
        }
    }
    auto at = [&](int ring, int j) { return static_cast<uint32_t>(ring % rings * section + j % section); };
    for (int i = 0; i < sides; i++)
        for (int j = 0; j < section; j++) s.quad(at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1));
    return s;
}

// Positive if the outline runs counter-clockwise, negative if clockwise.
static float area(std::span<const Vec2> p) {
    float sum = 0;
    for (size_t i = 0; i < p.size(); i++) {
        Vec2 a = p[i], b = p[(i + 1) % p.size()];
        sum += a.x * b.y - b.x * a.y;
    }
    return sum / 2;
}

// Cuts ears off an outline that runs counter-clockwise until a triangle is left.
static std::vector<uint32_t> filled(const std::vector<Vec2>& p) {
    // Holds the indices still to be cut; n points give n - 2 triangles.
    std::vector<uint32_t> left(p.size()), corners;
    for (uint32_t i = 0; i < left.size(); i++) left[i] = i;
    auto side = [](Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); };
    while (left.size() > 2) {
        size_t n = left.size(), ear = 0;
        for (size_t i = 0; i < n; i++) {
            Vec2 a = p[left[(i + n - 1) % n]], b = p[left[i]], c = p[left[(i + 1) % n]];
            auto inside = [&](uint32_t k) {
                Vec2 q = p[k];
                // Compared by place, not index, so that another point on the same spot does not
                // block the ear.
                return q != a && q != b && q != c && side(a, b, q) >= 0 && side(b, c, q) >= 0 && side(c, a, q) >= 0;
            };
            // An ear bends to the left and has no other point in it. If none is found, ear stays 0
            // and that corner is cut, so each pass removes one and the loop ends.
            if (side(a, b, c) > 1e-9f && std::none_of(left.begin(), left.end(), inside)) {
                ear = i;
                break;
            }
        }
        corners.insert(corners.end(), {left[(ear + n - 1) % n], left[ear], left[(ear + 1) % n]});
        left.erase(left.begin() + static_cast<long>(ear));
    }
    return corners;
}

// A side without length gives zero instead of a division by zero.
static Vec2 unit(Vec2 a) { return a / std::max(length(a), 1e-9f); }

Solid slab(std::span<const Vec2> outline, Vec3 size, float round, float top) {
    Solid s;
    Vec2 low = outline[0], high = low;
    for (Vec2 q : outline) {
        low = {std::min(low.x, q.x), std::min(low.y, q.y)};
        high = {std::max(high.x, q.x), std::max(high.y, q.y)};
    }
    std::vector<Vec2> p;
    // Stretches the outline to the size whatever its own units, so it must have some extent in
    // both x and y.
    for (Vec2 q : outline) p.push_back({((q.x - low.x) / (high.x - low.x) - .5f) * size.x, (q.y - low.y) / (high.y - low.y) * size.y});
    // Both outward and the ear cutting need a counter-clockwise run.
    if (area(p) < 0) std::reverse(p.begin(), p.end());
    size_t n = p.size();
    round = std::min(round, size.z / 2);

    std::vector<Vec2> outward(n), inner = p;             // of the side after each corner
    for (size_t i = 0; i < n; i++) {
        Vec2 way = unit(p[(i + 1) % n] - p[i]);
        outward[i] = {way.y, -way.x};
    }
    auto near = [&](size_t i, size_t j) { return outward[i].x * outward[j].x + outward[i].y * outward[j].y; };
    for (size_t i = 0; i < n && round > 0; i++) {
        size_t before = (i + n - 1) % n;
        // Moves the corner in so that both sides draw back by round: at a right angle by round
        // along each. The floor of .5 keeps sharp corners from shooting far inwards.
        inner[i] = p[i] - (outward[before] + outward[i]) * (round / std::max(.5f, 1 + near(before, i)));
    }
    auto place = [&](Vec2 q, float z) {
        // Only the front shrinks or grows, about the middle of the height: with top .5 and height
        // 2 it reaches from .5 to 1.5.
        float k = z > 0 ? top : 1;
        return Vec3{q.x * k, (q.y - size.y / 2) * k + size.y / 2, z};
    };
    auto faces = filled(p);
    for (float front : {1.f, -1.f}) {
        auto first = static_cast<uint32_t>(s.at.size());
        for (Vec2 q : inner) s.add(place(q, front * size.z / 2), {0, 0, front});
        // The back takes the second and third corner in exchange, so that it faces the other way.
        size_t next = front > 0 ? 1 : 2;
        for (size_t i = 0; i < faces.size(); i += 3) s.triangle(first + faces[i], first + faces[i + next], first + faces[i + 3 - next]);
    }
    float edge = size.z / 2 - round;
    for (size_t i = 0; i < n; i++) {
        size_t next = (i + 1) % n, before = (i + n - 1) % n;
        auto   normal = [&](size_t other) {
            Vec2 way = near(i, other) > .5f ? outward[i] + outward[other] : outward[i];   // 60°
            return Vec3{way.x, way.y, 0};
        };
        Vec3     here = normal(before), there = normal(next);
        uint32_t a = s.add(place(p[i], edge), here), b = s.add(place(p[i], -edge), here);
        uint32_t c = s.add(place(p[next], -edge), there), d = s.add(place(p[next], edge), there);
        s.quad(a, b, c, d);
        if (round <= 0) continue;
        // Relies on the faces having been added first: front corners are 0 to n - 1, back corners
        // n to 2n - 1.
        auto face = [&](size_t corner, bool front) { return static_cast<uint32_t>(front ? corner : n + corner); };
        s.quad(a, d, face(next, true), face(i, true));
        s.quad(c, b, face(i, false), face(next, false));
    }
    return s;
}

Solid disc(float width, float height, int sides) {
    Solid s;
    for (int i = 0; i < sides; i++) {
        // Half a step off, as in turned, so four sides give an upright square.
        float turn = (2 * i + 1) * Pi / sides, x = std::cos(turn) / 2, y = std::sin(turn) / 2;
        s.add({width * x, height * (y + .5f), 0}, Forward, {x + .5f, .5f - y});
        // A fan round corner 0, which begins once three corners exist.
        if (i > 1) s.triangle(0, i - 1, i);
    }
    return s;
}

// The edge function gives place and normal along the lower edge for u from 0 to 1; steps must be
// at least 1.
static Solid strip(float height, int steps, std::function<std::pair<Vec3, Vec3>(float)> edge) {
    Solid s;
    for (int i = 0; i <= steps; i++) {
        float u = static_cast<float>(i) / steps;
        auto [at, normal] = edge(u);
        s.add(at, normal, {u, 1});
        uint32_t high = s.add(at + Up * height, normal, {u, 0});
        // Corners come in pairs, lower then upper, so high - 3 and high - 2 are the previous pair.
        if (i) s.quad(high - 3, high - 1, high, high - 2);
    }
    return s;
}

Solid sheet(float width, float height, int steps, int folds, float depth) {
    return strip(height, steps, [&](float u) {
        // Steps must be well above two for each fold: three folds in six steps meet only the zeros
        // of the sine and come out flat, while twelve catch the crests.
        float turn = 2 * Pi * folds * u;
        return std::pair{Vec3{(u - .5f) * width, 0, depth / 2 * std::sin(turn)}, Vec3{-depth * Pi * folds / width * std::cos(turn), 0, 1}};
    });
}

Solid bent(float width, float height, int steps, float round) {
    return strip(height, steps, [&](float u) {
        // The width is measured along the curve: 1.57 round a can 2 wide spans 45° to either side,
        // and the edges lie .29 behind the front.
        float turn = (u - .5f) * width / (round / 2);
        return std::pair{Vec3{std::sin(turn), 0, std::cos(turn) - 1} * (round / 2), Vec3{std::sin(turn), 0, std::cos(turn)}};
    });
}

// More joints on a curve that passes through all.
static std::vector<Joint> curvedThrough(const std::vector<Joint>& joints, bool closed) {
    std::vector<Joint> out;
    size_t last = joints.size() - 1;
    // Short lines get three steps a stretch, longer ones two: five joints become nine.
    int    steps = joints.size() < 4 ? 3 : 2;
    for (size_t i = 0; i < last; i++) {
        Vec3 b = joints[i].at, c = joints[i + 1].at;
        // An open end gets an imagined neighbour by going straight on; a closed line looks across
        // the seam, skipping the joint that is there twice.
        Vec3 a = i ? joints[i - 1].at : closed ? joints[last - 1].at : b * 2 - c;
        Vec3 d = i + 1 < last ? joints[i + 2].at : closed ? joints[1].at : c * 2 - b;
        for (int step = 0; step < steps; step++) {
            float t = static_cast<float>(step) / steps;
            // A Catmull-Rom curve: b at t = 0, c at t = 1.
            Vec3  at = (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * .5f;
            out.push_back({at, lerp(joints[i].width, joints[i + 1].width, t)});
        }
    }
    out.push_back(joints[last]);
    return out;
}

// Needs at least two joints. It counts as closed when there are more than three and the last lies
// on the first, tested before curving adds joints.
Solid tube(std::vector<Joint> joints, int sides, bool curved) {
    Solid s;
    bool closed = joints.size() > 3 && distance(joints.front().at, joints.back().at) < 1e-4f;
    if (curved) joints = curvedThrough(joints, closed);
    size_t last = joints.size() - 1;
    auto   stretch = [&](size_t i) { return normalised(joints[i + 1].at - joints[i].at); };
    Vec3   side;
    std::vector<Vec3> along(last + 1);
    for (size_t i = 0; i <= last; i++) {
        Vec3 before = i ? stretch(i - 1) : closed ? stretch(last - 1) : stretch(0), after = i < last ? stretch(i) : closed ? stretch(0) : before;
        along[i] = normalised(before + after);
        // Nearly upright lines take Forward, since the cross product with Up would all but vanish.
        if (!i) side = cross(along[0], std::abs(along[0].y) < .98f ? Up : Forward);
        // Carried on from ring to ring and only set square to the new direction, which keeps the
        // tube from twisting.
        side = normalised(onPlane(side, along[i]));
        Vec3  other = cross(along[i], side);
        // A right-angled bend makes its ring 1.41 times as wide; the floor stops this at twice.
        float wider = 1 / std::max(.5f, dot(along[i], before));   // keeps the width round a bend
        for (int j = 0; j < sides; j++) {
            float turn = 2 * Pi * j / sides;
            Vec3  out = side * std::cos(turn) + other * std::sin(turn);
            s.add(joints[i].at + out * (joints[i].width / 2 * wider), out);
        }
    }
    auto at = [&](size_t ring, int j) { return static_cast<uint32_t>(ring * sides + j % sides); };
    for (size_t i = 0; i < last; i++)
        for (int j = 0; j < sides; j++) {
            // Where the width runs to nothing, the triangle without area is left out.
            if (joints[i].width > 1e-5f) s.triangle(at(i, j), at(i, j + 1), at(i + 1, j + 1));
            if (joints[i + 1].width > 1e-5f) s.triangle(at(i, j), at(i + 1, j + 1), at(i + 1, j));
        }
    for (size_t end : {size_t{0}, last}) {
        if (closed || joints[end].width < 1e-5f) continue;
        auto first = static_cast<uint32_t>(s.at.size());
        // The ends repeat their ring with normals along the line, so the rim stays hard.
        for (int j = 0; j < sides; j++) s.add(s.at[at(end, j)], end ? along[end] : -along[end]);
        for (int j = 2; j < sides; j++) s.triangle(first, first + (end ? j - 1 : j), first + (end ? j : j - 1));
    }
    return s;
}

Solid face(std::span<const Vec3> corners) {
    Solid s;
    Vec3 normal;
    // The sum over the fan also gives a fair normal where the corners are not quite in one plane.
    for (size_t i = 2; i < corners.size(); i++) normal += cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
    for (Vec3 at : corners) s.add(at, normal);
    for (uint32_t i = 2; i < corners.size(); i++) s.triangle(0, i - 1, i);
    return s;
}

Solid leaves(Vec3 size, int cards) {
    constexpr float golden = 2.39996f;                   // spreads any number evenly
    Solid s;
    float reach = std::sqrt(size.x * std::min(size.x, size.y)) * .34f;         // flat crowns hide their heart, too
    for (int i = 0; i < cards; i++) {
        // Heights in even steps with the golden angle between cards spread them over a ball. The
        // leanings below come from i alone, so equal calls give equal crowns.
        float y = 1 - 2 * (i + .5f) / cards, r = std::sqrt(1 - y * y);
        Vec3  out{std::cos(i * golden) * r, y, std::sin(i * golden) * r};
        Vec3  middle = out * size * .36f + Up * (size.y / 2);
        Vec3  aside = normalised(cross(out, Vec3{std::sin(i * 7.1f), std::sin(i * 3.3f), std::cos(i * 5.7f)}));
        Vec3  facing = normalised(out + aside * (cards < 8 ? .35f : .6f));    // leans, so that one also sees it at the crown's edge
        // The slight tilt of the upright keeps the cross product from vanishing for a card that
        // faces straight up. As v takes its length from u, cards are square.
        Vec3  u = normalised(cross(facing, {0, 1, .01f})) * reach, v = cross(u, facing);
        Vec3  normal = out + Up * .5f;                   // soft light over the whole crown
        uint32_t a = s.add(middle - u - v, normal, {0, 1}), b = s.add(middle + u - v, normal, {1, 1});
        s.quad(a, b, s.add(middle + u + v, normal, {1, 0}), s.add(middle - u + v, normal, {0, 0}));
    }
    return s;
}

}
