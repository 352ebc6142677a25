#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class AnimeRotate;
class Renderer;
class Veil;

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

/// Faces the camera and turns like a wheel meanwhile.
class BillBoardRotate : public BillBoard {
public:
    float speed = 0.7f, RotateLimit = 359.9f;          ///< of 130 degrees a second; how far it turns
    bool  loop = true, reverse = false;                ///< on and on, or back at each end

    void onPhysicsStep() override;

private:
    float angle_ = 0;
};

/// A label that faces one camera and fades with its distance.
class BillboardController : public Component {
public:
    float       minFadeDist = 5, maxfadeDist = 10;     ///< metres: full until here, gone beyond
    Ref<Object> CamTrm;
    Ref<Veil>   Group;

    void GiveCam(Ref<Object> camera);

private:
    Routine LookAndFade();
};

/// Turns slowly about its own axis.
class TransformRotator : public Component {
public:
    float rotateSpeed = 0.2f;                          ///< degrees a second

    void onStep() override;
};

/// Lets things move only while somebody sees its object.
class IsRenderEnableON : public Component {
public:
    Ref<AnimeRotate>            mAnimeRotate;
    std::vector<Ref<AnimeMove>> mAnimeMove;
    std::vector<Ref<BillBoard>> mBillBoard;

    void onSeen() override { Switch(true); }
    void onUnseen() override { Switch(false); }

private:
    void Switch(bool on);
};
