#pragma once
#include "platform/mesh.hpp"

#include <span>

/// An object built from its few lines under content/things/: a still body, parts that code moves, places that code looks up.
/// In metres; it looks to +z and stands on its origin.
struct Thing {
    struct Part {
        std::string name;
        int         parent = -1;       ///< the part it hangs on; -1 is the thing itself
        Vec3        at;                ///< pivot, in the parent's space, as is `turn`
        Quat        turn;
        MeshRef     near, far;         ///< round the pivot
    };
    struct Point {
        std::string name;
        int         parent = -1;
        Vec3        at;
    };

    /// What a template adds, a seat or a bed, and all the places that it has here.
    struct Fitting {
        struct Place {
            Vec3 at;
            Quat turn;
        };
        std::string        path;
        int                parent = -1;
        std::vector<Place> places;
    };

    std::string          path;
    MeshRef              near, far;    ///< the body without its parts; may be empty
    std::vector<Part>    parts;        ///< parents come first
    std::vector<Point>   points;
    std::vector<Fitting> fittings;
    Bounds               bounds;       ///< with all parts at rest
    float                farFrom = 0;  ///< metres from which the far meshes do

    const Part* part(std::string_view name) const;   ///< none if it has no such part
    Vec3        point(std::string_view name) const;  ///< a point's or part's place, in the thing's space; else the middle of its top
};

/// All things the texts describe. Their texts are read at the first call, each is built when first asked for and kept for good.
/// Faulty texts stop the load with file, line and reason. Safe to call from any thread.
class Things {
public:
    static const Thing*             find(const std::string& path);   ///< none if no text describes it
    /// The same with the colours that its text calls $1, $2 …
    static const Thing*             find(const std::string& path, std::span<const Colour> colours);
    /// One that stands in no file but has these lines. Letters on it must also stand in a file.
    static const Thing&             made(const std::string& lines);
    static std::vector<std::string> paths();
    static const std::string&       described(const std::string& path);      ///< for tables: throws if no text describes it
};
