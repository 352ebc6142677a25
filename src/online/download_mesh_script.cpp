/*
 * Fetches the mesh of one shape by name, either when the part wakes or on request for an outfit
 * that is to be worn. Both ways share one question to the remote content, whose callback sets
 * hasMesh or nowhere; the routines look at these two flags each frame. A part that woke alone
 * merely stays empty on failure, while a failed outfit is destroyed whole.
 */
#include "online/download_mesh_script.hpp"

#include "online/patience.hpp"
#include "people/character_status.hpp"
#include "platform/device.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/remote_content.hpp"
#include "save/setting_manager.hpp"
#include "town/town_outfits.hpp"

static const Register<DownloadMeshScript> type("DownloadMeshScript", [](Fields<DownloadMeshScript>& it) {
    it.field("meshAssetName", &DownloadMeshScript::meshAssetName);
    it.field("hasMesh", &DownloadMeshScript::hasMesh);
    it.field("meshRenderer", &DownloadMeshScript::meshRenderer);
});

void DownloadMeshScript::onWake() {
    if (!meshRenderer) meshRenderer = object()->get<Shape>();
    if (!hasMesh && meshRenderer && !meshRenderer->mesh) start(LoadAssetsMesh());
}

void DownloadMeshScript::Ask() {
    // An outfit that still sleeps may not have run onWake, so the shape is looked up here as well.
    if (!meshRenderer) meshRenderer = object()->get<Shape>();
    remote_content::object(meshAssetName, [own = Ref(this)](Ref<Object> made) {
        auto shape = made ? made->inChildren<Shape>(true) : Ref<Shape>();
        if (own) own->nowhere = !shape && device().online();         // offline it may be there all the same
        if (!own || !own->meshRenderer || !shape) return;
        own->meshRenderer->mesh = shape->mesh;
        own->hasMesh = true;
    });
}

Routine DownloadMeshScript::LoadAssetsMesh() {
    // The huge limit leaves this wait practically open-ended while online; completeOutfit gives up
    // much sooner, at 7.
    constexpr Patience::Limits limits{.offline = 2, .most = 1e9f, .every = 120};
    Ask();
    for (Patience patience(limits); !hasMesh;) {
        if (nowhere) {
            Patience::NotFound();
            co_return;
        }
        if (!patience.goesOn(Patience::Loading(0, 1))) co_return;
        co_await nextFrame();
    }
    Patience::StopSaying();
}

// The outfit still sleeps, so the settings wait for it.
static Routine completeOutfit(Ref<DownloadMeshScript> part, Ref<Object> wearer) {
    constexpr Patience::Limits limits{.offline = 2, .most = 7, .every = 120};
    for (Patience patience(limits); part && !part->hasMesh;) {
        if (part->nowhere) Patience::NotFound();
        if (part->nowhere || !patience.goesOn(Patience::Loading(0, 1))) {
            // Removes the whole outfit from its root, so none is left over with a part that has no
            // mesh.
            part->object()->root()->destroy();
            co_return;
        }
        co_await nextFrame();
    }
    Patience::StopSaying();
    // Either may have vanished during the wait. The outfit is put on only now, when its mesh is
    // there.
    if (part && wearer && TownOutfits::here()) TownOutfits::now().ChangeClothPlayer(wearer, false, false, part->object()->root());
}

void DownloadMeshScript::StartLoadAssetMesh(Ref<Object> wearer) {
    Ask();
    if (SettingManager::Instance) SettingManager::Instance->start(completeOutfit(this, wearer));
}
