#pragma once
#include "platform/component.hpp"
#include "platform/ref.hpp"

class CharacterAI;
class Object;

/// Whose turn it is, on a player whom several people fight at once: one of them comes forward, the others make room and cheer.
class Turns : public Component {
public:
    static bool mayStrike(CharacterAI& who, Object& opponent);         ///< it comes forward if nobody else is there
    static void isStruck(CharacterAI& who, Object& by);                ///< that is an invitation
    static void hasShot(const CharacterAI& who, Object& at);           ///< one shot is a turn
    static void watch(CharacterAI& who, const Object& opponent);       ///< what all others do meanwhile
    static Ref<CharacterAI> inFront(const Object& opponent);           ///< who has the turn

private:
    static Ref<Turns> of(Object& opponent);
    bool goesOn() const;
    bool rests(const CharacterAI& who);
    bool isNext(const CharacterAI& who) const;
    bool isOvertakenBy(const CharacterAI& who) const;
    void comeForward(CharacterAI& who);
    void stepBack(double breath);

    Ref<CharacterAI> forward_, last_;
    double begun_ = 0, since_ = 0, next_ = 0;          // when it came forward; when it was close last; when the next one may
    double fell_ = 0;                                  // when the player last sat on the floor
    bool   rests_ = false;                             // since then, until the player strikes
};
