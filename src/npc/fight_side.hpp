#pragma once
#include "npc/character_ai.hpp"

#include <span>

class Ride;

/// What a character's files about fights, alarms and companions share.
struct FightSide {
    static bool      isIn(const Fighter& who, std::initializer_list<MoveMode> modes);
    static Ref<Ride> rideOf(const Conduct& who);   ///< the ability, while it rides on somebody
    static void      stepFully(Conduct& who);      ///< no longer as rarely as the unseen do
    static void      becomeSolid(Sitter& who);    ///< after it had passed through others on its way to a seat
    static void      laughOff(CharacterAI& who);   ///< a small child has struck it, or walked into its fight
    static void      endFightsWith(const Object& body);     ///< everybody's, and its own
    static void      calmDown(CharacterAI& who);            ///< out of the fight that it is in
    /// Lowers its weapon and steps back so far, metres. True once it stands there.
    static bool      makeRoom(CharacterAI& who, const Object& from, float room);
    /// Those who have no day stood somewhere before: they must neither end in one heap nor walk on after their opponent.
    static void      backToPlace(CharacterAI& who);
    /// Colliders of that layer, but for its own. Good until its next search.
    static std::span<const Ref<Collider>> around(CharacterAI& who, Vec3 centre, float radius, const std::string& layer);
    /// Something stands in its line of fire.
    static bool      sightBlocked(CharacterAI& who, const Object& opponent, float far = 1e9f);
};
