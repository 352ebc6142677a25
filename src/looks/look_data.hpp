#pragma once
#include "looks/edit_type.hpp"
#include "looks/look_table.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

class Object;

/// All that people can look like: what there is to wear, what the playable characters have chosen, and what is locked.
/// `chara` is a kind of body: 0 boy, 1 girl, 2 child boy, 3 child girl.
struct LookData {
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
    static std::string SlotStr();
    static std::string CharaKeyPrefix(int chara);
    static bool SaveCostume(int chara);                ///< the girl's file holds everybody's choices. False: it has told why not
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
};
