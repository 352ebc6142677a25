/*
 * Keeps one list of objects across scenes and destroys them together; those already gone are
 * skipped, and the list is then empty for new ones.
 */
#include "effects/destroy_manager.hpp"

#include "platform/object.hpp"
#include "platform/scenes.hpp"

static const Register<DestroyManager> type("DestroyManager");

void DestroyManager::onWake() {
    if (Instance() != this) object()->destroy();
    else Scenes::keep(object());
}

void DestroyManager::AddDestroyObj(Ref<Object> thing) {
    DestroyObj.add(thing);
}

void DestroyManager::DestoryAll() {
    for (auto& thing : DestroyObj)
        if (thing) thing->destroy();
    DestroyObj.clear();
}
