/*
 * Small independent components for a character's face. One hands its number to the character, one
 * flips renderers for a tenth of a second, and one gets a character going again if the body has
 * strayed from where it stands. They share no state; each finds what it works on among its parents
 * or children.
 */
#include "looks/face_parts.hpp"

#include "combat/condition.hpp"
#include "looks/chara_make_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"

static const Register<FaceNum> face("FaceNum", [](Fields<FaceNum>& it) {
    it.field("num", &FaceNum::num);
    it.field("Dummy", &FaceNum::Dummy);
});
static const Register<MeshBlink> blink("MeshBlink", [](Fields<MeshBlink>& it) { it.handler("BlinkBack", &MeshBlink::BlinkBack); });
static const Register<IsRenderedFace> seen("IsRenderedFace");

// ---- Which face it is ----

void FaceNum::onWake() {
    // Dressing::GetFaceType falls back to this copy when it finds no marker on the face.
    if (auto who = Dummy ? nullptr : object()->inParents<CharacterStatus>(true)) who->FaceNum = num;
}

void FaceNum::onEnable() {
    if (Dummy && CharaMakeManager::Instance) object()->destroy();
}

// ---- A blink ----

void MeshBlink::onStart() {
    renderers = object()->allInChildren<Renderer>();
    flip();
    later("BlinkBack", 0.1f);
}

void MeshBlink::BlinkBack() {
    flip();
    // The second flip has undone the first, so the component has nothing left to do.
    destroy();
}

void MeshBlink::flip() {
    for (auto& one : renderers)
        if (one) one->setEnabled(!one->enabled());     // some may be gone by the second time
}

// ---- A face comes into view ----

void IsRenderedFace::onWake() {
    animator = object()->inParents<Animator>(true);
    ai = object()->inParents<CharacterAI>(true);
    controller = object()->inParents<RigidbodyCharacterController>(true);
    if (!animator) return logError("Animator取得失敗");
    hips = animator->bone(Bone::Hips);
}

void IsRenderedFace::onSeen() {
    constexpr float astray = 0.5f;                     // metres between the hips and where the body stands
    if (!ai || !hips || isFallen(*ai)) return;
    // With the mesh switched off, the root goes off as well and nobody is woken.
    if (ai->Mesh && !ai->Mesh->active()) {
        if (ai->Root) ai->Root->setActive(false);
        return;
    }
    // Height does not count: hips at (0.2, 1.0, 0.6) are astray because 0.6 exceeds 0.5, while
    // (0.2, 1.0, 0.4) are not.
    Vec3 away = animator->object()->toLocal(hips->position());
    if (std::abs(away.x) <= astray && std::abs(away.z) <= astray) return;
    if (ai->enabled()) ai->CharaView(true);
    if (controller) controller->setEnabled(true);
}
