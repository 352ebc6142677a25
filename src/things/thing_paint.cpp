/*
 * Gives a thing new colours, a material or a bend by swapping its meshes for repainted copies.
 * ThingPaint::on goes from the thing's shapes to their original meshes, measures there which
 * colours cover the most area, and asks PaintShop for a copy to that order; make() runs only when
 * no living copy fits. PaintShop remembers which original a copy came from, so painting again
 * starts afresh instead of adding up, and firstOf and secondOf still find the colours from before.
 */
#include "things/thing_paint.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/content/records.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/sight/layers.hpp"
#include "platform/value.hpp"

#include <map>
#include <unordered_map>

// ---- What a thing is painted in ----

/// Its colours from the largest area to the smallest; shades of one colour count as that.
using Paints = std::vector<std::pair<Colour, float>>;

// Greys of .5 and .7 differ by .1, as only half of the step in brightness counts, and are one
// paint; greys of .3 and .7 differ by .2 and are two.
constexpr float Alike = .16f;                          // of red, green and blue together, between shades of one paint

static float brightness(Colour c) { return .3f * c.r + .59f * c.g + .11f * c.b; }

/// How different two paints are, whatever the light on them.
static float difference(Colour a, Colour b) {
    float light = brightness(a) - brightness(b);
    return std::abs(a.r - b.r - light) + std::abs(a.g - b.g - light) + std::abs(a.b - b.b - light) + std::abs(light) * .5f;
}

static bool takesPaint(const Vertex& corner) {
    auto layer = static_cast<Layer>(static_cast<int>(corner.layer));
    return isGrey(layer) || layer == Layer::Shine || layer == Layer::Lamp;
}

// A triangle counts by the colour of its first corner and joins the first paint in the list that
// is alike. A paint keeps the colour that was met first, not an average, so the order of the
// meshes matters.
static Paints paintsOf(const std::vector<MeshRef>& meshes) {
    Paints paints;
    for (auto& mesh : meshes)
        for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
            auto corner = [&](size_t at) -> const Vertex& { return mesh->vertices[mesh->indices[i + at]]; };
            if (!takesPaint(corner(0))) continue;
            float  area = length(cross(corner(1).at - corner(0).at, corner(2).at - corner(0).at)) / 2;
            Colour colour = unpacked(corner(0).colour);
            auto   known = std::ranges::find_if(paints, [&](auto& one) { return difference(one.first, colour) < Alike; });
            if (known == paints.end()) paints.emplace_back(colour, area);
            else known->second += area;
        }
    std::ranges::stable_sort(paints, std::greater{}, &Paints::value_type::second);
    return paints;
}

// ---- Materials ----

struct PropMaterial {
    Layer  layer = Layer::Plain;
    float  finer = 1;                                  // how often its picture shows where the town's shows once
    Colour colour;
    float  clear = 1;                                  // below 1: one looks through
};

static const std::map<PropsMateType, PropMaterial>& materials() {
    static const std::map<std::string, Layer> layers{{"plain", Layer::Plain}, {"tile", Layer::Tile}, {"brick", Layer::Brick}, {"boards", Layer::Boards},
        {"plaster", Layer::Plaster}, {"asphalt", Layer::Asphalt}, {"grass", Layer::Grass}, {"paving", Layer::Paving}, {"plank", Layer::Plank},
        {"shine", Layer::Shine}};
    static const auto all = [] {
        std::map<PropsMateType, PropMaterial> all;
        Table::plain(CONTENT_FOLDER "/interface/props/paints.tsv").each(1, [&](auto& row) {
            auto layer = layers.find(row[1]);
            if (layer == layers.end()) throw std::invalid_argument("there is no paint \"" + row[1] + "\"");
            // An empty last column means that one cannot look through.
            all[enumNamed<PropsMateType>(row[0])] = {layer->second, toFloat(row[2]), Colour::hex(row[3].c_str()), row[4].empty() ? 1 : toFloat(row[4])};
        });
        return all;
    }();
    return all;
}

static const ReadAtStart table([] { materials(); });

bool ThingPaint::hasMaterial(PropsMateType kind) { return materials().contains(kind); }

/// The picture lies on each side as it is seen from there, at its true size.
static Vec2 seenFromOutside(const Vertex& corner) {
    // The axis that the normal follows most is dropped: (.9, .1, .3) is a side seen along x and
    // takes z and y. The axes are the mesh's own, and y wins a tie.
    Vec3 way = corner.normal, side{std::abs(way.x), std::abs(way.y), std::abs(way.z)};
    if (side.y >= side.x && side.y >= side.z) return {corner.at.x, corner.at.z};
    return {side.x > side.z ? corner.at.z : corner.at.x, corner.at.y};
}

// ---- The same mesh in other paint ----

static Colour repainted(Colour old, Colour from, Colour to) {
    // With from at brightness .5, a shade of .4 gives .8 and darkens the new paint as much; one of
    // .7 would give 1.4 and is held at 1.3. The .05 keeps a black paint from dividing by zero.
    float light = std::clamp(brightness(old) / std::max(brightness(from), .05f), .55f, 1.3f);  // shades stay shades
    return {std::min(to.r * light, 1.f), std::min(to.g * light, 1.f), std::min(to.b * light, 1.f), old.a};
}

