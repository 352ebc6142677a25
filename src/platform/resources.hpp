#pragma once
#include "platform/object.hpp"

#include <functional>
#include <memory>
#include <string>

/// What the game loads by path: "Character/MobGirl_SeihukuB", "Text/LocalizeWord", "Obj/Ball (Red)".
/// A missing one gives none and one log line. Meshes, clips and textures come by resourceAt<T>(path).
class Resources {
public:
    /// A template to copy. It never wakes and stays loaded. Templates stand in content/objects/, in the file or
    /// folder named like the path's first word; the rest comes from the sources below.
    static Ref<Object> object(const std::string& path);
    static std::string text(const std::string& path);          ///< content/<path>.txt, .tsv or .json
    static bool        exists(const std::string& path);        ///< as an object or a text
    static void        addFile(const std::string& file);       ///< templates that came later, in a data file of their own
    static bool        hasText(const std::string& path);

    /// In the background; headless it ends in the second frame after its start. Gives none for what is missing.
    static void objectLater(const std::string& path, std::function<void(Ref<Object>)> then);

    /// Makes templates that no file describes: asked in the order of `rank` for every path that none has answered yet.
    /// It fills the given object, which already has the path's last word as its name, or says false.
    using Source = std::function<bool(const std::string& path, Object& made)>;
    static void addSource(int rank, Source source);

    /// Drops meshes, textures and clips that nothing uses any more: whoever keeps some joins here.
    static void releaseUnused();
    static void onRelease(std::function<void()> release);
};

/// A word that objects in data files may use besides the built-in ones:
///     static const ObjectWord shape("shape", [](Object& object, FieldReader& from) { … });
struct ObjectWord {
    ObjectWord(const char* word, std::function<void(Object&, FieldReader&)> use);
};
