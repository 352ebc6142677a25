#pragma once
#include "platform/mesh.hpp"

/// Cloth that hangs round legs and stays outside them, whatever they do: a skirt, a tunic, a coat's tails.
/// What is printed on it, and what closes it from below, goes with it.
class Draped {
public:
    /// Where a bone takes the skin that was laid over it.
    struct Bent {
        Vec3 x, y, z, at;
        Vec3 turned(Vec3 way) const { return x * way.x + y * way.y + z * way.z; }
    };

    Draped(const Mesh& cloth, const Mesh& body);

    /// Moves what legs would come through. `at`: the cloth's corners before its bones bend it.
    void lay(const std::vector<Bent>& bones, std::vector<Vec3>& at) const;

private:
    static constexpr int Girths = 6;

    /// A thigh or a shin, as thick as whatever covers it.
    struct Limb {
        size_t                    bone;                    ///< of the cloth
        Vec3                      top, end;
        std::array<float, Girths> girth;
    };
    struct Hanging {
        uint32_t corner;
        Vec3     outwards;
        float    off;                                      ///< metres from the leg: an apron lies over its skirt
    };
    struct Riding {
        uint32_t                corner;
        std::array<uint32_t, 3> on;
        Vec3                    shares;
    };

    /// How far outwards of a limb a corner is, and has to be: beside a lifted leg cloth hangs from it like a tent.
    struct Over { float out, least; };
    static Over             over(const Limb& limb, const Bent& bone, Vec3 at, const Hanging& corner);
    std::vector<int>        parts() const;                 ///< which connected piece of cloth each corner belongs to
    void                    ride(uint32_t corner, const std::vector<uint32_t>& faces);

    const Mesh&          cloth_;
    std::vector<Limb>    limbs_;
    std::vector<Hanging> hanging_;
    std::vector<Riding>  riding_;
};
