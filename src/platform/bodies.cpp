/*
 * Gives a body its bones and its look. dress makes the skeleton when there is none, then hands
 * each mesh to part, which finds or makes the child of that name, puts the mesh into its skinned
 * shape and binds it anew. A second call on the same body swaps meshes and keeps bones and
 * materials.
 */
#include "platform/bodies.hpp"

#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"

// A material's shader says how a part of a person is drawn: "Person", or "Face" and "Pupils" laid over it.
static void part(const Ref<Object>& body, const std::string& name, const MeshRef& mesh, const char* shader = "Person") {
    Ref<Object> object = body->find(name);
    if (!object) {
        // What was never there needs no object. An existing part goes on even with a null mesh, so
        // that the former one does not stay.
        if (!mesh) return;
        object = makeObject(name, body);
        auto material = std::make_shared<Material>();
        material->name = name;
        material->shader = shader;
        auto shape = object->add<SkinnedShape>();
        shape->root = body;
        shape->shared = {material};
    }
    auto shape = object->get<SkinnedShape>();
    shape->mesh = mesh;
    shape->rebind();
}

void dress(const Ref<Object>& body, const PersonRef& person) {
    if (!body->find("Hips")) makeSkeleton(*person, body);
    part(body, "Body", person->body);
    part(body, "Skirt", person->skirt);
    part(body, "Hair", person->hair);
    part(body, "Face", person->face, "Face");
    part(body, "Pupils", person->pupils, "Pupils");
    for (auto& worn : person->worn) part(body, worn.name, worn.mesh);
    body->find("Body")->get<SkinnedShape>()->farMeshes = {person->middle, person->far};
}
