// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "npc/character_ai.hpp"
#include "platform/animation.hpp"
#include "platform/ik.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"




