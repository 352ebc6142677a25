#include "maker/material_change_color_info.hpp"

#include "maker/chara_make_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"

#include <unordered_map>

static const Register<MaterialChangeColorInfo> type("MaterialChangeColorInfo", [](Fields<MaterialChangeColorInfo>& it) {
    it.field("HairAcce", &MaterialChangeColorInfo::HairAcce); it.field("Glasses", &MaterialChangeColorInfo::Glasses);
    it.field("Mask", &MaterialChangeColorInfo::Mask); it.field("BodyAcce", &MaterialChangeColorInfo::BodyAcce);
    it.field("Wings", &MaterialChangeColorInfo::Wings); it.field("Tail", &MaterialChangeColorInfo::Tail);
    it.field("Ears", &MaterialChangeColorInfo::Ears); it.field("HairAcceBone", &MaterialChangeColorInfo::HairAcceBone);
    it.field("StartColor", &MaterialChangeColorInfo::StartColor); it.field("StartColorNum", &MaterialChangeColorInfo::StartColorNum);
    it.field("Offsets", &MaterialChangeColorInfo::Offsets); it.field("SetStartColorFlag", &MaterialChangeColorInfo::SetStartColorFlag);
    it.field("MakeInstance", &MaterialChangeColorInfo::MakeInstance);
    it.field("AddReleaseInstanceMaterialScript", &MaterialChangeColorInfo::AddReleaseInstanceMaterialScript);
});

// Things are painted corner by corner. A dye is a colour with all its shades: the same red, darker under a brim.

static float brightness(Colour c) { return std::max({c.r, c.g, c.b, 1 / 255.f}); }

/// How bright that shade of the dye is, against the dye itself; none if it is another dye.
static std::optional<float> shadeOf(Colour shade, Colour dye) {
    constexpr float darkest = .4f, lightest = 1.7f, near = .07f;
    float share = brightness(shade) / brightness(dye);
    Colour away = dye * share;
    bool  same = std::abs(shade.r - away.r) < near && std::abs(shade.g - away.g) < near && std::abs(shade.b - away.b) < near;
    return same && share > darkest && share < lightest ? std::optional(share) : std::nullopt;
}

static void addAreas(const Mesh& mesh, std::unordered_map<uint32_t, float>& areas) {
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const Vertex *a = &mesh.vertices[mesh.indices[i]], *b = &mesh.vertices[mesh.indices[i + 1]], *c = &mesh.vertices[mesh.indices[i + 2]];
        areas[a->colour] += length(cross(b->at - a->at, c->at - a->at));
    }
}

void MaterialChangeColorInfo::FindColors() {
    if (!plain_.empty()) return;
    std::unordered_map<uint32_t, float> areas;
    for (auto& shape : object()->allInChildren<Shape>(true)) {
        if (!shape->mesh) continue;
        plain_.push_back({shape, shape->mesh, shape->farMesh});
        addAreas(*shape->mesh, areas);
    }
    if (!m_mate.empty()) return;
    std::vector<std::pair<float, Colour>> dyes;
    float all = 0;
    for (auto& [colour, area] : areas) {
        dyes.emplace_back(area, unpacked(colour));
        all += area;
    }
    std::ranges::sort(dyes, [](auto& a, auto& b) { return std::pair(-a.first, packed(a.second)) < std::pair(-b.first, packed(b.second)); });
    constexpr size_t slots = 2;
    constexpr float  least = .04f;                     // of the whole: buttons and eyes keep their colours
    for (auto& [area, colour] : dyes) {
        if (m_mate.size() == slots || area < all * least) break;
        if (std::ranges::any_of(m_mate, [&, shade = colour](auto& known) { return shadeOf(shade, known->colour("_Own")).has_value(); })) continue;
        auto dye = std::make_shared<Material>();
        dye->name = "Colour " + std::to_string(m_mate.size() + 1);
        dye->colours = {{"_Own", colour}, {"_Color", colour}};
        m_mate.push_back(dye);
    }
}

void MaterialChangeColorInfo::Paint(int slot, std::optional<Colour> colour) {
    FindColors();
    if (slot < 0 || static_cast<size_t>(slot) >= m_mate.size()) return;
    auto& chosen = *m_mate[static_cast<size_t>(slot)];
    chosen.setColour(colour.value_or(chosen.colour("_Own")));
    auto painted = [&](const MeshRef& plain) -> MeshRef {
        if (!plain) return {};
        auto mesh = std::make_shared<Mesh>(*plain);
        for (Vertex& corner : mesh->vertices) {
            Colour was = unpacked(corner.colour);
            for (auto& dye : m_mate)
                if (auto shade = shadeOf(was, dye->colour("_Own"))) {
                    Colour now = dye->colour() * *shade;
                    if (dye->colour() != dye->colour("_Own")) corner.colour = packed({now.r, now.g, now.b, was.a});
                    break;
                }
        }
        return mesh;
    };
    for (auto& [shape, mesh, farMesh] : plain_)
        if (shape) {
            shape->mesh = painted(mesh);
            shape->farMesh = painted(farMesh);
        }
}

bool MaterialChangeColorInfo::SetStartColor() {
    for (size_t slot = 0; slot < StartColor.size(); slot++) Paint(static_cast<int>(slot), StartColor[slot]);
    return !StartColor.empty();
}

void MaterialChangeColorInfo::onWake() {
    if (SetStartColorFlag) SetStartColor();
}

void MaterialChangeColorInfo::DestroyOptions() {
    for (auto& piece : {HairAcce, Glasses, Mask, Wings, Tail, Ears, BodyAcce})
        if (piece) piece->destroy();
}
