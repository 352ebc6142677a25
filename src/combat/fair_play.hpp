#pragma once

class Object;

/// Who may be struck by whom, and when. Blows, shots, crashes and blasts ask here, and so does whoever looks for an opponent.
struct FairPlay {
    static bool isSmallChild(const Object& who);       ///< by its kind of body, or shrunk to a child's size; a mother to be counts too
    static bool mayFight(const Object& one, const Object& other);      ///< neither is a small child
};
