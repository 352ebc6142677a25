#pragma once
#include "looks/edit_type.hpp"
#include "looks/look_table.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

class CharacterStatus;
class HairAcceScript;
class TextField;

/// The character maker, and all that people can look like: what there is to wear, what the playable characters have
/// chosen, what is still locked, and how each part gets onto a body and fits it.
///
/// `chara` is a kind of body: 0 boy, 1 girl, 2 child boy, 3 child girl. Where a body is given, -1 for it or for the
/// face means its own.
class CharaMakeManager : public Component {
public:
    static inline Ref<CharaMakeManager> Instance;      ///< lives from the maker's scene to the title

    // ---- What there is to wear, by number. 0 of the small things is none ----
    static const LookTable HairAcceStr, HairAcceNames, GlassesResStrs, GlassesNames, MaskResStrs, MaskNames, WingsResStrs, WingsNames,
        TailResStrs, TailNames, EarsResStrs, EarsNames, ClothStrBoy, ClothNameBoy, ClothStrGirl, ClothNameGirl, ClothStrChildBoy,
        ClothNameChildBoy, ClothStrChildGirl, ClothNameChildGirl;
    static const std::array<LookTable, 2> FaceRes, HairResStrs;        ///< boys', girls'

    static const LookTable* ClothStr(int chara);       ///< none for other bodies
    static int GetClothNum_FromClothName(int chara, const std::string& name);  ///< -1 for none
    static int GetHairNum(const std::string& name);    ///< "Hair_Rizento_hnum2(Clone)" is 2

    // ---- What the playable characters have chosen ----
    static constexpr int Charas = 6, Outfits = 100;
    static constexpr int Girl = 1;
    static inline int Played = Girl;                   ///< who walks into the town: whom one made or played last
    using Choices = std::vector<int>;
    using Grid = std::vector<Choices>;
    static constexpr int GirlsUsualHair = 21;
    static inline Choices ClothNum = Choices(Charas), FaceNum = ClothNum, HairNum{0, GirlsUsualHair, 0, 0, 0, 0}, HairColor = Choices(Charas, -1),
                          GlassesNum = ClothNum, HairAcceNum = ClothNum, AcceSubNum = ClothNum, EyeColorNum = ClothNum, MaskNum = ClothNum,
                          WingsNum = ClothNum, TailNum = ClothNum, EarsNum = ClothNum;
    static inline Grid ClothMateColorBoy, ClothMateColorGirl;          ///< by outfit and material; below 1 its own colour
    static inline Grid MateUVOffsetNum = Grid(10, Choices(Outfits));   ///< by character and outfit: which pattern

    static void   RememberLook(Ref<Object> body, int chara);           ///< chooses what it wears now
    static void   InitMateColor(int chara);            ///< -1 makes both grids
    static void   MateUVOffsetNumReSize();

    // ---- Colours are chosen by their numbers ----
    static Colour                GetChangeColor(int code);             ///< dark grey for what is not in the palette
    static std::optional<Colour> GetEyeColor(int preset);              ///< 1 to 10
    /// What is chosen for a part, to read or to set; none for what has no colour of its own. Below 1 it keeps what it came with.
    static int*   ChosenColor(int chara, EditType part, int slot);
    /// What is chosen for an outfit, by the words that its table has for its colours.
    static std::map<std::string, Colour> OutfitColors(int chara, const std::string& outfit);

    // ---- Kept in a file for each slot ----
    bool NameEdited = false;

    static std::string SlotStr();
    static std::string CharaKeyPrefix(int chara);
    static bool SaveCostume(int chara);                ///< the girl's file holds everybody's choices. False: it has told why not
    bool        Save(int chara);
    bool        Load(int chara, bool apply);           ///< false when nothing was ever saved
    static bool LoadCostume(int chara);
    static bool HasCostume();                          ///< somebody was made for this slot
    static bool ReadCostumes();                        ///< of both; what a slot has no file for is as everybody knows them
    static void DeleteSaveData(int mode);              ///< of early versions; 1 locks everything again

