#pragma once
#include "looks/edit_type.hpp"
#include "platform/ref.hpp"

#include <string>

class CharacterStatus;
class HairAcceScript;
class Object;

/// How each part gets onto a body, anybody's, and fits it. -1 for `chara` or the face means its own.
struct Dressing {
    // ---- Head ----
    static Ref<Object> MakeFaceObj(int chara, int face);
    static void        SetFacePos(Ref<Object> face, const std::string& bodyName, int chara, int faceType);
    static int         GetFaceType(Ref<Object> body);
    static int         GetFaceType(Ref<CharacterStatus> who);
    static Ref<Object> GetFaceTrm(Ref<CharacterStatus> who);           ///< where glasses and masks hang

    static Ref<Object> ChangeHair(Ref<Object> body, int number, int chara = -1, int faceType = -1, bool replace = true);
    static Ref<Object> MakeHairObj(int chara, int number);
    static void        SetHairPos(Ref<Object> hair, int number, int chara, int faceType);
    static void        VisibleHair(Ref<Object> body, bool visible, int chara = -1);
    static void        VisibleHairSentai(Ref<Object> body, bool visible, int chara = -1);      ///< under helmets, caps and wigs
    static void        ChangeHairColorSyujutsu(Ref<Object> body);

    // ---- What is put on; 0 takes it off. What belongs to an outfit stays ----
    static Ref<Object> ChangeHairAcce(Ref<Object> body, int number, int chara = -1, int faceType = -1, bool replace = true);
    static Ref<Object> ChangeMask(Ref<Object> body, int number, int chara = -1, int faceType = -1, bool replace = true);
    static Ref<Object> ChangeGlasses(Ref<Object> body, int number, int chara = -1, int faceType = -1, bool replace = true);
    static Ref<Object> ChangeWings(Ref<Object> body, int number, int chara = -1, int faceType = -1, bool replace = true);
    static Ref<Object> ChangeTail(Ref<Object> body, int number, int chara = -1, int faceType = -1, bool replace = true);
    static Ref<Object> ChangeEars(Ref<Object> body, int number, int chara = -1, int faceType = -1, bool replace = true);
    static void SetHairAccePos(Ref<Object> target, int number, int chara, int faceType, Ref<CharacterStatus> who, Ref<HairAcceScript> own = {});
    static void SetMaskPos(Ref<Object> mask, int chara, int faceType);
    static void SetGlassesPos(Ref<Object> glasses, int chara, int faceType, Ref<CharacterStatus> who = {});
    static void SetWingsPos(Ref<Object> wings, int chara, int faceType = -1);
    static void SetTailPos(Ref<Object> tail, int chara = -1, int faceType = -1);
    static void SetEarsPos(Ref<Object> ears, int chara, int faceType = -1);
    static void SetUpperBodytItemPos(Ref<Object> character);
    static void SetLowerBodytItemPos(Ref<Object> character);
    static void SetClothOptionPos(Ref<Object> body, int chara, int faceType);  ///< the outfit's own hat, mask and ears
    static void DestroyColorInfoAccesorry(Ref<Object> body);

    // ---- What goes together ----
    static bool LeavesRoom(const std::string& outfit, EditType part);
    static bool LeavesRoom(const Object& wearer, EditType part);       ///< the same in town; says so, too
};
