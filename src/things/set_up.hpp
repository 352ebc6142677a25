#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>

// Small helpers for whoever sets up a scene.

/// A sign that can be read from everywhere: its front looks at the camera.
class CanvasObjRotate : public Component {
public:
    void onStep() override;
};

/// Takes away what one copy of a shared template does not need.
class DestroySelectObj : public Component {
public:
    Ref<Component> DestroyScript;
    Ref<Object>    DestroyObj;

    void onWake() override;
};

/// Where the middle of what one sees is, for things whose origin lies elsewhere.
class PivotCenterSearch : public Component {
public:
    Vec3 pos;

    void onStart() override;
};

/// How tools write this object's name. The game does not read it.
class PrettyObject : public Component {
public:
    Colour      backgroundColor, textColor;
    std::string font, fontStyle, alignment;
    int         fontSize = 12;
    bool        textDropShadow = false;
};

/// Marks by which tools and scenes find an object.
class Gizmo : public Component {};
class Dummy : public Component {};
