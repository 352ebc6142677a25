#pragma once
#include "npc/action_mode.hpp"
#include "platform/component.hpp"

#include <optional>
#include <string>

class CharacterAI;
class CharacterStatus;
class SitObject;
class SystemManager;
enum class ClothType;
enum class DeskObjType;
struct ActionPose;

/// The wanted one, or one close by if somebody else has taken it.
Ref<SitObject> freeSeat(CharacterAI& who, Ref<SitObject> wanted);
bool           isPlayersDesk(const SitObject& seat);                   ///< which stays free for them

/// Carries out one of a character's actions, once. Most are over at once; turning, talking and waiting ones come back in every
/// step until they are.
struct ActionSide {
    CharacterAI& who;
    bool resets = false;                               ///< the action is forgotten once it has begun

    void run(ActionMode action);

    // What actions are made of
    void reset();
    void end();                                        ///< forgets it in any case
    void resetAndComplete();
    void play(const std::string& base, const std::string& upper, bool haveItem = false, bool canMove = false);
    Ref<Object> hold(DeskObjType kind, bool left = false);
    Ref<Object> layBefore(Ref<SitObject> seat, DeskObjType kind, int sex = 0);
    bool sitOn(Ref<SitObject> seat);                   ///< false without a seat
    void sitNear(Vec3 place);                          ///< who finds no free bed; without a free seat it stands
    void ownSeatFirst();

    // character_ai_action.cpp
    void strike(const ActionPose& pose);
    void playNamed(bool upperOnly);
    void changeInto(ClothType cloth);
    void show(bool on, bool all);
    void vanish();
    void followTimetable(bool club);
    void waitForAnkou();
    void pulseKitchen();
    bool searchHorse();
    void goToHorse();
    void rideHorse();
    void aimAtPlayer();
    void clearTrophy();

    // character_ai_action_seat.cpp
    void stand();
    void lieDown();
    void sit();
    std::optional<Ref<SitObject>> seatOfRoom();
    void write();
    bool onTheWayToSeat();
    void passTime();
    void haveLunch();
    void sleepAway();

    // character_ai_action_talk.cpp
    void talk(const char* base, const char* upper);
    void sayNextLine();
    void greetWith(const std::string& line);
    void faceTarget();
    void turnAsTarget();
    void turnTo(float heading, bool atOnce);
    void lookAtPlayer();
    void face(float heading);
};
