#pragma once
#include "platform/picture.hpp"
#include "platform/ui/widget.hpp"

/// Shows what a camera sees, as sharp as the screen: a map, a mirror, somebody far away.
class CameraImage : public Widget {
public:
    Ref<Camera> camera;                        ///< draws for this place alone while it is shown
    float       corners = 0;                   ///< their radius

    void onEnable() override { aim({256, 256}); }       ///< until its place is known
    void onDisable() override;
    void paint(Painter& painter, const Spot& spot) override;

private:
    void aim(Vec2 pixels);
    std::shared_ptr<Texture> picture_;
};
