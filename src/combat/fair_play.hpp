#pragma once

class Object;

/// Who may be struck by whom, and when. Blows, shots, crashes and blasts ask here, and so does whoever looks for an opponent.
struct FairPlay {
    static bool isSmallChild(const Object& who);       ///< by its kind of body, or shrunk to a child's size; a mother to be counts too
    static bool isSpared(const Object& who);           ///< a small child, or somebody who lies there: no blow is meant for them
    static bool follows(const Object& who, const Object& leader);      ///< as a friend at one's side
    static bool sameCrew(const Object& one, const Object& other);      ///< their toys do nothing to each other
    static bool isPasserBy(const Object& who, const Object& attacker);         ///< in the way of the player, who is after robbers
    static bool mayFight(const Object& one, const Object& other);      ///< neither is a small child
};
