#pragma once
#include "platform/object.hpp"

#include <functional>
#include <memory>
#include <string>

class Clip;
class AnimationClip;
struct Texture;
struct Mesh;
struct Material;

/// What the game loads by path: "Character/MobGirl_SeihukuB", "Text/LocalizeWord", "Obj/Ball (Red)".
/// A missing one gives none and one log line.
class Resources {
public:
    static Ref<Object>                          object(const std::string& path);     ///< a template: copy it
    static std::string                          text(const std::string& path);
    static std::shared_ptr<const AnimationClip> animation(const std::string& path);
    static std::shared_ptr<const Texture>       texture(const std::string& path);
    static std::shared_ptr<const Mesh>          mesh(const std::string& path);
    static std::shared_ptr<Material>            material(const std::string& path);
    static bool                                 exists(const std::string& path);

    /// In the background; headless it ends in the second frame after its start. Gives none for what is missing.
    static void objectLater(const std::string& path, std::function<void(Ref<Object>)> then);

    /// Code that builds a template itself, for what no file can say.
    static void build(const std::string& path, std::function<Ref<Object>()> maker);
    /// Drops meshes, textures and clips that nothing uses any more. Templates stay.
    static void releaseUnused();
};