static MeshRef make(const Mesh& original, const ThingPaint& paint, const Paints& paints) {
    auto mesh = std::make_shared<Mesh>(original);
    auto material = materials().find(paint.material);
    for (Vertex& corner : mesh->vertices) {
        if (!takesPaint(corner)) continue;
        Colour colour = unpacked(corner.colour);
        // Lamps keep their layer under any material; they go to the other branch, where they can
        // still change colour.
        if (material != materials().end() && static_cast<int>(corner.layer) != static_cast<int>(Layer::Lamp)) {
            auto& [layer, finer, own, clear] = material->second;
            // If a tile measures 1 m and finer is 2, the picture repeats every .5 m, so a corner
            // at 3 m gets 6 before tiling and offset.
            float tile = tileMetres(layer) / finer;
            Vec2  at = seenFromOutside(corner) / tile;
            corner.u = at.x * paint.tiling.x + paint.offset.x;
            corner.v = at.y * paint.tiling.y + paint.offset.y;
            corner.layer = static_cast<float>(layer);
            Colour now = paint.first.value_or(own);
            corner.colour = packed({now.r, now.g, now.b, clear});
        } else
            for (size_t i = 0; i < 2 && i < paints.size(); i++)
                if (auto& wanted = i == 0 ? paint.first : paint.second; wanted && difference(paints[i].first, colour) < Alike) {
                    corner.colour = packed(repainted(colour, paints[i].first, *wanted));
                    break;
                }
    }
    if (paint.bend != 0) {
        constexpr float furthest = 3;                  // metres, at its top
        float high = std::max(mesh->bounds.high.y, .01f);
        // The shift grows with the square of the height: a bend of 50 moves the top by 1.5 m, but
        // the middle by only .375 m. The height is read before any corner moves, and the mesh is
        // measured again afterwards.
        for (Vertex& corner : mesh->vertices) corner.at.x += paint.bend / 100 * furthest * corner.at.y * corner.at.y / (high * high);
        mesh->measure();
    }
    if (material != materials().end() && material->second.clear < 1)
        for (auto& piece : mesh->pieces)
            if (piece.surface == Surface::Solid) piece.surface = Surface::Clear;
    return mesh;
}

namespace {
/// Painted meshes as long as somebody shows them, and what each was made from.
struct PaintShop {
    using Order = std::vector<float>;
    // Only weak pointers to the painted meshes are held, so they go when no shape shows them. The
    // strong pointer in originals keeps the original alive as long as its entry stays; thus its
    // address, the key in made, cannot pass to another mesh while a painted copy lives.
    std::map<std::pair<const Mesh*, Order>, std::weak_ptr<const Mesh>>                            made;
    std::unordered_map<const Mesh*, std::pair<std::weak_ptr<const Mesh>, MeshRef>>                originals;

    MeshRef originalOf(const MeshRef& mesh) const {
        // A painted mesh that is gone may have left its address to a new one, so an expired entry
        // counts as not painted.
        auto found = originals.find(mesh.get());
        return found == originals.end() || found->second.first.expired() ? mesh : found->second.second;
    }
    MeshRef get(const MeshRef& original, const ThingPaint& paint, const Paints& paints, const Order& order) {
        if (!original) return original;
        auto& known = made[{original.get(), order}];
        if (auto mesh = known.lock()) return mesh;
        MeshRef mesh = make(*original, paint, paints);
        // This must come before the clearing below, which would otherwise take the new entry for
        // an expired one and remove it while known still refers to it.
        known = mesh;
        std::erase_if(originals, [](auto& one) { return one.second.first.expired(); });
        std::erase_if(made, [&](auto& one) { return one.second.expired(); });
        originals[mesh.get()] = {mesh, original};
        return mesh;
    }
};
PaintShop& shop() {
    static PaintShop one;
    return one;
}
}

static std::vector<Ref<Shape>> shapesOf(const Object& thing) {
    std::vector<Ref<Shape>> shapes;
    thing.visit([&](const Object& part) {
        // Stops at whoever sits on the thing, so that their body is neither measured nor painted.
        if (part.get<RigidbodyCharacterController>()) return false;
        for (auto& shape : part.all<Shape>())
            if (shape->mesh) shapes.push_back(shape);
        return true;
    });
    return shapes;
}

static Paints paintsOf(const Object& thing) {
    std::vector<MeshRef> meshes;
    for (auto& shape : shapesOf(thing)) meshes.push_back(shop().originalOf(shape->mesh));
    return paintsOf(meshes);
}

void ThingPaint::on(Object& thing) const {
    Paints           paints = paintsOf(thing);
    // Tiling and offset do not count here: without a material they change nothing, and the
    // original goes back on.
    bool             plain = !first && !second && !hasMaterial(material) && bend == 0;
    // Together with the original's address this is the key in PaintShop. A new setting that make()
    // reads has to be added here, or a mesh with older looks would be handed out for it.
    PaintShop::Order order{static_cast<float>(material), tiling.x, tiling.y, offset.x, offset.y, bend};
    for (size_t i = 0; i < 2; i++) {
        Colour is = i < paints.size() ? paints[i].first : Colour{}, wanted = (i == 0 ? first : second).value_or(is);
        // The measured colours belong to the key because one mesh can be part of two things in
        // which different colours cover the most area.
        order.insert(order.end(), {is.r, is.g, is.b, wanted.r, wanted.g, wanted.b});
    }
    for (auto& shape : shapesOf(thing))
        for (MeshRef* mesh : {&shape->mesh, &shape->farMesh}) {
            MeshRef original = shop().originalOf(*mesh);
            *mesh = plain ? original : shop().get(original, *this, paints, order);
        }
}

Colour ThingPaint::firstOf(const Object& thing) {
    Paints paints = paintsOf(thing);
    return paints.empty() ? Colour{} : paints[0].first;
}

std::optional<Colour> ThingPaint::secondOf(const Object& thing) {
    Paints paints = paintsOf(thing);
    return paints.size() < 2 ? std::optional<Colour>() : paints[1].first;
}
