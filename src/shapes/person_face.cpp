/*
 * Draws eyes, brows, nose and mouth as thin patches on the surface of the head, and the pupils as
 * a mesh of their own. One Face works out all outlines for a single expression, mainly from two
 * curves for the lids and two for the lips. drawFace() draws the face at rest, then once more for
 * each expression, and keeps the differences as shapes. Corners are paired by their index, so each
 * expression has to draw the same patches, in the same order, with the same grid sizes. For
 * distant people there is a coarser drawing without shapes.
 */
#include "shapes/person_head.hpp"

namespace tailor {

/// What an expression changes; lengths in heads.
struct Expression {
    const char* name;
    // The defaults are the face at rest, so an entry names only what differs. `iris` and
    // `browArch` are factors.
    float wide = 0, close = 0, smile = 0, anger = 0, sad = 0, sleepy = 0, iris = 1;        // eyes
    float brow = 0, browTurn = 0, browArch = 1;
    // `mouth` is half the width. `curve` lifts the corners and lowers the middle: .018 gives
    // +.0117 and -.0063. `up` and `low` part the lips.
    float mouth = .080f, curve = .018f, up = 0, low = 0, teeth = 0;
};

// The pupils' first shape is the one that is set to 0 when the face comes to rest.
static const Expression expressions[] = {
    {.name = "EyeSmall", .iris = .70f},
    {.name = "EyeBig", .iris = 1.12f},
    {.name = "EyeClose", .close = 1},
    {.name = "EyeSmile", .smile = 1},
    {.name = "EyeOpen", .wide = 1, .brow = .045f, .browArch = 1.5f},
    {.name = "Eyeanger", .anger = 1},
    {.name = "Eyesadness", .sad = 1},
    {.name = "Sleepy", .sleepy = 1},
    {.name = "EyeBrowAnger", .brow = -.035f, .browTurn = -.5f, .browArch = .1f},
    {.name = "EyeBrowAfraid", .brow = .022f, .browTurn = .42f, .browArch = .3f},
    {.name = "EyeBrowDown", .brow = -.012f, .browTurn = .30f, .browArch = .4f},
    {.name = "MouthSmile", .mouth = .105f, .curve = .034f},
    {.name = "MouthAfraid", .mouth = .070f, .curve = -.026f},
    {.name = "MouthOpen", .mouth = .088f, .curve = .016f, .up = .020f, .low = .075f, .teeth = 1},
    {.name = "MouthOpenBig", .mouth = .112f, .curve = .030f, .up = .014f, .low = .115f, .teeth = 1},
    {.name = "MouthGrin", .mouth = .115f, .curve = .030f, .up = .004f, .low = .040f, .teeth = 3},
    {.name = "MouthSmall", .mouth = .012f, .curve = -.004f, .teeth = -1.6f},
};

namespace {

// Good for one drawing, as the result is moved out at the end. It keeps references, even to an
// Expression that is a temporary of the calling statement, so it must not outlive that statement.
class Face {
public:
    Face(const Canvas& head, const Figure& figure, const FaceStyle& style, const PersonLook& look, const Expression& expression)
        : head(head), f(figure), style(style), look(look), e(expression) {
        // Eyes get smaller from 16 to 30 and again from 50 to 65. For a girl of 23 `grown` is .5,
        // which makes the upper height .085 before the style's factor.
        float grown = smooth(16, 30, f.age), old = smooth(50, 65, f.age);
        eye.y = f.child ? .375f : .392f;
        eye.wide = (f.child ? .100f : lerp(.099f, .088f, grown)) * style.wide;
        eye.up = (f.child ? .094f : f.girl ? lerp(.092f, .078f, grown) : lerp(.080f, .062f, grown)) * style.tall * (1 - .25f * old);
        eye.low = (f.child ? .080f : f.girl ? lerp(.076f, .066f, grown) : lerp(.068f, .054f, grown)) * style.tall * (1 - .15f * old);
        shade = look.skin * Colour{.82f, .66f, .62f};
        // Up to 55, lashes keep 22 percent of the hair's colour, so they stay dark under fair
        // hair.
        lash = f.age > 55 ? Colour{.329f, .275f, .247f} : lerp(look.hairColour, {.165f, .110f, .133f}, .78f);
    }

    // Later patches cover earlier ones, because the face is drawn without depth writing in the
    // order of its triangles: lashes have to come after the white of the eye.
    FacePicture draw() {
        for (float side : {1.f, -1.f}) {
            eyeball(side);
            lashes(side);
            brow(side);
            iris(side);
        }
        nose();
        mouth();
        return std::move(out);
    }

