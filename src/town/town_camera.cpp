/*
 * Decides which camera shows the town and how fingers move or use the view. The follower in
 * m_CameraController normally steers the main camera; a wild ride or a look at a target takes over
 * by disabling it, and has to hand it back without disturbing the other. Touch looking goes
 * through either a stick or a trackpad, chosen by one flag. Taps in the character editor are
 * turned into rays that pick a prop.
 */
#include "town/town_camera.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/markers.hpp"
#include "platform/animation.hpp"
#include "platform/contains.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/cameras.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "ui/resolution_manager.hpp"

// ---- The fixed view from behind, for the wild rides ----

static void take(const Ref<Camera>& main, const Ref<CameraController>& follower, const Ref<Object>& behind, bool fromBehind) {
    // Follower, main camera and rear camera change over together, so that one view draws and the
    // MainCamera tag lies on it. The main camera is disabled as a component, while the rear one is
    // switched as a whole object, which is what FollowWildRide and CameraReset ask about.
    if (follower) follower->setEnabled(!fromBehind);
    if (main) {
        main->setEnabled(!fromBehind);
        main->object()->setTag(fromBehind ? "SubCamera" : "MainCamera");
    }
    behind->setTag(fromBehind ? "MainCamera" : "SubCamera");
    behind->setActive(fromBehind);
}

void TownCamera::FollowWildRide() {
    auto& player = TownPlayer::now().m_Character;
    if (!m_CameraBehind || !player) return;
    bool wild = PlayerView::onWildRide(*player);
    // Leaves unless something has changed: the ride goes on with the same body, or there is no
    // ride and the rear camera is already off. A new body during a ride has a different parent and
    // gets the camera attached afresh.
    if (wild ? m_CameraBehind->parent() == player : !m_CameraBehind->active()) return;
    m_CameraBehind->setParent(wild ? player : Ref<Object>());
    if (wild) {
        auto body = player->get<Animator>();
        auto head = body ? body->bone(Bone::Head) : Ref<Object>();
        // Two units above and three behind, in the body's own directions. An unturned body at (10,
        // 0, 10) puts the camera at (10, 2, 7). As a child of the body it then moves along without
        // further work.
        m_CameraBehind->setPose(player->position() + player->rotation() * Vec3{0, 2, -3}, player->rotation());
        m_CameraBehind->lookAt(head ? head->position() : player->position());
        // Only the tilt to the side is cleared, so the view sits straight relative to the body;
        // the aim at the head remains.
        Vec3 level = m_CameraBehind->localAngles();
        m_CameraBehind->setLocalAngles({level.x, level.y, 0});
    }
    take(m_Camera, m_CameraController, m_CameraBehind, wild);
}

// ---- A look at what is served ----

static Ref<CameraLookAtTargetFreeze> stareOf(const Ref<Camera>& camera) {
    return camera ? camera->object()->get<CameraLookAtTargetFreeze>() : Ref<CameraLookAtTargetFreeze>();
}

void TownCamera::CameraChangeLookatTarget(Ref<Object> target) {
    auto stare = stareOf(m_Camera);
    if (!stare) return;                                // the view stays with the player
    // The follower has to stop first, or both would move the same camera.
    if (m_CameraController) m_CameraController->setEnabled(false);
    stare->target = target;
    stare->Zoom_offset = {stare->Zoom_offset.x, 0.8f, -0.5f};
    stare->speed = 0.8f;
    stare->setEnabled(true);
}

void TownCamera::CameraReset() {
    auto stare = stareOf(m_Camera);
    // Only a look that is really running is ended, so a call at any other time changes nothing.
    if (!stare || !stare->enabled()) return;
    stare->setEnabled(false);
    // While driving or on a wild ride the follower was not in charge, and enabling it here would
    // set it against that view.
    bool elsewhere = TownVehicles::now().DriveModeNow || (m_CameraBehind && m_CameraBehind->active());
    if (m_CameraController && !elsewhere) m_CameraController->setEnabled(true);
}

// ---- Looking about by thumb ----

void TownCamera::CameraSpeedSet(float x, float y) {
    TouchControls::setScale("Mouse X", x);
    TouchControls::setScale("Mouse Y", y);
    SaveGameManager::CameraSpeedX = x;
    SaveGameManager::CameraSpeedY = y;
}

void TownCamera::TouchRig_LookJoySickONOFF(bool on) {
    // Must come before TouchRig_LookActive, which reads the flag to choose between stick and
    // trackpad. The speeds are set back to fixed values either way, replacing earlier ones.
    TouchRig_LookJoyStickON = on;
    TouchRig_LookActive(true);
    CameraSpeedSet(0.2f, 0.12f);
}

void TownCamera::TouchRig_LookActive(bool show) {
    auto& buttons = TownButtons::now();
    if (buttons.TouchRig_LookJoyStick) buttons.TouchRig_LookJoyStick->setActive(show && TouchRig_LookJoyStickON);
    if (buttons.TouchRig_LookTrackpad) buttons.TouchRig_LookTrackpad->setActive(show && !TouchRig_LookJoyStickON);
}

// ---- Fingers ----

void TownCamera::SetDragThreshold(int pixels) {
    // Widest first, since the first match ends the search. A list value of 25 becomes 42 at a
    // width of 2400, 35 at 1920, and stays 25 below 1280. Values under 25 pass unchanged.
    struct { int width, pixels; } const forLists[] = {{2700, 56}, {2300, 42}, {1920, 35}, {1280, 28}};
    if (auto screen = ResolutionManager::Instance; screen && pixels >= 25)
        for (auto [width, wider] : forLists)
            if (screen->resoNow.width >= width) {
                pixels = wider;
                break;
            }
    Touches::setDragThreshold(static_cast<float>(pixels));
}

void TownCamera::SetDragThreshold_ScrollView() { SetDragThreshold(25); }

bool TownCamera::IsUiHit(Vec2 point) {
    for (auto& hit : interfaceAt(point))
        if (!contains(hit->name(), "Joystick") && !contains(hit->name(), "Trackpad")) return true;
    return false;
}

// ---- A tap on a prop ----

constexpr float TapSeconds = .3f;

int TownCamera::RaycastHitDistanceComparer::operator()(const RayHit& a, const RayHit& b) const {
    return a.distance < b.distance ? -1 : a.distance > b.distance;
}

void TownCamera::TapSelectProps() {
    if (!CanvasCharaEditManager::TouchSelectMode || !CanvasCharaEditManager::isActive || Touches::now().empty() || !mainCamera) return;
    auto& finger = Touches::now().front();
    float now = static_cast<float>(Time::real());
    // A tap begun at 10.0 s counts if it ends by 10.3 s. Real time is used, so this also works
    // while the game is paused.
    if (finger.began) TapDeadline = now + TapSeconds;
    if (!finger.ended || finger.at.y == 0 || now > TapDeadline || IsUiHit(finger.at)) return;

    std::array<RayHit, 50> hits;
    auto ray = mainCamera->rayThrough(finger.at);
    int  count = Physics::rayAll(ray.from, ray.direction, hits);       // the nearest first
    for (int i = 0; i < count; i++) {
        auto& collider = hits[static_cast<size_t>(i)].collider;
        auto  prop = collider ? collider->object()->inParents<ItemEquipPosemode>(true) : Ref<ItemEquipPosemode>();
        // Hits without a prop are passed over, so a wall in front does not keep the prop behind it
        // from being chosen. The first prop found ends the search, which relies on the order of
        // the hits.
        if (!prop) continue;
        if (auto editor = CanvasCharaEditManager::Instance) editor->SelectPropsByInstanceID(prop->object()->id());
        return;
    }
}
