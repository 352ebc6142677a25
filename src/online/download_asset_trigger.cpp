/*
 * Fetches the meshes and sounds of an area, puts them into the scene and drops them again when the
 * camera leaves. A download starts when it is asked for, when an area fetched before is seen, or
 * when the camera enters a reload trigger while something is absent. One routine then fetches part
 * after part, waiting frame by frame for callbacks, and remembers the key only if everything
 * arrived. Releasing empties the same parts, so that a later visit can start the routine again.
 */
#include "online/download_asset_trigger.hpp"

#include "core/localize.hpp"
#include "music/live_music_manager.hpp"
#include "online/patience.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/remote_content.hpp"
#include "save/setting_manager.hpp"
#include "town/town_prompts.hpp"

static const RegisterRecord<DownloadAssetTrigger::meshFilters> mesh([](Fields<DownloadAssetTrigger::meshFilters>& it) {
    it.field("meshr", &DownloadAssetTrigger::meshFilters::meshr);
    it.field("path", &DownloadAssetTrigger::meshFilters::path);
});
static const RegisterRecord<DownloadAssetTrigger::AudioClips> clip([](Fields<DownloadAssetTrigger::AudioClips>& it) {
    it.field("aclip", &DownloadAssetTrigger::AudioClips::aclip);
    it.field("path", &DownloadAssetTrigger::AudioClips::path);
});
static const Register<DownloadAssetTrigger, SwitchSelectTrigger> type("DownloadAssetTrigger", [](Fields<DownloadAssetTrigger>& it) {
    it.field("key", &DownloadAssetTrigger::key);
    it.field("_meshRenderers", &DownloadAssetTrigger::_meshRenderers);
    it.field("_audioClips", &DownloadAssetTrigger::_audioClips);
    it.field("TriggerMesh", &DownloadAssetTrigger::TriggerMesh);
    it.field("ReLoadTriggers", &DownloadAssetTrigger::ReLoadTriggers);
    // The name must stay the same as in the calls of later and cancel, which find the handler by
    // it.
    it.handler("HideSwitchObjects", &DownloadAssetTrigger::HideSwitchObjects);
});
static const Register<ReloadTriggerDownloadAsset> reload("ReloadTriggerDownloadAsset", [](Fields<ReloadTriggerDownloadAsset>& it) {
    it.field("dltrigger", &ReloadTriggerDownloadAsset::dltrigger);
});
static const Register<AssetReleaseTrigger> release("AssetReleaseTrigger", [](Fields<AssetReleaseTrigger>& it) {
    it.field("dassetTrigger", &AssetReleaseTrigger::dassetTrigger);
    it.field("m_LiveMusimManager", &AssetReleaseTrigger::m_LiveMusimManager);
});

void DownloadAssetTrigger::onWake() {
    SwitchSelectTrigger::onWake();
    if (!TriggerMesh) TriggerMesh = object()->get<Renderer>();
}

void DownloadAssetTrigger::onSeen() {
    // Whoever has fetched this key before is not asked again.
    if (CheckLoadedAssets(key)) StartDownload();
}

void DownloadAssetTrigger::StartDownload() {
    if (!loading_) start(LoadAssets());
}

// ---- Fetched ----