    /// Eyes, and while one can see them brows and a friendly mouth.
    Model drawFar(bool tiny) {
        // Everything goes into the one mesh, pupils too. When `tiny`, brows, mouth and the dark of
        // the pupil are left out.
        Model& m = out.face;
        int    half = tiny ? 2 : 4;
        lift = .005f;
        for (float side : {1.f, -1.f}) {
            float wide = eye.wide * .86f, tall = (eye.up + eye.low) * .60f;
            Vec2  middle{eye.x - .005f, eye.y + (eye.up - eye.low) * .5f};
            auto  lid = [&](float s, bool upper) { return at(side * (eye.x + s * eye.wide), eye.y + (upper ? lids(s).up : lids(s).low)); };
            auto  disc = [&](float share, int around, Colour colour) {
                // Each layer lies .002 further out than the one before, since the far meshes do
                // not rely on the order of triangles to cover each other.
                lift += .002f;
                put(m, around, 1, [&, share](float u, float v) {
                        // The eighth of a turn makes a disc of four corners an upright rectangle
                        // and not a diamond.
                        float a = 2 * Pi * u + Pi / 4;
                        return at(side * (middle.x + wide * share * v * std::cos(a)), middle.y + tall * share * v * std::sin(a));
                    },
                    [=](float, float v) { return tiny || v < .5f ? colour : colour * .55f; }, true);
            };
            lift = .005f;
            put(m, half, 1, [&](float u, float v) { return lid(across(u), v > 0); }, [](float, float) { return Colour{1, .98f, .97f}; });
            disc(1, tiny ? 4 : 7, tiny ? look.eyes * .62f : look.eyes);
            if (!tiny) disc(.5f, 5, look.eyes * .25f);
            lift += .002f;
            // The strip starts .008 of a head below the lid's edge and ends .044 above it, so no
            // white shows between lid and lashes.
            put(m, half - 1, 1, [&](float u, float v) { return lid(across(u), true) + Vec2{0, (v * .052f - .008f) * f.head}; }, [this](float, float) { return lash; });
            if (!tiny)
                put(m, 2, 1, [&](float u, float v) {
                    float s = 2 * u - 1;
                    return at(side * (eye.x + .012f + s * .09f), eye.y + eye.up + .085f + .020f * (1 - s * s) + (v - .5f) * (f.girl ? .026f : .042f) * style.brow);
                }, [this](float, float) { return lerp(look.hairColour * .80f, look.skin, .12f); });
        }
        if (!tiny)
            put(m, 4, 1, [&](float u, float v) {
                float s = 2 * u - 1;
                return at(s * .095f, .135f + .030f * (s * s - .35f) + (v - .5f) * .018f);
            }, [this](float, float) { return look.skin * Colour{.55f, .32f, .32f}; });
        return std::move(m);
    }

private:
    const Canvas&     head;
    const Figure&     f;
    const FaceStyle&  style;
    const PersonLook& look;
    const Expression& e;
    FacePicture       out;
    // `x` counts from the middle of the face and `y` from the chin; `wide` is half the width, `up`
    // and `low` reach from the middle to the lids.
    struct { float x = .176f, y, wide, up, low; } eye;
    Colour            shade, lash;
    float             lift = .0015f;

    // Turns lengths in heads into places on the figure, so one drawing fits heads of any size.
    Vec2 at(float x, float y) const { return {x * f.head, f.chin + y * f.head}; }

    // `place` and `paint` get u and v from 0 to 1 over the patch. The namespace has to be spelled
    // out, because the member draw() hides the function of that name.
    void put(Model& onto, int across, int along, std::function<Vec2(float, float)> place, std::function<Colour(float, float)> paint, bool disc = false) {
        tailor::draw(onto, head, {across, along, lift, 0, disc, std::move(place), std::move(paint)});
    }

    struct Lids { float up, low; };

