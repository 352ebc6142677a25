/*
 * Makes faces and hair from numbered resources, hangs them on a head and ties their skinned shapes
 * to the skeleton there. A made part carries a marker with its number, by which later calls find
 * it again and tell which one it is. A part has to be parented before it is fitted, because the
 * fitting looks upwards for the body. Bodies with PersonLooks take another path: their hair object
 * stays, and only the wanted look changes.
 */
#include "looks/dressing.hpp"
#include "looks/equipper.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/material_change_color_info.hpp"
#include "looks/outfit_ability.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "shapes/person_objects.hpp"

// Faces and hair. Both are cut for the very head that wears them, so they have no pose of their own.

static void show(Object& part, bool on) {
    for (auto& shape : part.allInChildren<Renderer>(true)) shape->setEnabled(on);
}

/// Bends with the bones of the body that it hangs on now.
static void bind(Object& part) {
    // The part must already hang on the body. Without an Animator above, it only gets its pose
    // reset.
    auto body = part.inParents<Animator>(true);
    part.setLocalPose({}, {});
    if (!body) return;
    for (auto& shape : part.allInChildren<SkinnedShape>(true)) {
        std::map<std::string, Ref<Object>> bones;
        // Names that the body lacks stay out of the map, which is how Equipper knows the part's
        // own bones.
        for (auto& name : shape->mesh ? shape->mesh->bones : std::vector<std::string>())
            if (auto bone = body->object()->findBelow(name)) bones[name] = bone;
        shape->root = {};                              // whoever had it on before keeps their bones
        shape->rebind();
        auto fit = shape->object()->get<Equipper>();
        if (!fit) fit = shape->object()->add<Equipper>();
        fit->equipmentRenderer = shape;
        fit->Equip(shape->object()->parent(), bones);
    }
}

// "a/b/c" gives "c". Without a slash rfind gives npos, npos + 1 wraps to 0, and the whole text
// stays.
static std::string lastWord(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// ---- Faces ----

Ref<Object> Dressing::MakeFaceObj(int chara, int face) {
    auto original = Resources::object(LookData::FaceRes[chara == 0 ? 0 : 1][face]);
    auto made = original ? copy(original) : nullptr;
    if (!made) return {};
    // GetFaceTrm looks for a child of the head with exactly this name.
    made->setName("face");
    made->add<::FaceNum>()->num = face;
    return made;
}

void Dressing::SetFacePos(Ref<Object> face, const std::string&, int, int) {
    if (face) bind(*face);
}

// A marker found below the body wins over the number that the character keeps.
int Dressing::GetFaceType(Ref<Object> body) {
    if (!body) return 0;
    if (auto face = body->inChildren<::FaceNum>(true)) return face->num;
    auto who = body->inParents<CharacterStatus>(true);
    return who ? GetFaceType(who) : 0;
}

int Dressing::GetFaceType(Ref<CharacterStatus> who) {
    if (!who) return 0;
    auto face = GetFaceTrm(who);
    if (auto marker = face ? face->get<::FaceNum>() : nullptr) return marker->num;
    return who->FaceNum;
}

Ref<Object> Dressing::GetFaceTrm(Ref<CharacterStatus> who) {
    auto animator = who ? who->object()->get<Animator>() : nullptr;
    // Headtrm goes before the animator's head bone. If the head has no child called "face", the
    // head itself is returned, so callers still get a place to hang things.
    auto head = who && who->Headtrm ? who->Headtrm : animator ? animator->bone(Bone::Head) : nullptr;
    auto face = head ? head->find("face") : nullptr;
    return face ? face : head;
}

// ---- Hair ----

static Ref<Object> hairOn(Object& body) {
    auto marker = body.inChildren<HairScript>(true);
    return marker ? marker->object() : nullptr;
}

Ref<Object> Dressing::MakeHairObj(int chara, int number) {
    // Body 0 reads the first table, any other number the second. A number without hair has an
    // empty path and makes nothing.
    auto& path = LookData::HairResStrs[chara == 0 ? 0 : 1][number];
    auto original = path.empty() ? nullptr : Resources::object(path);
    auto made = original ? copy(original) : nullptr;
    if (made) made->add<HairScript>()->Num = number;
    return made;
}

/// People's hair grows anew on their own head; the old one stays until then.
Ref<Object> Dressing::ChangeHair(Ref<Object> body, int number, int chara, int faceType, bool replace) {
    auto who = body ? body->get<CharacterStatus>() : nullptr;
    if (chara < 0) chara = who ? who->Sex : 1;
    // Asked before anything is touched, so a number without hair leaves the old hair on.
    if (LookData::HairResStrs[chara == 0 ? 0 : 1][number].empty()) return {};
    auto name = lastWord(LookData::HairResStrs[chara == 0 ? 0 : 1][number]);
    auto worn = hairOn(*body);
    auto looks = body->get<PersonLooks>();
    if (looks && worn && replace) {
        // Starts from the wanted look, so that only the hair differs and the outfit and the rest
        // stay as chosen.
        PersonLook look = looks->wanted();
        look.hair = name;
        worn->setName(name);
        worn->get<HairScript>()->Num = number;
        looks->wear(look);
        return worn;
    }
    auto fresh = MakeHairObj(chara, number);
    auto face = who ? GetFaceTrm(who) : nullptr;
    // Without a face to hang it on, the new hair goes back to the caller unparented and the old
    // one stays.
    if (!fresh || !face) return fresh;
    if (worn && replace) worn->destroy();
    fresh->setActive(true);
    fresh->setParent(face, Object::Keep::Local);
    SetHairPos(fresh, number, chara, faceType);
    return fresh;
}

void Dressing::SetHairPos(Ref<Object> hair, int, int, int) {
    if (!hair) return;
    bind(*hair);
    auto looks = hair->inParents<PersonLooks>(true);
    // Only ever shows: under an outfit that leaves no room, the renderers stay as they were.
    if (looks && LeavesRoom(looks->wanted().outfit, EditType::Hair)) show(*hair, true);
}

void Dressing::VisibleHair(Ref<Object> body, bool visible, int) {
    if (auto hair = body ? hairOn(*body) : nullptr) show(*hair, visible);
}

void Dressing::VisibleHairSentai(Ref<Object> body, bool visible, int chara) {
    if (!body) return;
    auto who = body->get<CharacterStatus>();
    if (chara < 0) chara = who ? who->Sex : 0;
    // Works the other way round from the hair: the outfit's own accessory is on while the hair is
    // hidden. This happens whether or not the outfit has HidesHair, which decides only about the
    // hair below.
    if (auto info = body->get<MaterialChangeColorInfo>(); info && info->HairAcce) info->HairAcce->setActive(!visible);
    if (OutfitAbility::worn(*body, OutfitAbility::HidesHair)) VisibleHair(body, visible, chara);
}

void Dressing::ChangeHairColorSyujutsu(Ref<Object> body) {
    if (!body) return;
    auto hair = body->inChildren<HairScript>(true);
    auto strands = hair ? hair->object()->inChildren<Renderer>(true) : nullptr;
    auto cap = body->inChildren<BoushiScript>(true);
    auto shape = cap ? cap->object()->get<Renderer>() : nullptr;
    if (!strands || strands->shared.empty() || !shape) return;
    // The first material of the hair sets the colour. Of the cap, only materials with "Hair" in
    // their names take it, so the cloth keeps its own.
    Colour colour = strands->shared[0]->colour();
    for (int i = 0; i < shape->materialCount(); i++)
        if (contains(shape->shared[static_cast<size_t>(i)]->name, "Hair")) shape->material(i)->setColour(colour);
}
