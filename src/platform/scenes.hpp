#pragma once
#include "platform/object.hpp"

#include <memory>
#include <string>

/// A loaded scene: its root objects under a name.
class Scene {
public:
    explicit Scene(bool asleep = false) : asleep_(asleep) {}

    const std::string& name() const { return name_; }
    const std::vector<Ref<Object>>& roots() const { return roots_; }
    bool ends() const { return ends_; }                  ///< all in it is being destroyed

private:
    friend class Object;
    friend class Scenes;
    friend class World;
    friend struct SceneChange;
    friend struct WorldParts;
    std::string              name_;
    std::vector<Ref<Object>> roots_;
    bool                     asleep_;                    ///< while it is being built
    bool                     ends_ = false;
};

/// A load or unload under way. Hold activation back and its progress stops at 0.9.
class SceneOperation {
public:
    float progress() const { return progress_; }
    bool  done() const { return done_; }
    bool  failed() const { return !failure_.empty(); }
    const std::string& failure() const { return failure_; }
    bool  allowActivation = true;

private:
    friend struct SceneChange;
    float       progress_ = 0;
    bool        done_ = false;
    std::string failure_;
};
using SceneOperationRef = std::shared_ptr<SceneOperation>;

/// Scenes are files under content/scenes/. A change happens between two frames:
/// hooks of all that goes, wakes of all that comes, then starts. One that cannot be loaded leaves all as it is.
class Scenes {
public:
    static SceneOperationRef load(const std::string& name);              ///< alone, at the end of this frame
    static SceneOperationRef loadOnTop(const std::string& name);
    static SceneOperationRef loadInBackground(const std::string& name, bool onTop = false);
    static SceneOperationRef unload(const std::string& name);
    static bool              changing();                                 ///< one of these is under way
    static bool              exists(const std::string& name);
    static bool              isLoaded(const std::string& name);
    static Scene*            find(const std::string& name);              ///< none unless loaded
    static Scene*            active();                                   ///< where new objects go
    static void              keep(Ref<Object> object);                   ///< across all loads
};
