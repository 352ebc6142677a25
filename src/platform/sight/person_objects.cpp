/*
 * Builds people as trees of objects with skinned meshes, either a whole body or a single head of
 * hair or face. buildBody has makePerson make the meshes, hangs clothes under the body's mesh and
 * eyes and face under the skeleton's head. makeBody and makeHeadPart are registered as resource
 * sources at startup; for a path that isn't theirs they return false and leave the object as it
 * was.
 */
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/person_body.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/shapes/person_tables.hpp"

// Each call makes a material of its own, named after the object, so parts don't share one.
static void show(Object& object, const MeshRef& mesh, const char* shader, Ref<Object> body) {
    auto shape = object.add<SkinnedShape>();
    auto material = std::make_shared<Material>();
    material->name = object.name();
    material->shader = shader;
    shape->mesh = mesh;
    shape->root = body;
    shape->shared = {material};
}

void buildBody(Object& body, const PersonLook& look, bool bareHead, const char* root) {
    PersonRef person = makePerson(look);
    auto      part = [&](Ref<Object> parent, const std::string& name, const MeshRef& mesh, const char* shader = "Person") {
        auto object = makeObject(name, parent);
        // However deep a part hangs in the tree, its root is the body itself.
        show(*object, mesh, shader, Ref<Object>(&body));
        return object;
    };
    auto mesh = part(Ref<Object>(&body), "Mesh", person->body);
    mesh->get<SkinnedShape>()->farMeshes = {person->middle, person->far};
    if (person->skirt)
        part(mesh, "Skirt", person->skirt);
    for (const Person::Worn& worn : person->worn)
        part(mesh, worn.name, worn.mesh);

    auto head = makeSkeleton(*person, makeObject(root, Ref<Object>(&body)))->findBelow("Head");
    part(makeObject("eyes", head), "pupil", person->pupils, "Pupils");
    // Hair hangs under the face, so a bare head goes without both but keeps its pupils.
    if (!bareHead) {
        auto face = part(head, "face", person->face, "Face");
        if (person->hair)
            part(face, look.hair, person->hair);
    }
    body.add<Animator>();
}

/// "CharaPlayerBoy/Boku_Jaji(Player": every outfit is a body to copy.
static bool makeBody(const std::string& path, Object& made) {
    const auto& outfits = tailor::Tables::read().outfits;
    auto        outfit = outfits.find(path);
    if (outfit == outfits.end())
        return false;
    buildBody(made, outfit->second.wearer, outfit->second.bareHead, outfit->second.root.c_str());
    return true;
}

/// "CharaMakeGirl/Hair/Girl_HairLong1_hnum7" and "CharaMakeGirl/FaceAoi/face": whoever puts them on a head gives them its body as root.
static bool makeHeadPart(const std::string& path, Object& made) {
    const auto& tables = tailor::Tables::read();
    bool        girl = path.starts_with("CharaMakeGirl/");
    if (!girl && !path.starts_with("CharaMakeBoy/"))
        return false;
    // "CharaMakeGirl/FaceAoi/face" gives the name "face" and the folder "FaceAoi". With a single
    // slash, before is npos and before + 1 wraps to 0, so the folder is the first part of the
    // path.
    size_t      last = path.rfind('/'), before = path.rfind('/', last - 1);
    std::string name = path.substr(last + 1), folder = path.substr(before + 1, last - before - 1);
    // makePerson needs a complete look, so an ordinary outfit is filled in; of the finished person
    // only the hair or the face is used.
    PersonLook  look = PersonLook::wearing(girl ? "CharaPlayerGirl/vovuziItokoBody(Player" : "CharaPlayerBoy/Boku_Uniform1(Player");
    if (tables.hair.contains(name)) {
        look.hair = name;
        show(made, makePerson(look)->hair, "Person", {});
        return true;
    }
    if (name != "face" || !tables.faces.contains(folder))
        return false;
    look.face = folder;
    show(made, makePerson(look)->face, "Face", {});
    return true;
}

// Before the things: bears and skeletons are among those too, but stand still.
static const bool joined = (Resources::addSource(5, makeBody), Resources::addSource(5, makeHeadPart), true);
