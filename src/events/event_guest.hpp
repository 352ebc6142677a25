#pragma once
#include "inventory/trophy_id.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "shapes/person.hpp"

#include <string>
#include <vector>

class Object;

/// Somebody whom an event brings, and what they do there: a row of its file.
struct EventGuest {
    std::string Who;                                   ///< whose body, by its path
    std::string Name;                                  ///< none: that of the body
    Vec3        At;
    float       Turn = 0;
    std::string Hair;                                  ///< none: that of the body
    Colour      HairColour{0, 0, 0, 0}, Dress{0, 0, 0, 0};
    bool        Sits = false;                          ///< on the seat that stands there
    std::vector<std::string> Plays;                    ///< motions, one after the other, over and over
    std::string Says;                                  ///< its greeting; none: like everybody
    TrophyID    Trophy = TrophyID::None;               ///< whoever knocks out all that share it wins it
    bool        Peaceful = false;                      ///< a neighbour where neighbours can be hurt, else an enemy
    bool        Trusts = false;                        ///< goes with whoever asks
    bool        Guards = false;                        ///< goes for whoever comes near
    bool        Always = false;                        ///< also while enemies are off: a mission has sent for it
    bool        Gentle = false;                        ///< its blows only tickle: nobody may come to lie where it stands
    Ref<Object> Figure;                                ///< stands there meanwhile; one that can wake does so when the player touches it

    // As data files name them: what nobody has made stops the load
    std::string              body() const { return Who; }
    void                     setBody(std::string path);
    std::string              hair() const { return Hair; }
    void                     setHair(std::string name);
    std::vector<std::string> motions() const { return Plays; }
    void                     setMotions(std::vector<std::string> names);
};

/// On a guest who only watches: others may brawl as much as they like, it stays.
class Onlooker : public Component {};

Ref<Object> bring(const EventGuest& guest);
Ref<Object> bring(const std::string& who, const Object& place);
void        settle(const EventGuest& guest, Object& body);             ///< a frame later: it sits down and begins
void        playNext(const EventGuest& guest, Object& body, int turn); ///< unless it has other worries
void        giveStamina(const std::string& who, Object& body);           ///< how much that opponent can take, and gives
void        shakeHands(Object& body);                  ///< it gets up again and laughs about the fight
void        sendAway(Ref<Object> body);                ///< out of fights, seats and arms, then gone
void        putBack(const EventGuest& guest);          ///< its figure
std::shared_future<PersonRef> sew(const EventGuest& guest);            ///< its looks, on another core; none for machines
void        sewAhead(const std::vector<std::string>& bodies);       ///< the same, before those come who give no warning
bool        enemiesAreOff();                           ///< the player wants none
