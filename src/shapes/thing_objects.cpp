#include "platform/log.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/sight/layers.hpp"
#include "shapes/things.hpp"

// Every thing that a text describes is a template too: its body, below it the parts that code moves and the places it looks up.

/// Meshes by the names that data files use.
template<> std::shared_ptr<const Mesh> resourceAt<const Mesh>(const std::string& path) {
    const Thing* thing = Things::find(path);
    if (!thing) logOnce("There is no thing \"" + path + "\" to take a mesh from");
    return thing ? thing->near : nullptr;
}

constexpr float Small = .3f, Furniture = 2.5f, Reach = 2;   // metres: smaller ones block nobody's way; bigger ones are walked into or under

static Object& below(Object& top, const std::vector<Object*>& parts, int parent) { return parent < 0 ? top : *parts[static_cast<size_t>(parent)]; }

static void show(Object& object, const MeshRef& near, const MeshRef& far) {
    if (!near || near->vertices.empty()) return;
    auto shape = object.add<Shape>();
    shape->mesh = near;
    shape->farMesh = far;
}

/// Garlands and wires hang from their ends and hold nobody who falls on them.
static bool isStrung(const Mesh& mesh) {
    constexpr float ends = .1f;
    return mesh.bounds.high.y < ends && std::ranges::all_of(mesh.vertices, [](auto& one) { return one.layer - std::floor(one.layer) == Loose; });
}

/// A box round furniture, a column for what stands on a foot, like lamps and trees, and the mesh itself for gates and slides.
static void makeSolid(Object& object, const MeshRef& mesh) {
    if (!mesh || mesh->bounds.empty()) return;
    Vec3  size = mesh->bounds.size();
    float longest = std::max({size.x, size.y, size.z});
    if (longest < Small || isStrung(*mesh)) return;
    Bounds solid, foot;
    for (auto& piece : mesh->pieces)
        for (uint32_t i = piece.first; piece.surface == Surface::Solid && i < piece.first + piece.count; i++) {
            Vec3 at = mesh->vertices[mesh->indices[i]].at;
            solid.add(at);
            if (at.y < Reach) foot.add(at);
        }
    bool column = !foot.empty() && std::max(foot.size().x, foot.size().z) < std::min(1.2f, longest * .4f);
    if (solid.empty()) return;
    if (longest > Furniture && !column) {
        object.add<MeshCollider>()->setMesh(mesh);
        return;
    }
    if (column) solid = {foot.low, {foot.high.x, std::max(foot.high.y, std::min(solid.high.y, Reach)), foot.high.z}};
    auto box = object.add<BoxCollider>();
    box->setCenter(solid.middle());
    box->setSize(solid.size());
}

/// One with several places has a child "Place" for each, and its box reaches round them all.
static void fit(Object& on, const Thing::Fitting& it) {
    auto original = Resources::object(it.path);
    if (!original) throw std::invalid_argument("there is no \"" + it.path + "\" for a thing to have");
    auto made = copy(original, &on);
    made->setName(original->name());
    if (it.places.size() == 1) return made->setLocalPose(it.places[0].at, it.places[0].turn);
    Bounds reach;
    for (auto& [at, turn] : it.places) {
        makeObject("Place", made)->setLocalPose(at, turn);
        reach.add(at);
    }
    if (auto box = made->get<BoxCollider>()) {
        box->setCenter(box->center() + reach.middle());
        box->setSize(box->size() + reach.size());
    }
}

static void shape(Object& made, const Thing& thing) {
    show(made, thing.near, thing.far);
    std::vector<Object*> parts;
    for (auto& part : thing.parts) {
        auto object = makeObject(part.name, &below(made, parts, part.parent));
        object->setLocalPose(part.at, part.turn);
        show(*object, part.near, part.far);
        parts.push_back(object.get());
    }
    for (auto& point : thing.points) makeObject(point.name, &below(made, parts, point.parent))->setLocalPosition(point.at);
    for (auto& one : thing.fittings) fit(below(made, parts, one.parent), one);
}

static void makeAllSolid(Object& made) {
    for (auto& one : made.allInChildren<Shape>(true)) makeSolid(*one->object(), one->mesh);
}

static bool makeThing(const std::string& path, Object& made) {
    const Thing* thing = Things::find(path);
    if (!thing) return false;
    shape(made, *thing);
    makeAllSolid(made);
    return true;
}

static const bool joined = (Resources::addSource(10, makeThing), true);

// Templates that do more than stand there take their looks from a thing: { "shape": "Obj/Torii", "body": "fixed", "components": […] }
static const ObjectWord looks("shape", [](Object& object, FieldReader& from) {
    const Thing* thing = Things::find(from.text());
    if (!thing) from.fail("no text describes \"" + from.text() + "\"");
    shape(object, *thing);
});
// { "lines": ["box 0 0 0 40 #a5733f", …] }: looks that nothing else has need no file of their own.
static const ObjectWord ownLooks("lines", [](Object& object, FieldReader& from) {
    std::string lines;
    from.each([&](FieldReader& line) { lines += line.text() + "\n"; });
    shape(object, Things::made(lines));
});
static const ObjectWord body("body", [](Object& object, FieldReader& from) {
    if (from.text() != "fixed") from.fail("a body is \"fixed\"; others are components");
    makeAllSolid(object);
});
