#pragma once
#include "shapes/person.hpp"
#include "shapes/person_model.hpp"

namespace tailor {

/// The measures of a body in metres, from sex, age, height and build. Arms hang 36 degrees below level while it is dressed.
struct Figure {
    explicit Figure(const PersonLook& look);

    struct Girth { float wide, deep, forward; };           ///< half width, half depth, how far its middle lies in front

    bool  girl, child, man;
    float age, build;
    float size;                                            ///< 1 for somebody of 1.56 m
    float height, head;                                    ///< head: from chin to crown
    float chin, neck, shoulder, chest, waist, hip, crotch, knee, ankle;   ///< heights
    float shoulderWide, legWide;                           ///< from the middle to the joint
    Girth chestGirth, waistGirth, hipGirth;
    float upperArm, forearm, hand, foot;                   ///< lengths; foot: against a pupil girl's
    float shoulderThick, elbowThick, wristThick, thighThick, kneeThick, ankleThick, neckThick;   ///< radii

    /// Clothes are measured by marks: 5 chin, 4 neck, 3 chest, 2 waist, 1 hip, 0 crotch, -1 knee, -2 ankle, -3 ground.
    float   heightOf(float mark) const;
    float   markOf(float height) const;
    Girth   girth(float height) const;                     ///< of the bare trunk
    Weights trunkWeights(Vec3 at) const;

    std::array<Vec3, Joints> joints;                       ///< as dressed
    static Vec3 along(bool right);                         ///< where the arm points while it is dressed
    static Vec3 over(bool right);                          ///< at a right angle to it, upwards

    std::vector<Person::Bone> skeleton() const;            ///< with arms stretched sideways
    std::vector<Mesh::Rest>   rest() const;
};

const std::vector<std::string>& jointNames();
Joint                           jointNamed(const std::string& name);       ///< throws if there is none

}
