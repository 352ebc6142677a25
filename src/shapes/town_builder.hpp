#pragma once
#include "platform/sight/mesh_pile.hpp"
#include "shapes/placing.hpp"
#include "shapes/plan_text.hpp"
#include "shapes/town_piece.hpp"

#include <map>

/// Turns the lines of plans into faces, sorted by square and layer. Points are the current plan's own.
class TownBuilder {
public:
    static constexpr float Square = 40;                  ///< as the picture merges them

    explicit TownBuilder(Vec3 at, float turn);
    void      build(const std::string& plan, std::vector<Colour> tints);
    TownPiece take();

private:
    enum Seen { Always, Near, Far };
    struct Paint {
        Colour low, high;                                ///< from the foot of a face to its top
        Layer  layer = Layer::Plain;
        float  finer = 1;
        float  lift = 0;                                 ///< of its far version
    };
    struct Pile {
        MeshPile                    near, far, slopes;
        std::vector<TownPiece::Box> boxes;
    };
    /// A ground, a floor, a mark on them or the room that stairs need, in the town's metres.
    struct Laid {
        enum Kind { Ground, Floor, Mark, Climb } kind;
        Bounds area;
        Paint  paint, under;
        float  edge, step;
        Seen   seen;
        float  over = 0;                                 ///< how high a mark lies over the plan's own ground; 0: over something else
        bool   givesWayTo(const Laid& other, bool isLater) const;
    };
    /// The part of a painted layer that a picture shows.
    struct Part {
        Layer layer;
        Vec2  from, to;
        bool  cut = false;                               ///< clear where its alpha is 0
    };
    static Part partNamed(const std::string& name);

    void line(const PlanLine& it);
    void ground(const PlanLine& it);
    void slope(const PlanLine& it);
    void hills(const PlanLine& it);
    void level(const PlanLine& it);
    void country(const PlanLine& it);
    void wood(const PlanLine& it);
    void box(const PlanLine& it);
    void floor(const PlanLine& it);
    void wall(const PlanLine& it);
    void roof(const PlanLine& it);
    void leanTo(const PlanLine& it);
    void sweptRoof(const PlanLine& it);
    struct Sweep;
    void hipped(const Sweep& roof, Vec3 out, bool isSolid);
    void gabled(const Sweep& roof, const Paint& wall, bool isSolid);
    void stairs(const PlanLine& it);
    void picture(const PlanLine& it);
    void hands(Vec3 middle, Vec3 ahead, float radius, Seen seen);
    void awning(const PlanLine& it);
    void wire(const PlanLine& it);
    void beam(const PlanLine& it);
    void fence(const PlanLine& it);
    void guard(const PlanLine& it);
    void put(const PlanLine& it);
    void use(const PlanLine& it);

    Paint paint(const PlanLine& it, size_t tint, Colour otherwise = Colour::hex("#d8d2c4")) const;
    std::string named(std::string name) const;           ///< `*` and `#` filled in
    static Seen seenFrom(const PlanLine& it);
    void  face(std::array<Vec3, 4> corners, Vec3 outwards, const Paint& paint, Seen seen = Always);
    void  groundFace(std::array<Vec3, 4> corners, const Paint& paint, Seen seen = Always);
    void  sheet(Vec3 middle, Vec3 outwards, Vec3 up, Vec2 size, const Part& part, Colour tint = {}, Seen seen = Always);
    void  bar(Vec3 from, Vec3 to, float thick, const Paint& paint, Seen seen = Always);
    void  thread(Vec3 from, Vec3 to, float thick, Paint paint);
    void  block(Vec3 low, Vec3 high, const Paint& paint, Seen seen = Always, bool under = false);   ///< its faces only
    bool  straight() const;                              ///< whether the plan lies along the town's axes
    void  solid(Vec3 low, Vec3 high);                    ///< what people and balls bump into
    void  solidFace(std::array<Vec3, 4> corners);
    void  hang(const PlanLine& wall, Vec3 corner, const PlanLine::Opening& hole, float turn);
    void  windows(Vec3 left, Vec3 along, Vec3 outwards, const PlanLine::Opening& it, float foot);
    void  clear(const PlanLine& it);                     ///< the room above stairs and slopes
    void  cover(const PlanLine& it);
    bool  indoors(Vec3 townPoint, Vec3 normal, float foot) const;
    void  layGrounds();
    void  layMarks();
    void  layGround(const Laid& it, const Bounds& whole);
    void  layKerbs(size_t index);                        ///< where a path meets a lawn
    void  layShore(const Laid& it, Bounds& water);       ///< a rim that knows how far its edge is; the rest is left
    Pile& pileAt(Vec3 townPoint);
    float heightAt(float x, float z) const;              ///< of the open country
    float surfaceAt(float x, float z) const;             ///< as one sees it: flat from point to point
    bool  isLevelled(float x, float z, float around) const;
    size_t fieldAt(float x, float z) const;
    float woodAt(float x, float z) const;
    void  roundOff(const std::array<Vec3, 4>& corners, const std::array<Vec3, 4>& normals, const std::array<float, 4>& woods, const Colour* steep);
    uint32_t corner(MeshPile& into, Vec3 at, Vec3 normal, const Paint& paint, float share, Vec2 picture) const;

    Placing             frame_;                          // of the current plan
    float               turn_ = 0, ground_ = 0, square_ = Square;
    std::string         layer_ = "Building", label_;
    std::vector<Colour> tints_;
    std::vector<Laid>   laid_;
    std::vector<Bounds> covers_;                         // ceilings and roofs: below them it is indoors
    struct Level {
        Vec3  low, high;
        float from, to;
        Vec3  way;
        float soft;
    };
    std::vector<Level>  levels_;
    float               rough_ = 0;                      // how high its hills are
    size_t              crops_ = 0;                      // how many colours its fields have
    struct { Vec3 from, size; } cells_;                  // of the country
    const std::vector<PlanLine>* lines_ = nullptr;       // of the current plan
    int                 depth_ = 0, copy_ = 0;           // copy_: which one of a row
    TownPiece           piece_;
    struct Key {
        int         x, z;
        float       square;
        std::string layer;
        auto operator<=>(const Key&) const = default;
    };
    std::map<Key, Pile> piles_;
};
