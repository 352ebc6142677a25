#pragma once
#include "people/camera_mode.hpp"
#include "people/club.hpp"
#include "people/personality.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <string>

class ItemSub;
class Object;
class SitObject;

/// Who somebody is, and all that it has, feels and is just now. It outlives every change of clothes: assigning it makes
/// another body the same person, and what belongs to a person and not to a body has its place here.
/// Lists are shared from then on: what one of the bodies gets, the other has too.
struct PersonRecord {
    // ---- Who it is ----
    int         ID = -1;                               ///< place in the roster, 0 to 149; -1 is never saved
    int         Sex = 0;                               ///< 0 boy, 1 girl
    int         Age = 16;
    float       Stature = 165;
    std::string Name;                                  ///< a key of the name table, unless the player typed it
    bool        NameChange = false;                    ///< the player typed it
    int         ClassRoom = 0;                         ///< 11 to 32, as on the door; 0 for none
    Ref<SitObject> MySeat;
    Club        JoinedClub = Club::None;
    Personality isPersonality = Personality::Futu;
    bool        Revenge = false;                       ///< strikes back at whom it likes less than -10
    std::string WantEat;                               ///< the favourite food

    // ---- What it has and feels ----
    int   HPMax = 100, HP = 100, Sield = 100, SieldMax = 100, MP = 100, MPMax = 100;
    float ArmStrength = 1, LegStrength = 1, Intelligence = 1;
    int   Hungry = 0, Condition = 0, Money = 500, isMood = 0;
    List<int16_t>      Likability = List<int16_t>(150);                ///< how much it likes whom, -999 to 999
    List<Ref<ItemSub>> items;                          ///< at most 10; never change or destroy one in place, others share it
    List<Ref<Object>>  DefenderChara;                  ///< friends who come along

    // ---- Where it is and belongs ----
    Vec3 Position, Rotation;
    int  State = 0, AnimeState = 0, Goto = 0, WantGo = 0;
    bool isDown = false, isSwim = false;
    float       RagdollResetTime = 3;
    Ref<Object> HomePoint, DefaultPoint, DefaultParent;
    bool        MovedFlag = false;                     ///< the player took it elsewhere: it is not hidden or unloaded
    bool        ActiveOnVisible = false;
    CameraMode  m_CameraMode = CameraMode::Main;
    bool        LookAt = true, LookAt_HeadRotate = true, LookAt_EyeRotate = true;
    int         AttackEffectCount = 0;

    // ---- Charms: when they end, in game seconds of the day; 0 is off ----
    bool TimeCharmON = false;
    int  TimeCharmRecoverUp = 0, TimeCharmDamageDown = 0, TimeCharmLikabilityUp = 0, TimeCharmBarrier = 0;
    int  CharmDay = 0;                                 ///< whose clock these ends mean

    // ---- Size ----
    bool isSmall = false, isBig = false, isBigFace1 = false, isBigFace2 = false;
};
