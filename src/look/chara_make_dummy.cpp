#include "look/chara_make_dummy.hpp"

#include "core/system_manager.hpp"
#include "maker/chara_make_tpc_manager.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/controller_handler.hpp"

static const Register<CharaMakeDummy> type("CharaMakeDummy", [](Fields<CharaMakeDummy>& it) {
    it.field("CharaNum", &CharaMakeDummy::CharaNum);
    it.field("Started", &CharaMakeDummy::Started);
    it.field("HeadBone", &CharaMakeDummy::HeadBone);
});

static bool isFollowed(Ref<Object> body) {
    for (auto& camera : World::all<CameraController>(true))
        if (camera->Character() == body) return true;
    return false;
}

/// Until the player takes it over it is somebody of the town.
static void letLiveByItself(Object& body) {
    body.setTag("Character 1");
    body.events().raise("OnAllowGameplayInput", {false});
    // These are switched off and not removed, so they can be switched on again for the player.
    if (auto input = body.get<PlayerInput>()) input->setEnabled(false);
    if (auto handler = body.get<ControllerHandler>()) handler->setEnabled(false);
    if (auto hands = body.get<InventoryHandler>()) hands->setEnabled(false);
}

// Before anything in the town starts, so that nobody gets to know the stand-in. Only whom the camera follows is steered.
void CharaMakeDummy::onWake() {
    Ref<Object> body = object();
    if (auto built = CharaMakeTPCManager::Instance; built && built->Characters[CharaNum]) {
        // Empties the maker's place, so the same body is not handed out twice.
        body = std::exchange(built->Characters[CharaNum], {});
        ChangeStart(body);
    }
    if (!isFollowed(body)) letLiveByItself(*body);
}

void CharaMakeDummy::ChangeStart(Ref<Object> newBody) {
    Ref<Object> old = object();
    // Stays off until the town and the cameras know it, so that it does not run half moved.
    newBody->setActive(false);
    newBody->setParent(old);                           // out of what is kept, into the town
    newBody->setParent(old->parent());
    newBody->setName(old->name());
    newBody->setPose(old->position(), old->rotation());

    if (auto town = World::first<SystemManager>(true)) {
        // Keeps the place in the list, so an index into ChangeCharacter still means the same
        // character.
        std::replace(town->ChangeCharacter.begin(), town->ChangeCharacter.end(), old, newBody);
        if (town->m_Character == old) town->m_Character = newBody;
    }
    for (auto& camera : World::all<CameraController>(true))
        if (camera->Character() == old) camera->SetCharacter(newBody);
    old->setActive(false);
    // This component sits on the old object and goes with it, which is why onWake carries on with
    // its local body.
    old->destroy();
    newBody->setActive(true);
}

void CharaMakeDummy::LoadFaceInvoke() {}
