#pragma once
#include "platform/picture.hpp"
#include "platform/sight/effects.hpp"

/// The grains that one playing effect has given off. Each flies by a formula from its birth on, so that nothing is
/// lost or slow when nobody looked for a while. Only who draws keeps them; the world's chance is not touched.
class GrainCloud {
public:
    struct Seen {
        Grain             picture;
        Vec3              at, along;           ///< `along`: its flight, for streaks
        float             size, length;        ///< length 0: as wide as high
        float             turn;                ///< degrees
        Colour            colour;
        GrainKind::Facing facing;
        bool              glow;
    };

    void update(const Particles& effect, Vec3 camera);
    void look(const Particles& effect, std::vector<Seen>& into) const;

private:
    struct One {
        int    kind;
        double born;
        float  life, size, turn, spin, phase;
        Vec3   from, velocity;
        Colour colour;
        float  ground = -1e30f;                ///< where weather ends: no roof lets it through
    };
    One   born(const GrainKind& kind, int index, double when);
    void  give(const Particles& effect, int kind, double when, Vec3 camera);
    void  takeSingles(const Particles& effect);
    float chance();
    float between(float low, float high) { return low + (high - low) * chance(); }

    std::vector<One>   all_;
    std::vector<float> owed_;                  // shares of grains that are due, by kind
    double             until_ = 0;             // all births before are done
    int                played_ = 0;
    uint32_t           seed_ = 0;
};
