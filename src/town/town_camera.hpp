#pragma once
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "town/town_side.hpp"

class Camera;
class CameraController;
class CameraHandler;
class Object;
struct RayHit;

/// Which camera shows the player: their own, which follows them, that of a wild ride, or a look at what is served. Looking about and
/// choosing things by finger. Cars and motorbikes bring a camera of their own.
class TownCamera : public TownSide<TownCamera> {
public:
    struct RaycastHitDistanceComparer { int operator()(const RayHit& a, const RayHit& b) const; };

    static inline bool TouchRig_LookJoyStickON = false;

    Ref<Camera>           mainCamera, m_Camera;
    Ref<Object>           m_CameraBehind;
    Ref<CameraController> m_CameraController;
    Ref<CameraHandler>    m_CameraHandler;

    void FollowWildRide();                             ///< in every frame: as long as the player is on one
    void CameraChangeLookatTarget(Ref<Object> target);
    void CameraReset();                                ///< from there back to the player
    void CameraSpeedSet(float x, float y);
    void TouchRig_LookJoySickONOFF(bool on);
    void TouchRig_LookActive(bool show);
    void SetDragThreshold(int pixels);
    void SetDragThreshold_ScrollView();
    static bool IsUiHit(Vec2 point);

protected:
    void TapSelectProps();

private:
    float TapDeadline = 0;
};
