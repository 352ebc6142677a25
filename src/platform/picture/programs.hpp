#pragma once
#include "platform/picture/stage.hpp"

#include <string>

/// Makes passes from the programs under content/shaders and gives them what is the same for a whole view.
class Programs {
public:
    struct Picture {
        const char*      name;                 ///< of the program's sampler
        Ogre::TexturePtr texture;
        enum Kind { Repeated, Clamped, Shadow, Sharp } kind = Repeated;
    };
    /// Words that the programs test with #ifdef stand after their name: "town LEAVES".
    static Ogre::Pass* make(const std::string& vertex, const std::string& fragment, const std::vector<Picture>& pictures = {});
    /// The fragment program goes on with lines of its own, known by a name.
    static Ogre::Pass* make(const std::string& vertex, const std::string& fragment, const std::vector<Picture>& pictures, const std::string& name,
                            const std::string& lines);
    /// Over what is there, by its alpha, wherever that stands.
    static Ogre::Pass* makeFlat(const std::string& vertex, const std::string& fragment, const std::vector<Picture>& pictures = {});
    static bool        byProcessor();          ///< no graphics card draws: details that nobody misses are left out
    static void        setPicture(Ogre::Pass& pass, const char* name, const Ogre::TexturePtr& texture);

    static void set(const char* value, const Ogre::Vector4& to);
    static void set(const char* value, const Ogre::Matrix4& to);
    static void set(const char* value, Colour to, float last = 1) { set(value, Ogre::Vector4(to.r, to.g, to.b, last)); }
    static void set(const char* value, Vec3 to, float last = 1) { set(value, Ogre::Vector4(to.x, to.y, to.z, last)); }
};