    /// At s from -1, beside the nose, to 1; heights from the eye's middle.
    Lids lids(float s) const {
        // Corners may arrive slightly outside the range through rounding.
        s = std::clamp(s, -1.f, 1.f);
        float tilt = style.slant * s, a = std::abs(s), q = 1 - s * s;
        // Flat in the middle and steep at the corners: halfway out, at s = .5, the lid still has
        // 91 percent of its height.
        float up = eye.up * std::pow(clamp01(1 - std::pow(a, 2.6f)), .55f) * (1 + .13f * e.wide) + .010f * s;
        float low = -eye.low * std::pow(clamp01(1 - std::pow(a, 2.8f)), .60f) * (1 + .06f * e.wide) + .012f * s;
        if (e.anger) {
            // A slanting line cuts the upper lid off, at 16 percent of its height beside the nose
            // and 88 outside. Sadness slants the other way, from 100 percent down to 32.
            up = std::min(up, eye.up * (.52f + .36f * s));
            low = std::max(low, -eye.low * .86f);
        }
        if (e.sad) up = std::min(up, eye.up * (.66f - .34f * s));
        if (e.sleepy) up = std::min(up, eye.up * .18f);
        // Lids that would cross meet halfway. iris() clamps between the two, and std::clamp is
        // only defined while the lower bound is not above the upper one.
        if (up < low) up = low = (up + low) / 2;
        // Both lids fall on one line, which hangs down for a closed eye and arches up for a
        // smiling one.
        if (e.close) up = low = -eye.low * .52f - .030f * q + .012f * s;
        if (e.smile) up = low = -eye.low * .30f - .012f + .059f * q;
        return {up + tilt, low + tilt};
    }

    /// From corner to corner of the eye, closer together where the lids are steep.
    static float across(float u) { return std::sin(Pi * (u - .5f)); }

    void eyeball(float side) {
        // Follows the lids exactly, so a closed eye flattens the patch to a line but keeps its
        // corners. The white darkens towards the upper lid, as if in its shadow.
        put(out.face, 12, 2, [&](float u, float v) {
            float s = across(u);
            Lids  l = lids(s);
            return at(side * (eye.x + s * eye.wide), eye.y + lerp(l.low, l.up, v));
        }, [](float, float v) { return v > .8f ? Colour{.812f, .784f, .871f} : v > .4f ? Colour{.965f, .945f, .965f} : Colour{1, .980f, .965f}; });
    }

    void lashes(float side) {
        float thick = (f.child ? .033f : f.girl ? .040f : .031f) * (f.age > 30 ? .85f : 1);
        put(out.face, 12, 1, [&](float u, float v) {           // thick in the middle, a small wing outside
            float s = across(u), wing = std::max(0.f, (u - .86f) / .14f);
            float k = thick * (.45f + .55f * std::sin(Pi * clamp01(u * .86f + .1f))) * (u < .02f ? .2f : 1);
            // The strip begins a little below the lid's edge, most in the middle, to hide the
            // border of the white.
            return at(side * (eye.x + s * eye.wide * 1.03f + wing * (f.girl ? .018f : .006f)),
                      eye.y + lids(s).up - .012f * (1 - s * s) - .002f + v * k * (1 - .55f * wing) + wing * (f.girl ? .008f : -.004f));
        }, [this](float, float) { return lash; });
        put(out.face, 8, 1, [&](float u, float v) {
            // The lower line stops short of the corner beside the nose. It runs downwards with v,
            // unlike the other patches; turnToFront() settles which way its triangles face.
            float s = -.55f + 1.5f * u;
            return at(side * (eye.x + s * eye.wide), eye.y + lids(s).low - v * .009f * std::sin(Pi * std::clamp(u, .08f, .95f)));
        }, [this](float, float) { return lerp(lash, look.skin, .35f); });
        put(out.face, 6, 1, [&](float u, float v) {            // the fold over the lid
            float s = -.62f + 1.35f * u;
            // The fold follows the lid only down to -.02, so it stays up when the eye closes.
            return at(side * (eye.x + s * eye.wide), eye.y + std::max(lids(s).up, -.02f) + .046f + v * .0055f * std::sin(Pi * std::clamp(u, .06f, .94f)));
        }, [this](float, float) { return shade; });
    }

    void brow(float side) {
        float wide = f.girl ? .086f : .096f, thick = (f.girl ? .013f : .021f) * (f.child ? .85f : 1) * style.brow, y = eye.y + eye.up + .085f + e.brow;
        put(out.face, 8, 1, [&](float u, float v) {
            float s = 2 * u - 1;
            // Half the thickness: nearly even from the nose to the middle, then tapering to 22
            // percent outside.
            float k = thick * (u < .01f ? .30f : s < 0 ? lerp(.85f, 1, 1 + s) : lerp(1, .22f, s));
            // A positive `browTurn` lifts the inner end and lowers the outer one: .42 moves them
            // by .036 of a head each. The style's slant works the other way round.
            return at(side * (eye.x + .012f + s * wide), y + .020f * e.browArch * (1 - s * s) - s * (e.browTurn * .085f - style.browSlant) + (v - .5f) * 2 * k);
        }, [this](float, float) { return lerp(look.hairColour * .80f, look.skin, .12f); });
    }

