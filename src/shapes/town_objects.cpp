#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/sight/layers.hpp"
#include "platform/sight/mesh_drawer.hpp"
#include "platform/world.hpp"
#include "shapes/town_pictures.hpp"
#include "shapes/town_piece.hpp"

// A plan becomes objects: its merged walls and grounds, the things that stand in it, its lamps and its named places.

static const PaintedPicture layers("layers", TownPictures::layers, static_cast<int>(Layer::Count), PaintedPicture::All);
static const PaintedPicture clouds("clouds", TownPictures::clouds, 1, PaintedPicture::RedAndAlpha);
static const PaintedPicture texts("texts", TownPictures::texts, 1, PaintedPicture::Alpha);

static void show(Object& object, const MeshRef& near, const MeshRef& far) {
    if (!near && !far) return;
    auto shape = object.add<Shape>();
    static const MeshRef nothing = std::make_shared<Mesh>();
    shape->mesh = near;
    shape->farMesh = far ? far : nothing;
    if (!near) {                                         // as large as what it becomes from afar, else it is left out there
        auto empty = std::make_shared<Mesh>();
        empty->bounds = far->bounds;
        shape->mesh = empty;
    }
    shape->fixed = true;
}

static void makeBlock(Object& parent, const TownPiece::Block& block) {
    for (auto& mesh : {block.near, block.far, block.slopes}) layAside(mesh);
    auto made = makeObject(block.layer, &parent);
    made->setPose(block.at, {});
    made->setLayer(block.layer);
    show(*made, block.near, block.far);
    if (auto shape = made->get<Shape>()) shape->castsShadow = block.layer != "Ground";   // seen from afar it lies a little higher, over itself
    for (auto& box : block.boxes) {
        auto collider = made->add<BoxCollider>();
        collider->setCenter(box.middle);
        collider->setSize(box.size);
    }
    if (block.slopes) made->add<MeshCollider>()->setMesh(block.slopes);
}

/// The same mesh in the light of rooms.
static MeshRef indoors(const MeshRef& mesh) {
    static std::map<const Mesh*, MeshRef> known;
    MeshRef& made = known[mesh.get()];
    if (!made) {
        auto copy = std::make_shared<Mesh>(*mesh);
        for (auto& vertex : copy->vertices) vertex.height = InRooms;
        made = copy;
        layAside(made);
    }
    return made;
}

/// Lit as rooms are.
static void bringIndoors(Shape& shape) {
    shape.mesh = indoors(shape.mesh);
    if (shape.farMesh) shape.farMesh = indoors(shape.farMesh);
}

// { "shape": …, "indoors": true } for what no plan has put into its room.
static const ObjectWord inRoom("indoors", [](Object& object, FieldReader& from) {
    if (!from.boolean()) return;
    for (auto& shape : object.allInChildren<Shape>(true)) bringIndoors(*shape);
});

/// Whatever hangs on nothing that acts stands still, and is merged with its neighbours. A seat below a bench moves no bench.
static bool acts(const Object* object, const Object* top) {
    for (;; object = object->parent().get()) {
        for (auto& component : object->components())
            if (!componentAs<Shape>(component.get()) && !componentAs<Collider>(component.get())) return true;
        if (object == top) return false;
    }
}

/// Rooms hide their furniture from afar; what has a layer of its own keeps it.
static void furnish(Object& made) {
    made.visit([](const Object& one) {
        if (one.layer() == 0) const_cast<Object&>(one).setLayer("Furniture");
        return true;
    });
}

static void enliven(Object& made, const std::vector<std::string>& components) {
    for (auto& component : components) made.add(component);
}

static void place(Object& parent, const TownPiece::Placed& it) {
    Ref<Object> made;
    if (it.path.empty()) made = makeObject(it.name, &parent);
    else {
        auto original = Resources::object(it.path);
        if (!original) throw std::invalid_argument("there is no \"" + it.path + "\" to put");
        made = copy(original, &parent);
        made->setName(it.name.empty() ? original->name() : it.name);
    }
    made->setPose(it.at, Quat::angles(0, it.turn, 0));
    made->setLocalScale(it.size);
    if (it.bare)
        for (auto& solid : made->allInChildren<Collider>(true)) solid->destroyNow();
    enliven(*made, it.components);
    if (it.indoors) furnish(*made);
    for (auto& shape : made->allInChildren<Shape>(true)) {
        shape->fixed = !acts(shape->object(), made.get());
        if (it.indoors) bringIndoors(*shape);
    }
}

static void light(Object& parent, const TownPiece::Lamp& it) {
    auto made = makeObject("Lamp", &parent);
    made->setPosition(it.at);
    auto bulb = made->add<Light>();
    bulb->range = it.range;
    bulb->colour = it.colour;
    enliven(*made, it.components);
}

/// Whoever wrote the line is told which one it is.
template<class Work> static void naming(const std::string& line, Work&& work) {
    try {
        work();
    } catch (const std::exception& fault) {
        throw std::invalid_argument(line.empty() ? fault.what() : line + ": " + fault.what());
    }
}

static const ObjectWord plan("plan", [](Object& object, FieldReader& from) {
    auto piece = buildPlan(from.text(), object.position(), object.angles().y);
    for (auto& block : piece.blocks) makeBlock(object, block);
    for (auto& one : piece.placed) naming(one.line, [&] { place(object, one); });
    for (auto& lamp : piece.lamps) naming(lamp.line, [&] { light(object, lamp); });
});
