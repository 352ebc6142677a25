/*
 * Draws the view in a mirror with a second camera that copies the main one and reflects about the
 * mirror's plane. onLateStep decides whether somebody is looking, makes the camera at the first
 * look and refreshes its settings while the look lasts. setUpTexture joins that camera to the
 * surface's materials, so it needs both to exist. onDisable takes it all down again.
 */
#include "effects/mirror_reflection.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"

static const Register<MirrorReflection> type("MirrorReflection", [](Fields<MirrorReflection>& it) {
    it.field("m_TextureSize", &MirrorReflection::m_TextureSize);
    it.field("m_ClipPlaneOffset", &MirrorReflection::m_ClipPlaneOffset);
    it.field("m_ReflectLayers", &MirrorReflection::m_ReflectLayers);
    it.lateOrder(1000);                        // once the camera stands still
});

constexpr float Worthwhile = 18, Deep = 60;    // metres; a mirror draws the town once more, or the near part of it

/// What has no look of its own becomes plain glass.
void MirrorReflection::setUpTexture() {
    // Built again only if there is none or m_TextureSize has changed.
    if (m_MirrorTexture && m_MirrorTexture->width == m_TextureSize) return;
    m_MirrorTexture = std::make_shared<Texture>();
    m_MirrorTexture->name = "__MirrorReflection" + std::to_string(object()->id());
    m_MirrorTexture->width = m_MirrorTexture->height = m_TextureSize;
    reflection_->target = m_MirrorTexture;
    auto surface = object()->get<Renderer>();
    if (surface->shared.empty()) {
        surface->shared = {std::make_shared<Material>()};
        // Naming the picture here, even empty, lets the loop below find this material too.
        surface->shared[0]->setPicture("_ReflectionTex", nullptr);
    }
    for (auto& material : surface->shared)
        if (material && material->has("_ReflectionTex")) material->setPicture("_ReflectionTex", m_MirrorTexture);
}

void MirrorReflection::onLateStep() {
    auto eye = Camera::main();
    auto surface = object()->get<Renderer>();
    Vec3 way = eye ? eye->object()->position() - object()->position() : Vec3{};
    // The dot product is above 0 only for an eye on the upper side.
    bool looked = eye && surface && surface->seen() && dot(way, object()->up()) > 0 && length(way) < Worthwhile;
    if (!looked) {
        // Switched off but kept, so the next look needs no new camera.
        if (reflection_) reflection_->setEnabled(false);
        return;
    }
    if (!reflection_) reflection_ = makeObject("Mirror Refl Camera id" + std::to_string(object()->id()), Ref<Object>(object()))->add<Camera>();
    reflection_->setEnabled(true);
    setUpTexture();
    auto [at, turn] = eye->object()->drawn();
    // It stands exactly where the eye is; the reflection comes from the plane set last.
    reflection_->object()->setPose(at, turn);
    Vec2 screen = eye->size();
    // Without a fixed aspect the screen decides: 1920 by 1080 gives about 1.78.
    reflection_->aspect = eye->aspect > 0 ? eye->aspect : screen.x / screen.y;
    reflection_->fieldOfView = eye->fieldOfView;
    reflection_->farPlane = std::min(eye->farPlane, Deep);
    reflection_->layerDistances = eye->layerDistances;
    reflection_->showsSky = eye->showsSky;
    reflection_->background = eye->background;
    reflection_->counts = false;
    reflection_->layers = m_ReflectLayers & ~(1u << 4);
    reflection_->mirror = {object()->position() + object()->up() * m_ClipPlaneOffset, object()->up()};
}

void MirrorReflection::onDisable() {
    if (reflection_) reflection_->object()->destroyNow();
    if (auto surface = object()->get<Renderer>())
        for (auto& material : surface->shared)
            if (material && material->has("_ReflectionTex")) material->setPicture("_ReflectionTex", nullptr);
    // Must be emptied along with the camera: otherwise setUpTexture would return early and the
    // next camera would get no target.
    m_MirrorTexture = nullptr;
}
