#pragma once
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "town/town_side.hpp"

class Camera;
class CameraController;
class CameraHandler;
class Object;
struct RayHit;

/// The view of the player: behind the body, behind a vehicle, on somebody's face; looking about and choosing things by finger.
class TownCamera : public TownSide<TownCamera> {
public:
    struct RaycastHitDistanceComparer { int operator()(const RayHit& a, const RayHit& b) const; };

    static inline bool CameraForDriveSet = true, TouchRig_LookJoyStickON = false;

    Ref<Camera>           mainCamera, m_Camera;
    Ref<Object>           m_CameraBehind;
    Ref<CameraController> m_CameraController;
    Ref<CameraHandler>    m_CameraHandler;
    bool  PoseModeCamera = false;

    void CameraStateReset();
    void CameraChangeBehind(bool roll);
    void CameraResetFromBehind();
    void CameraChangeVehicleBehind(bool on);
    void CameraChangeLookatTarget(Ref<Object> target, float distance, Vec3 offset = {});
    void CameraReset();
    void CameraOFF();
    void CameraChangeFreeFall();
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
