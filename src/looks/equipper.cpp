/*
 * Hangs a skinned thing on a wearer and lets it bend with the wearer's skeleton. Equip keeps the
 * wearer's bones by name, collects the bones that only the thing has, moves those under the
 * wearer's and then rebinds the renderer from the wearer's root. The order matters, because the
 * own bones must already hang below that root when the rebind looks for names.
 */
#include "looks/equipper.hpp"

#include "platform/animation.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"

#include <set>

static const Register<Equipper> equipment("Equipper", [](Fields<Equipper>& it) { it.field("equipmentRenderer", &Equipper::equipmentRenderer); });

void Equipper::Equip(Ref<Object> bodyRoot, std::map<std::string, Ref<Object>> bodyBones) {
    BodyBones = std::move(bodyBones);
    RebindToBody();
    TransplantUniqueEquipmentBones();
    if (object()->parent() != bodyRoot) object()->setParent(bodyRoot, Object::Keep::Local);
    if (!equipmentRenderer) return;
    auto body = bodyRoot->inParents<Animator>(true);
    equipmentRenderer->root = body ? body->object() : bodyRoot;        // finds all its bones by name from now on
    equipmentRenderer->rebind();
}

void Equipper::RebindToBody() {
    if (!equipmentRenderer) return;
    for (auto& bone : equipmentRenderer->bones())
        if (bone && !BodyBones.contains(bone->name())) UniqueBones[bone->name()] = bone;
}

/// Each branch of own bones goes under the wearer's bone that has the name of its parent.
void Equipper::TransplantUniqueEquipmentBones() {
    std::set<std::string> moved;
    for (auto& [name, bone] : UniqueBones) {
        if (moved.contains(name)) continue;
        // Climbs past other own bones: with Hips > tail1 > tail2, either tail leads to Hips, and
        // the whole branch moves from there once.
        auto above = bone->parent();
        while (above && !BodyBones.contains(above->name())) above = above->parent();
        if (!above) {
            logWarning(name + "は体に対応するボーンを持っていません");
            continue;
        }
        // Taken before the loop, because setParent below takes branches away from this bone.
        auto branches = above->children();
        for (auto& branch : branches) {
            if (!branch || !UniqueBones.contains(branch->name())) continue;
            branch->visit([&](const Object& one) {
                moved.insert(one.name());
                return true;
            });
            branch->setParent(BodyBones[above->name()], Object::Keep::Local);
        }
    }
}

void Equipper::onDestroy() {
    // After the transplant these hang on the wearer, so they would outlive the thing.
    for (auto& [name, bone] : UniqueBones)
        if (bone) bone->destroy();
}