    /// Discs in discs; every point is held between the lids, so that any blend stays inside the eye.
    void iris(float side) {
        float wide = eye.wide * .83f * style.iris * e.iris, tall = (eye.up + eye.low) * .575f * style.iris * e.iris;
        Vec2  middle{eye.x - .005f, eye.y + (eye.up - eye.low) * .5f + .006f};
        auto  disc = [&](Vec2 centre, Vec2 radii, float inner, float outer, int around, std::function<Colour(float, float)> paint) {
            put(out.pupils, around, 1, [&](float u, float v) {
                float a = 2 * Pi * u, r = inner + (outer - inner) * v, x = centre.x + radii.x * r * std::cos(a), y = centre.y + radii.y * r * std::sin(a);
                // Held within the eye's width first, so that the lids are asked for a place they
                // have.
                x = std::clamp(x, eye.x - eye.wide, eye.x + eye.wide);
                Lids l = lids((x - eye.x) / eye.wide);
                return at(side * x, eye.y + std::clamp(y - eye.y, l.low, l.up));
            }, paint, inner == 0);
        };
        const Colour white, colour = look.eyes, dark = colour * .42f, pale = lerp(colour * 1.1f, white, .42f);
        disc(middle, {wide, tall}, 0, .86f, 18, [=](float u, float v) {
            // Here y is the height within the disc: the upper half gets darker towards the rim,
            // the lower half paler.
            float y = std::sin(2 * Pi * u) * v;
            return y > 0 ? lerp(colour, dark, y * 1.15f) : lerp(colour, pale, -y * 1.25f);
        });
        // The rim starts at .84, inside the disc that ends at .86, so no gap opens between them.
        disc(middle, {wide, tall}, .84f, 1, 18, [=](float u, float) { return lerp(dark * .8f, colour * .7f, clamp01(-std::sin(2 * Pi * u)) * .5f); });
        disc({middle.x, middle.y + tall * .06f}, {wide * .44f, tall * .46f}, 0, 1, 12, [=](float, float) { return dark * .55f; });
        // Both eyes catch the same light, so the spots are not mirrored.
        disc({middle.x + side * .30f * wide, middle.y + tall * .46f}, {wide * .30f, tall * .25f}, 0, 1, 10, [=](float, float) { return white; });
        // at() gets x times `side`, so the `side` in the centre cancels out: the large spot lies
        // to the right of the middle in both eyes, this small one to the left.
        disc({middle.x - side * .34f * wide, middle.y - tall * .45f}, {wide * .14f, tall * .12f}, 0, 1, 8, [=](float, float) { return lerp(white, pale, .25f); });
    }

    void nose() {
        put(out.face, 4, 1, [&](float u, float v) {
            float s = 2 * u - 1, q = 1 - s * s;
            return at(s * .026f, .236f - .006f * q + v * .011f * q);
        }, [this](float, float) { return look.skin * Colour{.86f, .66f, .62f}; });
    }

