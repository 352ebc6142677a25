/*
 * Builds a posable test body in code, so that tests need no model. Each bone's offset from its
 * parent is summed to a place in the object's space, and the skeleton is made from those places.
 * Clips come from short texts that go through the same reader as the motion files.
 */
#pragma once
#include "platform/animation.hpp"
#include "platform/animation/clip.hpp"
#include "shapes/person_objects.hpp"
#include "tests/test_world.hpp"

/// The bones of a pupil of 1.56 m, with an animator on the object above them.
inline Ref<Animator> makeBody(Ref<Object> object) {
    static const struct { const char* name; int parent; Vec3 offset; } bones[]{
        {"Hips", -1, {0, .7614f, 0}}, {"Spine", 0, {0, .0882f, 0}}, {"Chest", 1, {0, .1339f, 0}}, {"UpperChest", 2, {0, .0956f, 0}},
        {"Neck", 3, {0, .1296f, -.012f}}, {"Head", 4, {0, .0493f, -.003f}},
        {"LeftShoulder", 3, {-.0251f, .1016f, 0}}, {"LeftArm", 6, {-.0754f, -.01f, -.005f}}, {"LeftForearm", 7, {-.234f, 0, 0}}, {"LeftHand", 8, {-.209f, 0, 0}},
        {"RightShoulder", 3, {.0251f, .1016f, 0}}, {"RightArm", 10, {.0754f, -.01f, -.005f}}, {"RightForearm", 11, {.234f, 0, 0}}, {"RightHand", 12, {.209f, 0, 0}},
        {"LeftThigh", 0, {-.0604f, -.02f, 0}}, {"LeftShin", 14, {.0048f, -.3576f, .006f}}, {"LeftFoot", 15, {.0024f, -.3318f, -.018f}},
        {"RightThigh", 0, {.0604f, -.02f, 0}}, {"RightShin", 17, {-.0048f, -.3576f, .006f}}, {"RightFoot", 18, {-.0024f, -.3318f, -.018f}}};
    Person person;
    // A parent must stand above its children in the table, since its place is read here: Chest
    // comes to .7614 + .0882 + .1339 = .9835 m.
    for (auto& bone : bones)
        person.bones.push_back({bone.name, bone.parent, bone.offset + (bone.parent < 0 ? Vec3{} : person.bones[static_cast<size_t>(bone.parent)].at)});
    auto body = object->add<Animator>();
    makeSkeleton(person, object);
    return body;
}
inline Ref<Animator> makeBody(TestWorld&, Vec3 at = {}) {
    auto object = makeObject("Body");
    object->setPosition(at);
    return makeBody(object);
}

/// One clip out of a few lines as they stand in content/motions.
inline AnimationClipRef clipFrom(const std::string& lines) {
    Motions own;
    own.read("test", lines);
    // Takes the first part of the first motion, so the text must hold at least one.
    return own.motions.begin()->second->parts[0].clip;
}
