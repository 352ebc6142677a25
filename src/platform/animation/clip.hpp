#pragma once
#include "platform/animation.hpp"

#include <map>

/// Numbers that move side by side from key to key, by the curve that content/motions/README.md gives.
class Track {
public:
    struct Key {
        float time;
        Vec3  value;
        bool  straight = false;                ///< in a line to the next key
    };
    /// In a ring the ends are neighbours.
    explicit Track(const std::vector<Key>& keys, bool ring = false);

    Vec3 at(float seconds) const;

private:
    struct Stretch {
        float from, perSecond;
        Vec3  a, b, c, d;                      // ((d u + c) u + b) u + a, u from 0 to 1
    };
    std::vector<Stretch> stretches_;
};

/// Bones are known by numbers: roles first, then what content/motions/_shared.txt adds. Shapes of the face too.
class AnimationClip {
public:
    struct Event {
        float       at;
        std::string handler;
        Value       argument;
    };
    struct Moved {
        int   number;
        Track track;
    };

    std::string        name;
    std::string        then;                   ///< the state that follows when it is over
    float              seconds = 0;
    bool               loops = false;
    Vec3               pace;                   ///< metres a second on a body whose hips stand at PaceHips
    float              turn = 0;               ///< degrees a second by which the body turns meanwhile
    std::vector<Event> events;
    std::vector<Moved> turns, places, sizes, shapes;

    static constexpr float PaceHips = 0.83f;

    bool made() const { return !turns.empty() || !places.empty() || !shapes.empty(); }
};

/// What plays under a name: one clip, or several that stand at places between which the animator's numbers move.
struct NamedMotion {
    struct Part {
        AnimationClipRef clip;
        Vec3             at;
    };
    std::string              name;
    std::vector<std::string> by;               ///< the numbers' names, up to three
    std::vector<Part>        parts;

    bool made() const { return parts[0].clip->made(); }
};
using MotionRef = std::shared_ptr<const NamedMotion>;

/// All that content/motions holds, read at the first question. Bad data throws with file, line and reason.
class Motions {
public:
    static const Motions& all();
    Motions();
    void read(const std::string& file, std::string_view text);

    MotionRef find(const std::string& skeleton, const std::string& name) const;    ///< none if unknown
    int       boneNumber(const std::string& name) const;   ///< -1 if unknown
    int       shapeNumber(const std::string& name) const;

    std::vector<std::string>         bones, shapes;         ///< by number
    std::map<std::string, MotionRef> motions;               ///< by "skeleton/name"
};

/// A name in a table, which people must be able to play; none is fine, an unknown one throws.
const std::string& motionNamed(const std::string& name);
