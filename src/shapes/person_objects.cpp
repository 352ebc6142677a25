/*
 * Turns a made person into a tree of objects, bones first and then the skinned parts on body and
 * head, and later changes those parts when the look changes. Building and changing both go through
 * drawAll, which finds parts by name, so the name decides between a new object and a new mesh in
 * an old one. A wish for another look waits in wanted_ until its person is ready. The two resource
 * sources at the end build whole outfits and single head parts from paths.
 */
#include "platform/animation/clip.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"

static void show(Object& object, const MeshRef& mesh, const char* shader, Ref<Object> body) {
    auto shape = object.add<SkinnedShape>();
    auto material = std::make_shared<Material>();
    material->name = object.name();
    material->shader = shader;
    shape->mesh = mesh;
    shape->root = body;
    shape->shared = {material};
    auto first = body ? body->find("Mesh") : nullptr;                       // new hair is drawn like the body that it comes on
    if (auto drawn = first ? first->get<SkinnedShape>() : nullptr) shape->outline = drawn->outline;
}

/// The part of that name, made if there is none yet; without a mesh it goes.
static Ref<Object> draw(Ref<Object> parent, Ref<Object> body, const std::string& name, const MeshRef& mesh, const char* shader = "Person") {
    auto object = parent->find(name);
    if (!mesh) {
        if (object) object->destroy();
        return {};
    }
    if (!object) {
        object = makeObject(name, parent);
        show(*object, mesh, shader, body);
    } else if (auto shape = object->get<SkinnedShape>()) {
        // The object stays with its material and outline; only its mesh is changed.
        shape->mesh = mesh;
        shape->rebind();
    }
    return object;
}

static void drawAll(Ref<Object> body, const Person& person, const std::string& hair, Ref<Object> head, bool bareHead) {
    // Mesh has to come first: the skirt and worn things become its children, and show() takes
    // their outline from it.
    auto mesh = draw(body, body, "Mesh", person.body);
    mesh->get<SkinnedShape>()->farMeshes = {person.middle, person.far};
    draw(mesh, body, "Skirt", person.skirt);
    for (const Person::Worn& worn : person.worn) draw(mesh, body, worn.name, worn.mesh);
    auto face = head->find("face");
    bool onFace = face && face->find("pupil");             // some costumes move them there
    auto eyes = head->find("eyes");
    // An eyes object is made only if the pupil is not on the face and the head has no eyes yet, so
    // drawing again finds the first one.
    draw(onFace ? face : eyes ? eyes : makeObject("eyes", head), body, "pupil", person.pupils, "Pupils");
    if (!bareHead) draw(draw(head, body, "face", person.face, "Face"), body, hair, person.hair);
}

Ref<Object> makeSkeleton(const Person& person, Ref<Object> parent) {
    std::vector<Ref<Object>> made;
    for (auto& bone : person.bones) {
        // Parents must stand before their children in the list, as each bone looks up its parent
        // among those already made.
        auto object = makeObject(bone.name, bone.parent < 0 ? parent : at(made, bone.parent));
        // Bones are listed in the body's space, objects need the step from their parent: a bone at
        // 1.4 below one at 1.1 is set .3 up.
        object->setLocalPosition(bone.parent < 0 ? bone.at : bone.at - person.bones[static_cast<size_t>(bone.parent)].at);
        made.push_back(object);
    }
    return at(made, 0);
}

void buildBody(Object& body, const PersonLook& look, bool bareHead, const char* root) {
    // Static, so only the first body starts the reading; a future thrown away here would wait for
    // its thread in its destructor.
    static const auto motions = std::async(std::launch::async, [] { Motions::all(); });        // read before anybody wakes
    PersonRef person = makePerson(look);
    Ref<Object> self(&body);
    auto hips = makeSkeleton(*person, makeObject(root, self));
    drawAll(self, *person, look.hair, hips->findBelow("Head"), bareHead);
    // The root of the bones was made before the mesh, which therefore has to be moved to the
    // front.
    self->find("Mesh")->setIndexInParent(0);
    body.add<Animator>();

    auto looks = body.add<PersonLooks>();
    looks->look = look;
    looks->places = person->places;
    // From the body's space to that of the bone it hangs on; every place must name one of the
    // person's bones.
    for (auto& place : looks->places)
        place.at -= std::find_if(person->bones.begin(), person->bones.end(), [&](auto& bone) { return bone.name == place.bone; })->at;
}

