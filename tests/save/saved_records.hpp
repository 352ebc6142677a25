#pragma once
#include "platform/list.hpp"
#include "save/record_types.hpp"

/// The saved sides of two game records, without the bodies around them.

struct SavedMarker {
    bool   Changed = true;
    Colour color;
    bool   hasColor2 = false;
    // Written only if hasColor2 is set.
    Colour color2{0, 0, 0, 0};
};

struct SavedCharacter {
    int32_t              ID = 48, Sex = 0, Age = 16, HPMax = 100, HP = 90, Sield = 0, SieldMax = 0, MP = 0, MPMax = 0;
    float                Stature = 165, ArmStrength = 1, LegStrength = 1, Intelligence = 1, RagdollResetTime = 3;
    std::string          Name, WantEat;
    Vec3                 Position, Rotation;
    int32_t              State = 0, AnimeState = 0, Goto = 0, Hungry = 0, Condition = 0, Money = 500, WantGo = 0, isMood = 0, ClassRoom = 11;
    bool                 ActiveOnVisible = true, NameChange = false, Revenge = false, isDown = false, isSwim = false;
    bool                 LookAt = false, LookAt_HeadRotate = false, LookAt_EyeRotate = false;
    bool                 AnimatorOFF_OnUnvisible = true, AnimatorCull_OnUnvisible = true;
    // Four bytes wide, as the enum's int32_t says.
    enum Member : int32_t { Zero, One, Two } isPersonality = Two, JoinedClub = One, Event_EatType = One;
    List<int16_t>        Likability = List<int16_t>(150);
};

// Inherits the longer layout, yet a marker can also be written as ColorChangedScript, which leaves
// the second colour out.
template <> struct SaveType<SavedMarker> : SaveType<ColorChanged2Script> {};
template <> struct SaveType<SavedCharacter> : SaveType<CharacterStatus> {};
