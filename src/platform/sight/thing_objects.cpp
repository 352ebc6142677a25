#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/shapes/things.hpp"

// Every thing that a text describes is a template too: its body, below it the parts that code moves and the places it looks up.

static Object& below(Object& top, const std::vector<Object*>& parts, int parent) { return parent < 0 ? top : *parts[static_cast<size_t>(parent)]; }

static void show(Object& object, const MeshRef& near, const MeshRef& far) {
    if (!near || near->vertices.empty()) return;
    auto shape = object.add<Shape>();
    shape->mesh = near;
    shape->farMesh = far;
}

static bool makeThing(const std::string& path, Object& made) {
    const Thing* thing = Things::find(path);
    if (!thing) return false;
    show(made, thing->near, thing->far);
    std::vector<Object*> parts;
    for (auto& part : thing->parts) {
        auto object = makeObject(part.name, &below(made, parts, part.parent));
        object->setLocalPose(part.at, part.turn);
        show(*object, part.near, part.far);
        parts.push_back(object.get());
    }
    for (auto& point : thing->points) makeObject(point.name, &below(made, parts, point.parent))->setLocalPosition(point.at);
    return true;
}

static const bool joined = (Resources::addSource(10, makeThing), true);
