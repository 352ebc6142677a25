#pragma once
#include "platform/mesh.hpp"

#include <future>
#include <map>

/// What somebody looks like, in numbers and in names from the tables in content/people.
struct PersonLook {
    bool        girl = true;
    float       age = 16, height = 1.56f;          ///< years; metres
    float       build = 0;                         ///< -1 slim to 1 round
    Colour      skin{1, .863f, .769f}, eyes{.604f, .384f, .2f}, hairColour{.227f, .169f, .208f};
    std::string outfit;                            ///< "CharaPlayerBoy/Boku_Uniform1(Player"; a row of outfits.tsv
    std::string hair;                              ///< "Girl_HairPonyB_hnum0", a row of hair.tsv; none: bald
    std::string face;                              ///< "FaceAoi", a row of faces.tsv; none: the usual one
    bool        hat = false;                       ///< one that is no part of the outfit: hair lies flat under it
    std::map<std::string, Colour> colours;         ///< clothes dyed by the outfit's own words: {"blazer", red}

    /// As the tables have them: who wears this outfit by default, and somebody of the cast.
    static PersonLook wearing(const std::string& outfit);
    static PersonLook ofCast(int id);
};

/// Somebody ready to be drawn. All meshes share one skeleton and stand on the ground, looking along z.
///
/// Bones turn by the body's own axes: at zero they stretch the arms sideways. `grip` closes a hand.
/// "BackHair", "LeftHair" and "RightHair" swing what hangs from the head.
/// A pupil stays in its eye while "LeftEye" and "RightEye" turn by at most 12 degrees sideways, 7 up and down.
///
/// The vertices' `u` is the light that reaches a corner (1 all), `v` the width of its outline (0 none), the last byte of
/// their colour 0 on skin and hair. Those take all the warmth of a light, cloth a sixth: white stays white beside a face.
/// Light, as seen, without gamma: with N the normal (turned round on back faces: cloth and hair have two sides),
/// L towards the light, V towards the camera, c the colour, `sun`, `shade` and `sky` colours:
///     x      = (N·L / 2 + .5) * mix(.62, 1, u)
///     lit    = .7 * smoothstep(.44, .50, x) + .3 * smoothstep(.58, .72, x)
///     colour = mix(pow(c, 1.4) * shade * mix(.8, 1, u), c * sun, lit)
///            + c * sky * .1 * (N.y / 2 + .5) * (1 - lit / 2)
///            + smoothstep(.62, .80, 1 - N·V) * smoothstep(-.45, .25, N.y) * .3 * sky * (.35 + .65 * c) * u
/// Outline: body, skirt, hair and worn things again, only their back faces, moved along the normal by
/// .00068 * v * clamp(distance to the camera, 1.5, 14), coloured c * (.50 .38 .44) + (.03 .02 .04).
/// Face, then pupils, come after the body: no depth writing, pulled 2 steps towards the camera, front faces only,
/// triangles in their given order. The far meshes have face and pupils in them and need none of this.
struct Person {
    struct Bone {
        std::string name;                          ///< as clips name them, from "Hips" on; parents come first
        int         parent;                        ///< -1 for the hips
        Vec3        at;                            ///< with stretched arms, from the ground between the feet
    };
    /// Where things lie that are worn but not part of an outfit: their own origin goes there.
    struct Place {
        std::string name;                          ///< "hat", "glasses", "mask", "ears", "wings", "tail"
        std::string bone;
        Vec3        at;
        float       size;                          ///< of this head or trunk, against a grown-up's
    };
    struct Worn {
        std::string name;                          ///< "hat", "mask", "wings", "tail", "ears", "bag"
        MeshRef     mesh;
    };

    /// For "LeftFingers", its child "LeftFingertips" and "LeftThumb", or the right ones; 0 flat, 1 a fist.
    struct Grip { Quat fingers, fingertips, thumb; };
    static Grip grip(bool right, float closed);

    std::vector<Bone>  bones;
    std::vector<Place> places;
    MeshRef            body;                       ///< clothes, skin and the bare head
    MeshRef            skirt;                      ///< none, or with shapes "SkirtLeft", "SkirtRight" and "SkirtSit"
    MeshRef            hair;                       ///< none where a hood or helmet covers it
    MeshRef            face, pupils;               ///< pupils have the face's eye shapes too: set both
    std::vector<Worn>  worn;                       ///< what belongs to the outfit and can be taken off
    MeshRef            middle, far;                ///< everything in one: 1,000 triangles from 12 m on, 300 from 40 m on
};
using PersonRef = std::shared_ptr<const Person>;

/// Equal looks share one person. Made once, then kept in the cache folder; 20 to 50 ms when new.
PersonRef                     makePerson(const PersonLook& look);
/// The same on other processor cores: ask for many, then look in again.
std::shared_future<PersonRef> makePersonLater(const PersonLook& look);
/// Everybody of the cast, once: the town finds them ready, and what it does not need goes with the next release.
void                          makeCastLater();