static const Register<PersonLooks> type("PersonLooks", [](Fields<PersonLooks>& it) {
    it.field("look", &PersonLooks::look);
    it.field("places", &PersonLooks::places);
});

const Person::Place* PersonLooks::place(const std::string& name) const {
    auto found = std::find_if(places.begin(), places.end(), [&](auto& one) { return one.name == name; });
    // Points into `places`, so it holds only until that list changes.
    return found == places.end() ? nullptr : &*found;
}

void PersonLooks::wear(const PersonLook& wanted) {
    // An earlier change must end first: each routine empties wanted_ when it is done, and a second
    // one would find nothing there.
    stopRoutines();
    wanted_ = wanted;
    start(change(makePersonLater(wanted)));
}

bool isMade(const std::shared_future<PersonRef>& person) {
    return World::headless() || person.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// Holding the future keeps the person alive, so wearNow gets it from makePerson without making it
// again.
Routine PersonLooks::change(std::shared_future<PersonRef> made) {
    while (!isMade(made)) co_await nextFrame();
    wearNow(*std::exchange(wanted_, {}));
}

void PersonLooks::wearNow(const PersonLook& wanted) {
    auto head = object()->findBelow("Head");
    auto face = head->find("face");
    // Renamed while `look` still knows the old hair: drawAll then finds the object under the new
    // name and swaps its mesh, instead of adding a second head of hair.
    if (auto hair = face && wanted.hair != look.hair ? face->find(look.hair) : Ref<Object>()) hair->setName(wanted.hair);
    look = wanted;
    drawAll(Ref<Object>(object()), *makePerson(look), look.hair, head, false);
}

/// "CharaPlayerBoy/Boku_Jaji(Player": every outfit is a body to copy.
static bool makeBody(const std::string& path, Object& made) {
    const auto& outfits = tailor::Tables::read().outfits;
    auto        outfit = outfits.find(path);
    if (outfit == outfits.end()) return false;
    buildBody(made, outfit->second.wearer, outfit->second.bareHead, outfit->second.root.c_str());
    return true;
}

/// "CharaMakeGirl/Hair/Girl_HairLong1_hnum7" and "CharaMakeGirl/FaceAoi/face": whoever puts them on a head gives them its body as root.
static bool makeHeadPart(const std::string& path, Object& made) {
    const auto& tables = tailor::Tables::read();
    bool        girl = path.starts_with("CharaMakeGirl/");
    if (!girl && !path.starts_with("CharaMakeBoy/")) return false;
    // "CharaMakeGirl/FaceAoi/face" has slashes at 13 and 21, which gives "face" and "FaceAoi".
    // With a single slash `before` is npos, and npos + 1 wraps to 0, so the folder is all that
    // stands before the slash.
    size_t      last = path.rfind('/'), before = path.rfind('/', last - 1);
    std::string name = path.substr(last + 1), folder = path.substr(before + 1, last - before - 1);
    PersonLook  look = PersonLook::wearing(girl ? "CharaPlayerGirl/vovuziItokoBody(Player" : "CharaPlayerBoy/Boku_Uniform1(Player");
    if (tables.hair.contains(name)) {
        look.hair = name;
        show(made, makePerson(look)->hair, "Person", {});
        return true;
    }
    if (name != "face" || !tables.faces.contains(folder)) return false;
    look.face = folder;
    show(made, makePerson(look)->face, "Face", {});
    return true;
}

// Before the things: bears and skeletons are among those too, but stand still.
static const bool joined = (Resources::addSource(5, makeBody), Resources::addSource(5, makeHeadPart), true);
