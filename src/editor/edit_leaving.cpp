// How a picture ends: whatever way leads out of the canvas, nobody keeps anything of it.
#include "core/invoker.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "ui/button_setting.hpp"

void EditOpening::StopPose() {
    auto motor = EditChara ? EditChara->get<RigidbodyCharacterController>() : Ref<RigidbodyCharacterController>();
    if (!motor) return;
    bool posed = editor().EndPose(*EditChara);
    editor().ShowHeldPose();
    if (auto animal = EditChara->get<DanceGeneric>(); animal && !posed) animal->ResetAvatar();
    if (auto ai = EditChara->get<CharacterAI>()) ai->ResetRigidbody();
    if (Time::scale() == 0) {
        constexpr float seen = 0.4f;
        Time::setScale(1);
        Invoker::InvokeDelayed([page = CanvasCharaEditManager::Instance] { if (page) page->StopTime(); }, seen);
    }
    if (EditCharaStatus) EditCharaStatus->PoseMode = false;
}

/// Whoever was tilted for the picture does not walk on like that.
static void standUpright(Object& who) {
    auto sit = who.get<Sit>();
    if (sit && sit->IsActive()) return;
    who.setRotation(Quat::angles(0, who.angles().y, 0));
    if (auto motor = who.get<RigidbodyCharacterController>()) motor->SetRotation(who.rotation());
}

/// All that was hidden is seen again, by the switch that hid it.
static void showAll(const Ref<Object>& switches) {
    if (!switches) return;
    for (auto& part : switches->allInChildren<Toggle>(true))
        if (!part->isOn()) part->set(true);
}

/// One after another, as if each had been edited last.
void EditOpening::endPicture() {
    auto& canvas = editor();
    auto  last = EditChara;
    for (auto& who : std::exchange(posed_, {})) {
        if (!who) continue;
        choose(who);
        StopPose();
        standUpright(*who);
        canvas.ResetPoseAnimeSpeed(who);               // who stood frozen can walk again
        canvas.Say("");
        canvas.NeutralFace();
        ShowPartsSeen();
        showAll(PartsShown);
    }
    choose(last);
    canvas.WashOff();
    canvas.SendHome();
    canvas.ResetDistanceCamera();
    canvas.ChangeCameraFilter(0);
    auto player = TownPlayer::now().m_Character;
    auto camera = TownCamera::now().m_CameraController;
    if (camera && player) camera->Turn(turnBetween(camera->m_Yaw, player->angles().y), 0);
}

void EditOpening::Leave() {
    auto& canvas = editor();
    if (!posed_.empty()) endPicture();
    canvas.object()->setActive(false);
    frame(false);                                      // also from a clear view
    show(TownButtons::now().TouchRig_PoseMode, false);
}

/// Also from the talk menu one comes here: to pose one more.
bool EditOpening::leavesPicture(const Object& page) const {
    return MainPanel.get() == &page || ScrollItem.get() == &page || (!isActive && TownTalk::now().m_CanvasTalk.get() == &page);
}

void EditOpening::PageOpened(const Object& page) {
    if (!leavesPicture(page) && !editor().isLoading) Leave();          // a layout is not left half-way
}
