#pragma once
#include "platform/picture/looks.hpp"
#include "platform/picture/making_way.hpp"
#include "platform/picture/wholes.hpp"
#include "platform/sight/draped.hpp"
#include "platform/sight/view.hpp"

/// All that is not merged into blocks: things that may move, and people with their bones, shapes and three kinds of mesh.
class Movers {
public:
    Movers(Looks& looks, MakingWay& makingWay) : looks_(looks), makingWay_(makingWay) {}

    void startFrame();
    void add(const Camera& camera, const View& view, Order& order);
    /// Into the map of shadows, in simple meshes: whatever throws one into a view.
    void cast(const Object& eye, const std::vector<View>& views, float reach, const Shadows::Square& map, Order& order);

private:
    using Rows = std::vector<Ogre::Vector4>;
    /// One of them, until somebody comes or goes.
    struct Mover {
        Renderer*     who;
        Shape*        thing;                             // or
        SkinnedShape* body;
        bool          alone;                             // no far mesh of a whole body shows this one too
        const SkinnedShape* skirt;                       // of that body, or that body's itself
        const SkinnedShape* legs;                        // that this skirt hangs round
        const Wholes::Whole* whole;                      // it is part of
        float         reach;                             // metres from its object, a little more than it has
        bool          lost;                              // too small to be seen from here
        mutable struct {
            const Mesh* mesh;
            const Rows* rows;
            int         drawing;
        } bent;                                          // its last bones: often the shadow and the picture need the same
    };
    /// What a body's own shapes add to its corners, kept while its weights stay the same. A skirt gives way to legs in every frame.
    struct Shaped {
        Ref<SkinnedShape>                   who;
        MeshRef                             mesh;
        std::vector<float>                  weights;
        std::unique_ptr<Ogre::VertexData>   vertices;
        Ogre::HardwareVertexBufferSharedPtr added;
        MeshRef                             legs;
        std::unique_ptr<Draped>             draped;      // round those
    };
    /// Above whom there is a roof.
    struct Roofed {
        Ref<const Object> who;
        int               asked, changed;                // frames
        bool              roof;
        float             share;
    };
    struct Vehicle {
        int   frame = -1;
        float gone = 0, next = 0;                        ///< of the part that is gone most, in the last frame and so far in this one
    };
    /// Who makes way for whom the camera shows.
    struct Faded {
        Ref<const Object> who;
        int               changed;                       // frame
        float             share;
    };
    /// Who has a floor between himself and the eye.
    struct Floored {
        Ref<const Object> who;
        int               asked;                         // frame
        bool              between;
    };

    void        gather();
    float       indoors(const Object& body, float tall = 2.2f);          ///< 1 under a roof, and something between for who has just come in
    float       faded(const Camera& camera, const Object& body);        ///< 1: not seen at all
    float       withAllParts(const Object& vehicle, float gone, bool before);
    void        lookFrom(const Object& eye);
    bool        onOtherFloor(const Object& it);
    bool shadowComesWithin(float reach, const Shape& thing) const;
    void        addFeet(const Object& body, float away, Order& order);
    void        addThing(const Shape& shape, float distance, float gone, Order& order);
    void        addMesh(const MeshRef& mesh, const Shape& shape, const Object& at, float distance, float inside, float gone, Order& order);
    void        addBorder(const Batch& thing, const Shape& shape, bool leaves, float distance, Order& order);
    void        castMesh(const MeshRef& mesh, const Object& at, Order& order);
    void        addBody(const Mover& mover, float distance, size_t rough, float faded, Order& order);
    const Rows& bonesOf(const Mover& mover, const Mesh& mesh);
    Ogre::VertexData* shaped(SkinnedShape& shape, const MeshRef& mesh, const std::vector<float>& weights, const MeshRef& legs = nullptr, const Rows& bones = {});   ///< none if nothing moves it

    Looks&                                      looks_;
    MakingWay&                                  makingWay_;
    std::vector<Mover>                          movers_;
    Wholes                                      wholes_;
    int                                         joined_ = -1000;                   // frame in which they were gathered
    Vec3                                        eye_;                              // of the view that is gathered now
    bool                                        inHouse_ = false;                  // that eye
    int                                         gathered_ = -1000;                 // frame
    Vec3                                        gatheredFor_;                      // that eye
    size_t                                      changes_ = 0;
    std::vector<std::pair<const Mover*, float>> bodies_;                           // in view, with their distances
    std::deque<Rows>                            rows_;                             // of this drawing
    size_t                                      usedRows_ = 0;
    int                                         drawing_ = 0;                      // a photograph is a second one in its frame
    std::map<const SkinnedShape*, Shaped>       shapes_;
    std::unordered_map<const Object*, Roofed>   roofs_;
    std::unordered_map<const Object*, Floored>  floors_;
    std::unordered_map<const Object*, Faded>    faded_;
    std::unordered_map<const Object*, Vehicle>  vehicles_;
};
