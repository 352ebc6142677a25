#pragma once
#include "platform/maths.hpp"

#include <string>
#include <vector>

/// Lanes, lights, crossings and what else belongs to the streets, as content/town/roads/*.road tell it.
struct RoadNet {
    /// One way, driven on the left half of its street; the line is its middle, corners rounded.
    struct Lane {
        std::string       name;                          ///< "FrontEast", or "FrontEast>EastNorth" for a turn
        float             speed;                         ///< km/h
        std::vector<Vec3> line;
        bool              aside = false;                 ///< to parking places and bays: nobody turns into it by chance
    };
    struct Waypoint {
        Vec3                at;
        std::vector<size_t> next;                        ///< indices of those that one may drive to from here
    };
    struct Light {
        std::string crossing;
        int         group;                               ///< 1 or 2
        Vec3        stop;                                ///< middle of the stop line, which is 3 m wide
        float       turn;                                ///< as the cars look that stop at it
    };
    struct Zone {
        float  speed;
        Bounds area;
    };
    struct Crossing {
        Vec3 from, to;                                   ///< from kerb to kerb
    };
    struct Course {
        std::string       name;
        bool              ring;                          ///< the last point leads to the first
        std::vector<Vec3> points;                        ///< evenly spaced, as splines like them
    };

    std::vector<Lane>     lanes;
    std::vector<Waypoint> waypoints;
    std::vector<std::pair<std::string, size_t>> starts;  ///< model of the car and its first waypoint
    std::vector<Light>    lights;
    std::vector<Zone>     zones;
    std::vector<Crossing> crossings;
    std::vector<Course>   courses;

    /// All of it. Whatever is unknown or leads nowhere throws with file, line and reason.
    static RoadNet read();
};
