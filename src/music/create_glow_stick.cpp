/*
 * Builds a flat glow stick as a child object on starting and turns it about its upright axis
 * towards the camera at every late step. The mesh is made once from width and height and the
 * colour is put on the material once, so later changes to these fields do not show.
 */
#include "music/create_glow_stick.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"

static const Register<CreateGlowStick> type("CreateGlowStick", [](Fields<CreateGlowStick>& it) {
    it.field("height", &CreateGlowStick::height);
    it.field("width", &CreateGlowStick::width);
    it.field("color", &CreateGlowStick::color);
});

/// Four rows of two corners: the lower cap's end, both seams, the upper cap's end. Caps are narrower and so look round.
static MeshRef stickOf(float width, float height) {
    constexpr uint32_t shines = 0x00ffffff;            // by itself, at any hour
    // With width 0.35 and height 0.75 the rows lie at -1.1, -0.75, 0.75 and 1.1, and the caps
    // narrow from 0.35 to about 0.16 on either side.
    const Vec2 rows[] = {{width * 0.45f, -height - width}, {width, -height}, {width, height}, {width * 0.45f, height + width}};
    auto mesh = std::make_shared<Mesh>();
    mesh->name = "GlowStick";
    for (auto [x, y] : rows)
        for (float side : {-1.f, 1.f}) {
            Vertex corner;
            corner.at = {side * x, y, 0};
            corner.normal = -Forward;
            corner.colour = shines;
            mesh->vertices.push_back(corner);
        }
    // Two triangles fill the strip between neighbouring rows. Row 2 uses corners 4 to 7, the last
    // of the eight.
    for (uint32_t row = 0; row < 3; row++)
        for (uint32_t corner : {0, 2, 1, 1, 2, 3}) mesh->indices.push_back(row * 2 + corner);
    mesh->pieces = {{Surface::Solid, 0, static_cast<uint32_t>(mesh->indices.size())}};
    mesh->measure();
    return mesh;
}

void CreateGlowStick::onStart() {
    stick_ = makeObject("GlowStick", object());
    stick_->setLocalPose({}, {});
    auto shape = stick_->add<Shape>();
    shape->mesh = stickOf(width, height);
    // A material of its own, so colouring this stick leaves others as they are.
    shape->shared = {std::make_shared<Material>()};
    shape->shared[0]->setColour(color);
    shape->castsShadow = false;
}

void CreateGlowStick::onLateStep() {
    auto camera = Camera::main();
    if (!stick_ || !camera) return;
    // Points from the camera to the stick: the corners' normals look backwards, so turning the
    // stick along this way brings its front to the camera.
    Vec3 way = stick_->position() - camera->object()->position();
    stick_->setAngles({0, std::atan2(way.x, way.z) * 57.29578f, 0});
}
