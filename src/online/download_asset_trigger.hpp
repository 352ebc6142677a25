#pragma once
#include "platform/mesh.hpp"
#include "platform/sound.hpp"
#include "zones/switch_select_trigger.hpp"

class Renderer;
class Shape;

/// An area whose scenery and sounds are fetched when the player agrees, and again whenever they are needed later.
class DownloadAssetTrigger : public SwitchSelectTrigger {
public:
    struct meshFilters {
        Ref<Shape>  meshr;                             ///< in the scene, empty until its mesh is here
        std::string path;
    };
    struct AudioClips {
        ClipRef     aclip;
        std::string path;
    };

    std::string              key;                      ///< with ".template" in it one object, which is then made
    std::vector<meshFilters> _meshRenderers;
    std::vector<AudioClips>  _audioClips;
    Ref<Object>              LoadedGameObj;
    Ref<Renderer>            TriggerMesh;              ///< the area's own mark
    std::vector<Ref<Object>> ReLoadTriggers;           ///< at work after a download

    void    StartDownload();                           ///< one at a time
    ClipRef GetAudioClip(int index) const;
    bool    Success() const;                           ///< all of it is here
    void    ReleaseAssets();                           ///< and the download is offered again
    void    HideSwitchObjects();

    static bool CheckLoadedAssets(const std::string& key);             ///< it was downloaded before
    static void RememberLoaded(const std::string& key);

    void onWake() override;
    void onSeen() override;

private:
    Routine LoadAssets();
    void    ShowLoadFailed();
    bool    loading_ = false;
};

/// Where the camera needs it again, and where it is let go.
class ReloadTriggerDownloadAsset : public Component {
public:
    Ref<DownloadAssetTrigger> dltrigger;
    void onTriggerEnter(const Contact& contact) override;
};
class LiveMusicManager;
class AssetReleaseTrigger : public Component {
public:
    Ref<DownloadAssetTrigger> dassetTrigger;
    Ref<LiveMusicManager>     m_LiveMusimManager;
    void onTriggerLeave(const Contact& contact) override;
};
