#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/mesh.hpp"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

/// What can be seen, as state in the tree. All of it can be read back headless; the renderer only draws it.

struct Texture {
    std::string name;
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;               ///< r, g, b, a, from the top; empty while a camera draws it
};
using TextureRef = std::shared_ptr<const Texture>;

/// A free map of named properties: what a part does not know it may still keep here.
struct Material {
    std::string name, shader = "Town";
    std::map<std::string, float>  floats;
    std::map<std::string, Colour> colours;     ///< "_Color" tints the whole thing
    struct Picture { TextureRef texture; Vec2 tiling{1, 1}, offset; };
    std::map<std::string, Picture> pictures;   ///< "_MainTex" first of all; "_ReflectionTex" lies over it as a mirror's picture
    uint32_t version = 0;                      ///< raise after a change, so that it is drawn

    bool   has(const std::string& property) const;
    Colour colour(const std::string& name = "_Color") const;      ///< white if it has none
    void   setColour(Colour colour, const std::string& name = "_Color");
    float  number(const std::string& name) const;                 ///< 0 if it has none
    void   setNumber(const std::string& name, float value);
    void   setPicture(const std::string& name, TextureRef texture);
    void   setOffset(const std::string& name, Vec2 offset);
};
using MaterialRef = std::shared_ptr<Material>;

/// By path, for scene files: the mesh of a thing, a picture under content/pictures, the one material of that name.
template<> std::shared_ptr<const Mesh>    resourceAt<const Mesh>(const std::string& path);
template<> std::shared_ptr<const Texture> resourceAt<const Texture>(const std::string& path);
template<> std::shared_ptr<Material>      resourceAt<Material>(const std::string& path);

/// Something with a look. Who changes `material()` changes an own copy, named " (Instance)"; `shared` ones are everybody's.
class Renderer : public Component {
public:
    std::vector<MaterialRef> shared;           ///< none: the mesh's own colours
    bool  castsShadow = true;
    float outline = 1;                         ///< share of the usual line, people only
    Colour border{0, 0, 0, 0};                 ///< of a line round its outer edge, for what is being edited

    MaterialRef material(int index = 0);       ///< throws outside
    int   materialCount() const { return static_cast<int>(shared.size()); }
    void  setMaterial(MaterialRef material, int index = 0);
    bool  seen() const { if (!asked_) ask(); return seen_; }       ///< by any camera that counts, in the last frame
    virtual Bounds bounds() const = 0;         ///< in the world
    virtual const Mesh* shown() const = 0;     ///< the near mesh, if it has one

    void onEnable() override;
    void onDisable() override;

private:
    template<class> friend class Present;
    friend class Sight;
    void ask() const;                          // from now on somebody wants to know
    int  place_ = -1;
    bool seen_ = false;
    mutable bool asked_ = false;
    std::vector<MaterialRef> own_;
};

/// Draws a mesh where its object is.
class Shape : public Renderer {
public:
    MeshRef mesh, farMesh;                     ///< the far one from 12 times its size on
    bool    fixed = false;                     ///< never moves: merged with its neighbours

    Bounds      bounds() const override;
    const Mesh* shown() const override { return mesh.get(); }
};

/// Draws a mesh bent by the bones below `root` and by its named shapes.
class SkinnedShape : public Renderer {
public:
    MeshRef mesh;
    std::array<MeshRef, 2> farMeshes;          ///< from 12 m and from 40 m on
    Ref<Object> root;                          ///< bones are found by name below it; none: below its own object

    int   shapeCount() const;
    int   shapeNamed(const std::string& name) const;   ///< -1 if there is none
    std::string shapeName(int index) const;
    float weight(int shape) const;             ///< 0 to 100
    void  setWeight(int shape, float weight);  ///< outside the range: does nothing
    const std::vector<float>& weights() const { return weights_; }
    void  setWeights(const std::vector<float>& all) { weights_ = all; }
    const std::vector<Ref<Object>>& bones();   ///< in the mesh's order
    void  rebind();                            ///< after bones or mesh were changed

    Bounds      bounds() const override;
    const Mesh* shown() const override { return mesh.get(); }

private:
    std::vector<float>       weights_;
    std::vector<Ref<Object>> bones_;
    const Mesh*              bound_ = nullptr;
};

