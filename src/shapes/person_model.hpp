#pragma once
#include "platform/mesh.hpp"

#include <functional>

/// The workshop of the people's maker: a mesh while it is still soft.
namespace tailor {

/// Every bone that skin hangs on, parents first.
enum Joint : uint8_t {
    Hips, Spine, Chest, UpperChest, Neck, Head, LeftEye, RightEye,
    LeftShoulder, LeftArm, LeftForearm, LeftHand, LeftFingers, LeftFingertips, LeftThumb,
    RightShoulder, RightArm, RightForearm, RightHand, RightFingers, RightFingertips, RightThumb,
    LeftThigh, LeftShin, LeftFoot, RightThigh, RightShin, RightFoot,
    BackHair, LeftHair, RightHair, Joints
};
using Weights = std::array<float, Joints>;

Weights bound(Joint joint);
Weights bound(Joint a, Joint b, float shareOfB);
Weights mixed(const Weights& a, const Weights& b, float shareOfB);

/// 0 below `a`, 1 above `b`, smooth between; `a` may be the greater one.
float smooth(float a, float b, float x);
/// |x|^e with the sign of x: rounds a circle towards a box.
float squarish(float x, float e);

struct Corner {
    Vec3    at, normal;
    Colour  colour;
    Weights weights{};
    float   light = 1, outline = 1;
    bool    drawn = false;                                 ///< lies flat on something else
    float   hangs = 0;                                     ///< 1: the wind moves it as far as any hem
};

struct Model {
    std::vector<Corner>             corners;
    std::vector<std::array<int, 3>> faces;
    std::vector<char>               folds;                 ///< one a face: steps between two cloths, which bend no normal
    struct Moved { Vec3 at, normal; };
    struct Shape {
        std::string        name;
        std::vector<Moved> corners;                        ///< how far each moves and turns
    };
    std::vector<Shape>       shapes;
    std::vector<Mesh::Piece> pieces;                       ///< none: all is solid

    using Ring = std::vector<int>;

    int  add(Vec3 at, Colour colour, const Weights& weights, float light = 1, float outline = 1);
    void face(int a, int b, int c, bool fold = false);                     ///< as given, unless it has no area
    void face(int a, int b, int c, Vec3 inside, bool fold = false);        ///< turned away from `inside`
    void quad(int a, int b, int c, int d, Vec3 inside, bool fold = false); ///< split along its shorter diagonal
    void band(const Ring& a, const Ring& b, bool fold = false, bool closed = true);
    void cap(const Ring& ring, Vec3 tip, Vec3 inside);                     ///< tip and ring share colour and weights
    void bend();                                                           ///< normals from the faces, those of the shapes too
    std::vector<Moved>& shape(const std::string& name);                    ///< as long as `corners`; made if new
    void move(const std::string& shape, int corner, Vec3 by);
    void append(const Model& other);
    void ball(Vec3 middle, Vec3 radii, Colour colour, const Weights& weights, int around = 10, int up = 5);

    MeshRef finished(std::string name, const std::vector<std::string>& bones, const std::vector<Mesh::Rest>& rest) const;
};

/// A model seen along z, from the front or from behind: what drawings are dropped onto.
class Canvas {
public:
    struct Spot {
        Vec3    at, normal;
        Weights weights{};
        std::array<int, 3> corners{};                      ///< of the triangle it lies on
        Vec3    shares;
    };
    explicit Canvas(const Model& model, bool back = false);

    /// The nearest point under x, y; beside the model it moves towards the middle until there is one.
    Spot under(float x, float y) const;
    float side() const { return side_; }                   ///< 1 seen from the front, -1 from behind
    const Model& model() const { return model_; }

private:
    bool hit(float x, float y, Spot& spot) const;

    static constexpr int Cells = 24;
    const Model& model_;
    float        side_;
    Bounds       bounds_;
    std::array<std::vector<int>, Cells * Cells> faces_;
};

/// A flat picture in u, v from 0 to 1, laid on a surface and lifted off it.
struct Drawing {
    int   across = 1, along = 1;
    float lift = 0, outline = 0;
    bool  disc = false;                                    ///< all of v = 0 lies in its middle
    std::function<Vec2(float u, float v)>   place = {};
    std::function<Colour(float u, float v)> paint = {};
};
void draw(Model& onto, const Canvas& canvas, const Drawing& drawing);

}
