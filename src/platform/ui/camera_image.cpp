/*
 * Gives a camera a texture of its own to draw into and paints that texture as a widget. The first
 * size is provisional; each paint fits it to the pixels the place really covers.
 */
#include "platform/ui/camera_image.hpp"

#include "platform/ui/canvas.hpp"

static const Register<CameraImage, Widget> type("CameraImage", [](Fields<CameraImage>& it) {
    it.field("camera", &CameraImage::camera);
    it.field("corners", &CameraImage::corners);
});

/// A new size takes a new picture.
void CameraImage::aim(Vec2 pixels) {
    // At least one pixel each way, so a place of no size still makes a valid texture.
    int width = std::max(int(std::lround(pixels.x)), 1), height = std::max(int(std::lround(pixels.y)), 1);
    if (!picture_ || picture_->width != width || picture_->height != height) {
        picture_ = std::make_shared<Texture>();
        picture_->name = name();
        picture_->width = width;
        picture_->height = height;
    }
    if (camera) camera->target = picture_;
}

void CameraImage::onDisable() {
    // A target that somebody else has set in the meantime is left alone.
    if (camera && camera->target == picture_) camera->target = nullptr;
}

void CameraImage::paint(Painter& painter, const Spot& spot) {
    aim(spot.size * Canvas::unit());          // while it slides in, too
    if (camera && camera->active()) painter.picture(spot.area(), corners, picture_);
}