    // ---- What is locked, for all slots ----
    static void LoadUnLock();
    static void SaveUnlock();
    static bool GetisLockCloth(int chara, int number);
    static bool GetisLockHair(int chara, int number);
    static bool GetisLockAcce(int number);
    static bool GetisLockMask(int number);
    static bool GetisLockGlasses(int number);
    static bool GetisLockWings(int number);
    static bool GetisLockTail(int number);
    static bool GetisLockEars(int number);
    static void SetisLockCloth(int chara, int number, bool locked);
    void UnlockCloth(int number);                      ///< of who is edited
    void UnlockHair(int number);
    void UnlockGlasses(int number);
    void UnlockAcce(int number);
    void UnlockMask(int number);
    void UnlockWings(int number);
    void UnlockTail(int number);
    void UnlockEars(int number);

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

    // ---- The maker: the boy and the girl stand there as dolls, and one of them is edited ----
    bool        isFade = false;                        ///< the maker is being left
    static inline bool StartsGame = false;             ///< a new game waits for whoever is made here
    int         CharaNum = 1;                          ///< who is edited
    EditType    EdittingType = EditType::Cloth;        ///< what of them is coloured
    int         EditMateNum = 0;                       ///< 0 its first colour, 1 its second
    Ref<Object> CanvasPlayMovieUnlock, DollStand;
    Ref<Object> CameraTargetFace, CameraTargetBody;    ///< from where the camera sees a face and the whole doll
    Ref<TextField> inputManager;                       ///< for the name

    Ref<Object> Doll() const { return at(dolls_, CharaNum); }
    void ChangeGender();
    void SetName(const std::string& text);
    void RefreshNameInput();
    void CameraTargetToFace();
    void CameraTargetToBody();
    void TurnRound(bool back);                         ///< the doll shows its back or its front, until a thumb turns it
    void ShowLook(int chara);                          ///< the doll as it is chosen, whatever it wore
    void MakeTPC_Ready();                              ///< the bodies that will walk into the town

    // Each wears its new thing in the next picture; 0 of the small things is none.
    void ChangeClothing(int number);
    void ChangeHair(int number);
    void ChangeFace(int number);                       ///< -1 is the next one
    void ChangeGlasses(int number) { change(EditType::Glasses, number); }
    void ChangeHairAcce(int number) { change(EditType::HairAcce, number); }
    void ChangeMask(int number) { change(EditType::Mask, number); }
    void ChangeWings(int number) { change(EditType::Wings, number); }
    void ChangeTail(int number) { change(EditType::Tail, number); }
    void ChangeEars(int number) { change(EditType::Ears, number); }

    /// Whether the outfit leaves room for such a thing. If not, it says so, and takes off what is in its way.
    bool CanChange(EditType part, bool showMessage);
    static bool LeavesRoom(const std::string& outfit, EditType part);
    static bool LeavesRoom(const Object& wearer, EditType part);       ///< the same in town; says so, too

    void SelectPart(EditType part);                    ///< for the colours
    void ChangeEditingMaterial(int slot);
    void ChangeColor(int code);
    void ChangeEyeMate(int preset);
    void ChangeMaterialUVOffset();                     ///< the next pattern

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    Routine SaveStatusesRoutine(List<Ref<CharacterStatus>> statuses);
    void    nameInSlot();
    void    unlock(std::vector<bool>* locks, int number, const char* category);
    void    change(EditType part, int number);
    void    wearAgain();                               // face, hair and colours of the edited doll, as they are chosen now
    void    lookOn(float step);

    std::array<Ref<Object>, 2> dolls_;
    Ref<Object> view_;
    bool        seen_ = false;                         // the camera has been where it was sent
    float       spin_ = 0;                             // degrees in the last frame
    std::optional<float> turnsTo_;                     // degrees from the front
};

/// Exists only while the maker runs. Bodies that wake then stay still.
class NowCharaMaking : public Component {
public:
    static inline Ref<NowCharaMaking> Instance;

    void onWake() override { Instance = this; }
};