    /// Dark inside, tongue, teeth, and a line all around.
    void mouth() {
        constexpr float y = .135f;
        // Half the width, like `mouth` itself.
        float wide = e.mouth * style.mouth;
        // At rest both curves are the same, so the dark, the tongue and the teeth have no height,
        // and only the two lines drawn last can be seen.
        auto  upper = [&](float s) { return e.up * std::pow(1 - s * s, .6f) + e.curve * (s * s - .35f); };
        auto  lower = [&](float s) { return -e.low * std::pow(1 - s * s, .62f) + e.curve * (s * s - .35f); };
        put(out.face, 12, 2, [&](float u, float v) {
            float s = 2 * u - 1;
            return at(s * wide, y + lerp(lower(s), upper(s), v));
        }, [](float, float v) { return v < .6f ? Colour{.659f, .227f, .259f} : Colour{.486f, .149f, .188f}; });
        put(out.face, 8, 1, [&](float u, float v) {
            float s = (2 * u - 1) * .66f, low = lower(s), up = upper(s);
            // The tongue rises to at most 46 percent of the gap and gets lower towards its sides.
            return at(s * wide, y + lerp(low, std::min(up, low + (up - low) * .46f * std::sin(Pi * lerp(.12f, .88f, u))), v));
        }, [](float, float) { return Colour{.941f, .541f, .525f}; });
        put(out.face, 10, 1, [&](float u, float v) {
            float s = (2 * u - 1) * .80f, low = lower(s), up = upper(s);
            // Teeth hang from the upper lip and end at the lower one at the latest. The grin asks
            // for .0495 where the gap in the middle is .044, so they fill it there.
            return at(s * wide, y + up - (1 - v) * std::min(up - low, .0165f * e.teeth));
        }, [](float, float) { return Colour{1, .992f, .973f}; });
        Colour line = lerp(look.skin * .45f, {.478f, .184f, .200f}, .65f);
        put(out.face, 12, 1, [&](float u, float v) {
            float s = 2 * u - 1;
            return at(s * (wide + .004f), y + upper(s) + (v - .35f) * .0085f * (1.25f - .5f * s * s));
        }, [=](float, float) { return line; });
        put(out.face, 12, 1, [&](float u, float v) {
            float s = 2 * u - 1;
            return at(s * (wide + .004f), y + lower(s) + (v - .65f) * .0085f * (1 - .5f * s * s));
        }, [=, this](float, float) { return lerp(line, look.skin, .15f); });
    }
};

}

/// A closed mouth has no front; the expression that opens a triangle widest says which way it looks.
static void turnToFront(Model& m) {
    for (auto& face : m.faces) {
        float widest = 0;
        auto  area = [&](const std::vector<Model::Moved>* moved) {
            Vec3 p[3];
            for (int k = 0; k < 3; k++)
                p[k] = m.corners[face[k]].at + (moved ? (*moved)[face[k]].at : Vec3{});
            // Twice the area as seen from the front, positive if the corners run anticlockwise.
            // The largest value of either sign is kept, over the face at rest and all shapes.
            float z = cross(p[1] - p[0], p[2] - p[0]).z;
            widest = std::abs(z) > std::abs(widest) ? z : widest;
        };
        area(nullptr);
        for (const auto& shape : m.shapes) area(&shape.corners);
        if (widest < 0) std::swap(face[1], face[2]);
    }
}

// All normals point nearly forwards, at most about 19 degrees to the side before the slight upward
// tilt, so the light does not pick out the relief beneath the drawing.
static void lightEvenly(Model& m) {
    for (Corner& c : m.corners)
        c.normal = normalised(Vec3{c.normal.x * .35f, .25f, 1});
}

FacePicture drawFace(const Model& headModel, const Figure& figure, const FaceStyle& style, const PersonLook& look) {
    Canvas      head(headModel);
    // The defaults of Expression are what makes this the face at rest.
    FacePicture rest = Face(head, figure, style, look, Expression{.name = "MouthClose"}).draw();
    for (const Expression& expression : expressions) {
        FacePicture other = Face(head, figure, style, look, expression).draw();
        for (auto [mine, its] : {std::pair{&rest.face, &other.face}, std::pair{&rest.pupils, &other.pupils}}) {
            bool moves = false;
            // A mesh that an expression leaves alone gets no shape for it, as the pupils with the
            // shapes of the mouth.
            for (size_t i = 0; i < mine->corners.size(); i++) moves |= distance(mine->corners[i].at, its->corners[i].at) > 1e-5f;
            if (moves)
                for (size_t i = 0; i < mine->corners.size(); i++)
                    mine->move(expression.name, static_cast<int>(i), its->corners[i].at - mine->corners[i].at);
        }
    }
    rest.face.shape("MouthClose");                         // the face at rest, which callers ask for by name
    for (Model* m : {&rest.face, &rest.pupils}) {
        // Has to come after all shapes are stored, because a closed mouth shows its direction only
        // in them.
        turnToFront(*m);
        lightEvenly(*m);
    }
    // Each pupil hangs on one bone alone and turns as a whole. The sign of x tells the eyes apart:
    // with an eye .1 wide its points lie between .076 and .276 of a head from the middle.
    for (Corner& c : rest.pupils.corners) c.weights = bound(c.at.x > 0 ? RightEye : LeftEye);
    return rest;
}

// Without shapes there are no corners to pair, so here the grid sizes are free to change with
// `tiny`.
Model drawFarFace(const Model& headModel, const Figure& figure, const FaceStyle& style, const PersonLook& look, bool tiny) {
    Canvas head(headModel);
    Model  face = Face(head, figure, style, look, Expression{.name = "MouthClose"}).drawFar(tiny);
    lightEvenly(face);
    return face;
}

}
