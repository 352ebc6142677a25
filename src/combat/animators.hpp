#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class Renderer;

// Small movements of scenery.

/// Bobs up and down, or goes round in an ellipse.
class AnimeMove : public Component {
public:
    Vec3  direction{0, 1, 0}, Poffset;
    float length = 0.5f, interval = 2;                 ///< metres, and seconds for all of it
    float delay = 0;                                   ///< seconds before it begins

    void StartMoving() { setEnabled(true); }

    void onStart() override;
    void onPhysicsStep() override;

private:
    Vec3  base_;
    float elapsed_ = 0;
};

/// Swells and shrinks.
class AnimeScale : public Component {
public:
    float MinSize = 0.1f, MaxSize = 1;
    float spd = 1.5f;                                  ///< of its size, in a second
    bool  SlowMax = true;                              ///< it lingers when it is large

    void onStep() override;

private:
    bool growing_ = true;
};

/// Shows one of several looks after another.
class AnimeMeshEnable : public Component {
public:
    std::vector<Ref<Renderer>> meshrs;
    float spd = 1;                                     ///< looks a second

    void onPhysicsStep() override;

private:
    float  count_ = 0;
    size_t shown_ = 0;
};

/// Faces the camera, upright unless told otherwise; costs nothing while nobody sees it.
class BillBoard : public Component {
public:
    bool XFixed = false, YFixed = true, ZFixed = false;        ///< these of its own coordinates it looks at

    void onPhysicsStep() override { Face(*object()); }
    void onSeen() override { setEnabled(true); }
    void onUnseen() override { setEnabled(false); }

protected:
    void Face(Object& turned) const;
};

/// Turns what it hangs on.
class BillBoardParent : public BillBoard {
public:
    void onPhysicsStep() override;
};