Routine DownloadAssetTrigger::LoadAssets() {
    constexpr Patience::Limits large{.offline = 3, .most = 5, .every = 180}, sounds{.offline = 1e9f, .most = 1e9f, .every = 30};
    // Clears loading_ on each way out of the routine, early ones included; otherwise StartDownload
    // would refuse from then on. The Ref covers a trigger that is destroyed meanwhile.
    struct Busy {
        Ref<DownloadAssetTrigger> own;
        ~Busy() { if (own) own->loading_ = false; }
    } busy{this};
    loading_ = true;
    int all = static_cast<int>(_meshRenderers.size() + _audioClips.size()), done = 0;
    if (TownPrompts::here()) TownPrompts::now().ActionCancel();

    // The copy is made once and outlives ReleaseAssets, so later downloads skip this step. The
    // callback checks again, as an answer may arrive after the wait was given up.
    if (key.find(".template") != key.npos && !LoadedGameObj) {
        remote_content::object(key, [own = Ref(this)](Ref<Object> made) { if (own && made && !own->LoadedGameObj) own->LoadedGameObj = copy(made, nullptr); });
        for (Patience patience(large); !LoadedGameObj;) {
            if (!patience.goesOn(Patience::Loading(done, all))) co_return;
            co_await nextFrame();
        }
    }
    for (size_t i = 0; i < _meshRenderers.size(); i++) {
        // Shapes that have their mesh are passed over, so a second attempt fetches only what is
        // still absent.
        if (!_meshRenderers[i].meshr || _meshRenderers[i].meshr->mesh) continue;
        remote_content::object(_meshRenderers[i].path, [own = Ref(this), i](Ref<Object> made) {
            auto shape = made ? made->inChildren<Shape>(true) : Ref<Shape>();
            if (own && shape && own->_meshRenderers[i].meshr) own->_meshRenderers[i].meshr->mesh = shape->mesh;
        });
        // This waits for the mesh itself and not for the answer: if nothing usable comes, only
        // patience ends the wait. It also ends if the shape disappears.
        for (Patience patience(large); _meshRenderers[i].meshr && !_meshRenderers[i].meshr->mesh;) {
            if (!patience.goesOn(Patience::Loading(done, all))) co_return;
            co_await nextFrame();
        }
        done++;
    }
    for (size_t i = 0; i < _audioClips.size(); i++) {
        // An empty clip is an answer too, so the clip itself cannot tell whether to go on waiting.
        // The flag is shared because the callback may outlive this routine.
        auto answered = std::make_shared<bool>(false);
        remote_content::clip(_audioClips[i].path, [own = Ref(this), i, answered](ClipRef clip) {
            if (own) own->_audioClips[i].aclip = clip;
            *answered = true;
        });
        for (Patience patience(sounds); !*answered;) {
            if (!patience.goesOn(Patience::Loading(done, all))) co_return;
            co_await nextFrame();
        }
        done++;
    }

    if (TriggerMesh) TriggerMesh->setEnabled(false);
    // Otherwise the hiding that ReleaseAssets has scheduled could still run and switch off what is
    // shown next.
    cancel("HideSwitchObjects");                           // it was let go a moment ago
    for (auto* shown : {&gobj, &ReLoadTriggers})
        for (auto& one : *shown)
            if (one) one->setActive(true);
    // Reached with an empty clip, for example. The key is then not remembered and the object stays
    // active, so the download can be tried again.
    if (!Success()) {
        ShowLoadFailed();
        co_return;
    }
    Patience::StopSaying();
    RememberLoaded(key);
    object()->setActive(false);
}

void DownloadAssetTrigger::ShowLoadFailed() { SettingManager::AddSystemMessage(Localize::FindMessage("Load failed"), 5); }

// An entry without a shape counts as complete, and so do empty lists. LoadedGameObj is not looked
// at.
bool DownloadAssetTrigger::Success() const {
    return std::ranges::all_of(_meshRenderers, [](auto& one) { return !one.meshr || one.meshr->mesh; }) &&
           std::ranges::all_of(_audioClips, [](auto& one) { return bool(one.aclip); });
}

// An index outside the list, negative ones included, gives an empty clip.
ClipRef DownloadAssetTrigger::GetAudioClip(int index) const {
    return index >= 0 && static_cast<size_t>(index) < _audioClips.size() ? _audioClips[static_cast<size_t>(index)].aclip : ClipRef();
}

bool DownloadAssetTrigger::CheckLoadedAssets(const std::string& key) {
    return std::ranges::any_of(SettingManager::loadedAssets.items(), [&](auto& one) { return one.key == key && one.loaded; });
}

void DownloadAssetTrigger::RememberLoaded(const std::string& key) {
    // Keeps each key in the list once and saves only when something was added.
    if (CheckLoadedAssets(key)) return;
    SettingManager::loadedAssets.items().push_back({key, true});
    if (SettingManager::Instance) SettingManager::Instance->SaveLoadedAssets();
}

// ---- Let go ----

void DownloadAssetTrigger::ReleaseAssets() {
    // With meshes and clips gone, Success turns false, and that is what lets the reload trigger
    // start again.
    for (auto& one : _meshRenderers)
        if (one.meshr) one.meshr->mesh = nullptr;
    for (auto& one : _audioClips) one.aclip = nullptr;
    object()->setActive(true);
    if (TriggerMesh) TriggerMesh->setEnabled(true);
    // The objects go a moment later, and LoadAssets can call this off if it finishes first. Only
    // gobj is hidden; ReLoadTriggers stay as they are.
    later("HideSwitchObjects", 0.05f);
}

void DownloadAssetTrigger::HideSwitchObjects() {
    for (auto& one : gobj)
        if (one) one->setActive(false);
}

static bool isCamera(const Contact& contact) { return contact.other && contact.other->object()->tag() == "MainCamera"; }

void ReloadTriggerDownloadAsset::onTriggerEnter(const Contact& contact) {
    if (!isCamera(contact) || !dltrigger || dltrigger->Success()) return;
    // A complete download has switched this object off, so it must be active again before its
    // routine starts.
    dltrigger->object()->setActive(true);
    dltrigger->StartDownload();
}

void AssetReleaseTrigger::onTriggerLeave(const Contact& contact) {
    if (!isCamera(contact)) return;
    // The live show is reset before the release takes its clips away.
    if (m_LiveMusimManager && m_LiveMusimManager->enabled()) m_LiveMusimManager->ResetLive();      // somebody sings
    if (dassetTrigger) dassetTrigger->ReleaseAssets();
}