class Camera : public Component {
public:
    float  fieldOfView = 60, nearPlane = 0.3f, farPlane = 1000;   ///< vertical degrees, metres
    std::array<float, 32> layerDistances{};    ///< 0 means the far plane
    uint32_t layers = ~0u;
    int    order = 0;                          ///< later ones draw over earlier ones
    bool   counts = true;                      ///< for "seen" and "unseen"
    bool   clears = true;
    bool   showsSky = true;                    ///< else the background colour
    Colour background{0, 0, 0, 1};
    std::shared_ptr<Texture> target;           ///< none: the screen
    float  aspect = 0;                         ///< width by height; 0: as what it draws on
    struct Mirror { Vec3 at, normal; };
    std::optional<Mirror> mirror;              ///< sees what this flat mirror shows to somebody in its place
    struct Filter { std::string name; std::map<std::string, float> values; };
    std::vector<Filter> filters;               ///< over the full picture, in order
    struct Subject {
        Vec3  middle;
        float half;                            ///< its height
        bool  hidden;                          ///< by some thing; people are looked after anyway
        Vec3  wall{}, inwards{};               ///< one that it looks through: what lies on the far side is left out
        bool  talks = false;                   ///< to whoever looks: nor does what they hold hide their face
    };
    std::optional<Subject> subject;            ///< whom it shows: whoever and whatever stands before them fades

    static Ref<Camera> main();                 ///< the first active one tagged "MainCamera"
    Vec3 toScreen(Vec3 world) const;           ///< x, y in pixels from the lower left, z metres ahead
    Vec3 toWorld(Vec3 screen) const;
    struct Ray { Vec3 from, direction; };
    Ray  rayThrough(Vec2 screen) const;
    bool sees(const Bounds& box, int layer = 0) const;

    void onEnable() override;
    void onDisable() override;

    Vec2 size() const;                         ///< of what it draws on, in pixels

private:
    template<class> friend class Present;
    int place_ = -1;
};

class Light : public Component {
public:
    enum Kind { Sun, Lamp, Spot };
    Kind   kind = Lamp;
    Colour colour;
    float  intensity = 1, range = 10, angle = 30;
    bool   shadows = false;

    void onEnable() override;
    void onDisable() override;

private:
    template<class> friend class Present;
    int place_ = -1;
};

/// Sky, fog and light that lie over everything.
struct Surroundings {
    static Surroundings& now();

    Colour skyTint{.5f, .515f, .53f, 1}, sunColour{.94f, .914f, .84f, 1};
    std::string sky = "Sky/Sky_Cirrus";        ///< or "Sky/Sky_Overcast"
    float  skyBrightness = 1;
    bool   fog = true;
    Colour fogColour{.8f, .905f, .965f, 1};    ///< under a sky of full light; the tint dims it
    float  fogFrom = 70, fogTo = 1700, fogMost = .74f;
    float  lamps = 0;                          ///< 0 off to 1: street lamps, windows and signs
    Vec3   sunDirection{-.46f, .80f, -.42f};   ///< towards the sun
    float  hour = 12;                          ///< what the town's clocks show
    Colour cover{0, 0, 0, 0};                  ///< over the full screen, interface included
};

struct Effect;

/// A puff, sparks or smoke: an effect described in content/effects.
class Particles : public Component {
public:
    std::string effect;
    bool   playOnWake = true, loop = false;
    float  rate = 1, size = 1;                 ///< share of what the effect says
    float  speed = 1;                          ///< of grains to come, by what the effect says
    float  weight = 0;                         ///< more of gravity's pull than the effect says; below 0 it rises
    Colour colour;

    void play();
    void stop(bool clear = false);             ///< what flies goes on unless cleared
    bool playing() const;                      ///< still gives off new grains
    bool anyAlive() const;                     ///< or some of them still fly
    const Effect* described() const;           ///< none if no file describes it

    void onEnable() override;
    void onDisable() override;

private:
    template<class> friend class Present;
    friend class GrainCloud;
    int    place_ = -1, played_ = 0;           // how often it began, so that old grains are told from new ones
    double begin_ = -1, end_ = -1;             // game time; -1 when not
};

/// The picture's size in pixels and what the renderer draws it with.
struct Screen {
    static int   width();
    static int   height();
    static void  setSize(int width, int height);
    static float renderScale();                ///< the world's share of that; the interface stays full size
    static void  setRenderScale(float scale);
    static int   textureLimit();               ///< 0 full, 1 half, 2 a quarter
    static void  setTextureLimit(int steps);
};
