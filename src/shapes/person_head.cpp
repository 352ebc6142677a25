/*
 * Builds the head from rings stacked from chin to crown, and the ears and hood that are appended
 * to it. Shape, blush and scalp colour are worked out for each corner in shares of a head, with y
 * counted from the chin, and scaled when the corner is added. makeHead replaces part of what
 * Model::bend computes, so bending the finished head again would lose its soft normals; ears and
 * hood are therefore bent as models of their own before they are appended.
 */
#include "shapes/person_head.hpp"

namespace tailor {

static constexpr int Columns = 28;

// From the chin up, in heads: half width, front, back.
static const struct { float up, wide, front, back; } profile[] = {
    {.000f, .075f, .262f, .10f}, {.030f, .135f, .312f, .055f}, {.085f, .212f, .332f, -.03f}, {.155f, .276f, .334f, -.16f},
    {.225f, .320f, .336f, -.28f}, {.30f, .352f, .338f, -.36f}, {.38f, .372f, .338f, -.41f}, {.46f, .384f, .343f, -.44f},
    {.55f, .388f, .352f, -.46f}, {.66f, .380f, .348f, -.455f}, {.78f, .340f, .305f, -.42f}, {.89f, .255f, .215f, -.33f}, {.965f, .140f, .105f, -.21f}};

// 1 in the middle, about .37 at a distance of `wide` or `high`, and fading on from there without
// an edge.
static float hill(float x, float y, float wide, float high) {
    return std::exp(-(x * x / (wide * wide) + y * y / (high * high)));
}

Model makeHead(const Figure& f, const FaceStyle& face, Colour skin, Colour scalp, bool forehead) {
    Model m;
    float h = f.head, jaw = face.jaw * (f.man ? 1.05f : 1);
    std::vector<Model::Ring> rings;
    for (auto [up, wide, front, back] : profile) {
        Model::Ring ring;
        for (int i = 0; i < Columns; i++) {
            // The front is at 90 degrees. Corners there are about 9 degrees apart, behind about
            // 17, instead of an even 12.9.
            float a = 2 * Pi * i / Columns, t = a + .30f * std::cos(a);        // closer together in front
            Vec3  p{lerp(1, jaw, 1 - up / .35f) * wide * squarish(std::cos(t), .90f), up,
                   (front + back) / 2 + (front - back) / 2 * squarish(std::sin(t), .90f)};
            // The limits of the first smooth are swapped, so it grows towards the back. The lift
            // ends at .30 of a head, above which rings stay level.
            p.y += .11f * smooth(.25f, -.25f, p.z) * (1 - smooth(0, .30f, up));   // the jaw rises towards the ear
            Colour colour = skin;
            if (p.z > 0) {
                // The absolute x makes one hill serve both sides, so sockets and cheeks are
                // mirrored.
                float nose = hill(p.x, p.y - .262f, .034f, .042f), socket = hill(std::abs(p.x) - .17f, p.y - .40f, .09f, .07f);
                p.z += .050f * nose - .012f * socket;
                colour = lerp(colour, colour * Colour{1, .74f, .72f}, .6f * hill(std::abs(p.x) - .225f, p.y - .235f, .075f, .05f));
                colour = lerp(colour, colour * Colour{1, .86f, .82f}, .5f * nose);
            }
            // Three regions take the scalp colour: the top, the back above .22, and the sides
            // above .52. A free forehead moves the front hairline from .74 up to .82.
            if (p.y > (forehead ? .82f : .74f) || (p.z < -.03f && p.y > .22f) || (p.z < .05f && p.y > .52f)) colour = scalp * .82f;
            ring.push_back(m.add({p.x * h, f.chin + p.y * h, p.z * h}, colour, bound(Head)));
        }
        rings.push_back(ring);
    }

    Vec3 middle{0, f.chin + .45f * h, 0};
    for (size_t k = 0; k + 1 < rings.size(); k++)
        for (int i = 0; i < Columns; i++) {
            int j = (i + 1) % Columns;
            m.quad(rings[k][i], rings[k][j], rings[k + 1][j], rings[k + 1][i], middle);
        }
    // cap copies the light of the ring's first corner to its tip. Halving it for the moment
    // darkens the middle of the chin's underside alone; the corner gets its 1 back afterwards.
    m.corners[rings[0][0]].light = .5f;
    m.cap(rings.front(), {0, f.chin + .012f * h, .17f * h}, middle);
    m.corners[rings[0][0]].light = 1;
    m.cap(rings.back(), {0, f.chin + h, -.05f * h}, middle);

    // Two thirds of an egg's normals keep the shadow on the cheek clean.
    m.bend();
    // This has to follow bend, which overwrites normals. Dividing by the squared radii gives the
    // direction that stands upright on the egg; the head's size may stay out, since normalising
    // drops it.
    for (Corner& c : m.corners) {
        Vec3 egg = normalised(Vec3{c.at.x / (.40f * .40f), (c.at.y - f.chin - .50f * h) / (.52f * .52f), (c.at.z + .02f * h) / (.40f * .40f)});
        c.normal = normalised(lerp(c.normal, egg, .65f));
    }
    return m;
}

Model underHair(Model& head, const Figure& f, bool forehead) {
    Model  hidden;
    size_t kept = 0;
    // All corners are copied, so face numbers hold in both models; Model::finished later leaves
    // out those without a face.
    hidden.corners = head.corners;
    for (auto face : head.faces) {
        bool behind = true, above = !forehead;
        for (int k : face) {
            Vec3 at = head.corners[k].at;
            // One corner outside the limit keeps the face on the head, so the cut runs inside the
            // hidden region.
            behind &= at.z < -.12f * f.head && at.y > f.chin + .30f * f.head;
            above &= at.y > f.chin + .77f * f.head;
        }
        if (behind || above) hidden.face(face[0], face[1], face[2]);
        else head.faces[kept++] = face;
    }
    head.faces.resize(kept);
    head.folds.resize(kept);
    return hidden;
}

void addEars(Model& head, const Figure& f, Colour skin) {
    float h = f.head;
    for (float side : {1.f, -1.f}) {
        Model m;
        // `out` and `ahead` are at right angles, as .80 * .45 - .45 * .80 = 0; change one and the
        // other must follow, or the ear is skewed.
        Vec3  middle{side * .372f * h, f.chin + .375f * h, -.035f * h}, out = normalised(Vec3{side * .80f, 0, -.45f}), ahead = normalised(Vec3{side * .45f, 0, .80f});
        std::vector<Model::Ring> rings;
        // Radius, distance from the head and redness. The first ring is sunk into the head, and
        // the tip at .030 lies behind the last ring at .046, which hollows the ear.
        for (auto [radius, away, red] : {Vec3{.050f, -.02f, 0}, Vec3{.060f, .040f, 0}, Vec3{.036f, .046f, .6f}}) {
            Model::Ring ring;
            for (int i = 0; i < 8; i++) {
                float a = 2 * Pi * i / 8;
                ring.push_back(m.add(middle + out * (away * h) + ahead * (std::cos(a) * radius * .72f * h) + Up * (std::sin(a) * radius * 1.25f * h),
                                     lerp(skin, skin * Colour{1, .8f, .78f}, red), bound(Head)));
            }
            rings.push_back(ring);
        }
        m.band(rings[0], rings[1]);
        m.band(rings[1], rings[2]);
        m.cap(rings[2], middle + out * (.030f * h), middle);
        // The tip is the corner that cap added last, so this line must directly follow it.
        m.corners.back().colour = skin * Colour{.95f, .72f, .70f};
        m.bend();
        head.append(m);
    }
}

void addHood(Model& head, const Figure& f, const Piece& p) {
    constexpr int Around = 24, Rows = 7;
    float h = f.head, thick = p("thick", 1), open = p("open", .92f);
    Vec3  middle{0, f.chin + .47f * h, -.05f * h};
    Model m;
    std::vector<Model::Ring> rings;
    for (int j = 0; j <= Rows; j++) {
        // The angle is counted from straight ahead: .92 leaves about 53 degrees open on each side,
        // and Pi closes the back to a point without a cap. The first ring is drawn in to .93,
        // which rolls the rim inwards.
        float a = lerp(open, Pi, static_cast<float>(j) / Rows), roll = (j == 0 ? .93f : 1) * thick;
        Model::Ring ring;
        for (int i = 0; i < Around; i++) {
            float t = 2 * Pi * i / Around, up = std::sin(t);
            Vec3  at{std::cos(t) * std::sin(a) * .495f * roll, up * std::sin(a) * (up > 0 ? .585f : .53f) * roll, std::cos(a) * (a < Pi / 2 ? .44f : .52f) * thick};
            ring.push_back(m.add(middle + at * h, j <= 1 ? p.other : p.colour, bound(Head)));
        }
        rings.push_back(ring);
    }
    for (int j = 0; j < Rows; j++) m.band(rings[j], rings[j + 1]);
    m.bend();
    for (Corner& c : m.corners) c.normal = normalised(c.at - middle);
    head.append(m);
}

}
