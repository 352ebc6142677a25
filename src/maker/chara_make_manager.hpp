#pragma once
#include "platform/component.hpp"

#include <array>
#include <string>
#include <vector>

class CharacterStatus;

/// The character maker, and the looks that the players have chosen in it. Looks are numbers by playable body:
/// boy, girl, child boy, child girl.
class CharaMakeManager : public Component {
public:
    static inline Ref<CharaMakeManager> Instance;      ///< lives from the maker's scene to the title
    static inline std::vector<int> ClothNum = std::vector<int>(6), FaceNum = ClothNum, HairNum{0, 21, 0, 0, 0, 0},
                                   HairColor = std::vector<int>(6, -1), GlassesNum = ClothNum, HairAcceNum = ClothNum, AcceSubNum = ClothNum,
                                   EyeColorNum = ClothNum, MaskNum = ClothNum, WingsNum = ClothNum, TailNum = ClothNum, EarsNum = ClothNum;

    bool        isFade = false;                        ///< the maker is being left
    int         CharaNum = 1;                          ///< who is edited
    Ref<Object> CanvasPlayMovieUnlock;

    void ChangeGender();
    void MakeTPC_Ready();
    void SetName(const std::string& text);
    void Save(int chara);
    static void LoadUnLock();
    static void SaveUnlock();

    // Fitting parts to a body
    static void VisibleHairSentai(Ref<Object> body, bool visible, int sex = -1);
    static void DestroyColorInfoAccesorry(Ref<Object> body);
    static void SetFacePos(Ref<Object> face, const std::string& bodyName, int sex, int faceType);
    static int  GetFaceType(Ref<CharacterStatus> who);
    static void SetClothOptionPos(Ref<Object> body, int sex, int faceType);
    static void ChangeHairColorSyujutsu(Ref<Object> body);
    static void SetUpperBodytItemPos(Ref<Object> character);
    static void SetLowerBodytItemPos(Ref<Object> character);
    static int  GetClothNum_FromClothName(int slot, const std::string& name);   ///< -1 for none

    void onWake() override { Instance = this; }
};

/// Exists only while the maker runs. Bodies that wake then stay still.
class NowCharaMaking : public Component {
public:
    static inline Ref<NowCharaMaking> Instance;

    void onWake() override { Instance = this; }
};
