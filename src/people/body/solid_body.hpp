#pragma once
#include "platform/component.hpp"
#include "platform/physics.hpp"

#include <vector>

// Who holds somebody's body is worked out here, and nobody else pins it, frees it or makes it solid. In this order: whoever has
// it in their arms or by the hand; what it does, be it sitting, swimming or flying; the floor that it has fallen on; itself,
// while it slips through others. Whom no motor walks rests where they are put.

/// How a body takes part in the world's physics. By itself it stands upright, falls, and gives way when pushed.
struct Grip {
    bool     pushed = true;                            ///< else it stays where it is put, whatever bumps into it
    bool     falls = true;
    uint32_t freeze = Body::Rotation;
    bool     solid = true;                             ///< others bump into it, find it to talk to, and hit it
    bool     passes = false;                           ///< through others
};

/// Makes the body as it is to be now. Abilities and motors ask for it as they start and end.
void settleBody(Object& body);

/// In the arms, on a stretcher, on a slide: until the same one lets go.
void holdBody(Object& body, Ref<Object> by, Grip how);
void letGoOfBody(Object& body, const Object& by);
bool isHeld(const Object& body);

/// On its way through a crowd of chairs it bumps into nobody.
void slipThrough(Object& body, bool on);
/// Where it is stuck it slips past that one thing or person, until it is free of them. People who stand do not stay in each other.
void slipPast(Object& body, Ref<Collider> other);

/// At a wheel, a handlebar or a stick: the seat carries it, and nothing else may.
bool drives(const Object& body);

/// Who holds a body, the latest last. On whoever was held once; only the functions above write it.
class HeldBody : public Component {
public:
    struct By { Ref<Object> who; Grip grip; };
    std::vector<By> by;
    bool            slips = false;
    std::vector<Ref<Collider>> past;                   ///< what it slips past

    void EndSlips();

private:
    Vec3 stood_;                                       // when it last looked
};
