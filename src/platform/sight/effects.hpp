#pragma once
#include "platform/maths.hpp"

#include <array>
#include <string>
#include <vector>

/// Small pictures that effects are made of, painted in grain_page.cpp.
enum class Grain {
    Dot, Puff, Ball, Ring, Star, Spark, Heart, Flame,
    Drop, Streak, Petal, Flake, Flower, Note, Coin, Splinter,
    Arrow, Anger, Smile, Angry, Z, Blush, Tongue, Spot,
    Blade, Veil, Tears, Beam, Bolt, Disc, Triangle, Glare,
    Count
};

/// One line of an effect: which grains it gives off, and how they fly.
struct GrainKind {
    Grain picture = Grain::Dot;
    float rate = 0;                            ///< a second
    int   burst = 0;                           ///< at once
    float after = 0, during = 0;               ///< seconds from the effect's begin; 0: to its end
    Vec2  life{1, 1};                          ///< seconds, from and to; 0: as long as the effect plays
    Vec2  size{.1f, .1f};                      ///< metres
    float grow = 1;                            ///< size at the end, against the first
    std::vector<Colour> colours{Colour{}};     ///< over its life
    Vec2  fade{.1f, .4f};                      ///< share of its life in which it comes and goes

    enum Shape { Point, Sphere, Circle, Edge, Box } from = Point;
    Vec3  at, room;                            ///< middle and half size of where they begin
    Vec3  fly;                                 ///< metres a second
    float out = 0;                             ///< speed away from the middle; below 0 towards it
    float vary = .3f;                          ///< how much single ones differ in speed
    float pull = 0;                            ///< of gravity, metres a second squared
    float drag = 0;                            ///< share of speed lost in a second
    float turn = 0;                            ///< degrees
    float tilt = 0, spin = 0;                  ///< more of them, and degrees a second, to either side
    float sway = 0, bob = 0;                   ///< metres to the side, and up and down, once in two seconds
    float circle = 0;                          ///< degrees a second round the upright axis
    Vec2  pulse;                               ///< times a second, share of its size
    float streak = 0;                          ///< length along its flight, against its width

    enum Facing { Viewer, Ground, Front } facing = Viewer;
    bool  glow = false;                        ///< adds its light
    bool  held = false;                        ///< goes with its object; others stay where they were given off
    bool  aroundCamera = false;                ///< weather
};

/// An effect as a file in content/effects describes it.
struct Effect {
    std::string            name;
    float                  seconds = 0;        ///< it gives off grains; 0: until stopped
    std::vector<GrainKind> kinds;
    Colour                 light{0, 0, 0};
    float                  reach = 0;          ///< of its light, metres; 0: none

    float longestLife() const;                 ///< of a grain, delays included

    static const Effect* find(const std::string& name);   ///< none if no file describes it
    static std::vector<std::string> names();
};
