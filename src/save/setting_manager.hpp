#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "save/follow_type.hpp"
#include "save/loaded_assets.hpp"
#include "save/resolution_quality.hpp"
#include "save/student_density.hpp"
#include "save/unlock_type.hpp"

#include <array>
#include <chrono>
#include <string>
#include <vector>

class CharacterStatus;
class ItemSub;

/// Everything that outlives a scene and is no state of the world: settings, the chosen slot, names, what is unlocked.
/// Fields are read and written directly; `SaveSystem` makes a change last.
class SettingManager : public Component {
public:
    struct ScreenResolution { int width = 0, height = 0; };
    using LoadedAssets = ::LoadedAssets;

    static inline Ref<SettingManager> Instance;

    // ---- Save slots and the names of single keys ----
    static constexpr int Slots = 5, PlayerNames = 10;

    int  Slot = 0;
    std::array<bool, Slots> Saved{};                   ///< which slots hold a game
    bool Started = false;                              ///< a game was started once
    bool ContinueFlag = false;                         ///< a saved game is continued
    List<Ref<CharacterStatus>> characterStatuses;      ///< what the title shows of a slot
    static const std::array<const char*, 5> OwnNames;  ///< of the playable characters, before somebody types others
    /// By slot and playable character. Names that the player typed are shown as they are, others are keys of the name table.
    static inline std::array<std::array<std::string, PlayerNames>, Slots> Cname;
    static inline std::array<std::array<bool, PlayerNames>, Slots>        CnameChange{};

    std::string        SlotStr() const { return SlotStr(Slot); }
    static std::string SlotStr(int slot) { return "_Slot" + std::to_string(slot); }
    bool               SlotIsAnothers() const;         ///< it holds a game, but not the one that is played
    std::string        GetKeyOption(int chara) const { return "_Chara" + std::to_string(chara) + SlotStr(); }

    // ---- The settings file ----
    bool Shadow = true;                                ///< of the sun; weak devices begin without
    bool CharaOutline = false, Fps30limit = true, TextureHalf = false;
    bool SmallAttackButton = false, HideAttackButton = false, SmoothCamera = false;
    bool Violence = true, ChatGreeting = true, ParticleChara = true, LipSync = true, Blush = true;
    bool ActionHoldHandsEnd = true, BestFriendFollowMe = true, HairPhysics = true, RoomLight = true, LookAtNearCharacter = false;
    bool HelpButton = true, CameraButton = true, SaveButton = true, RadarButton = true, MissionButton = true, UITransparent = false;
    bool KyukyusyaTankaFreeze = false;                 ///< who lies on the ambulance's stretcher is held rigid
    bool ReleaseMaterialCostume = true;                ///< a replaced outfit frees its materials
    bool FunnyMode = false, TransitionEffect = true;
    uint8_t        FaceShadeTypeNum = 0;               ///< 0 normal, 1 smooth
    StudentDensity NumberOfStudents = StudentDensity::Max;

    void LoadSystem();
    /// The title's slot buttons leave the outline, the unlocked characters and the look alone: `flag` false.
    void SaveSystem(bool flag);
    void LoadSystemExe();                              ///< shows the settings and lets the scene follow them
    void ApplyHairPhysicsOff();

    // ---- For this run only ----
    bool  JoystickON = false, JoystickSetFlag = false;
    float SmoothCameraMove = 0.07f, SmoothCameraTurn = 0.05f;
    bool  EnemyOFF = false;
    float FollowDistance = 1.5f, FollowSpeed = 0.5f;   ///< of companions
    FollowType followType = FollowType::None;
    float HugDistance = 0;
    bool  IgnoreCollision = false, LifeBar = true, WalkMode = false;
    bool  JetPackVisible = true;                       ///< and its flames, while somebody flies
    int   ChatSize = 20;
    short windPower = 0, windRotation = 0;
    bool  FunnyModeCheck = false;
    bool  MaskSaveFlag = false;                        ///< somebody's mask changed: the next save keeps the choice
    bool  HideUIFlag = false;
    bool  SaveSetumei = false, SaveSetumeiHideFlag = false;            ///< the save help was shown, or need not be

    // ---- The account; password and private id lie with the desktop's secrets ----
    static inline std::string yuaidhi, opnyuaidhi, pasu, handlename;
    static inline float       ConnectWait = 0;         ///< seconds until the next list of shared props is asked for
    static constexpr std::chrono::system_clock::time_point UnixEpoch{};
    int     PropsVerInt = 103'880;
    uint8_t LoginNameChangeCnt = 0;                    ///< the name cannot be changed again before this is 0

    Routine            MakeLoginID(std::string name, std::string language);
    Routine            ChangeNameID(std::string name, std::string language);
    Routine            Login();                        ///< with what was typed into the edit canvas
    void               RefreshSharePropsLoginUI();
    void               NameChangeCooldown();
    static std::string RandomIdString(int count);

    static void        LogMessage(const std::string& text);
    static int64_t     GetUnixTime(std::chrono::system_clock::time_point time);
    static std::string AesEncrypt(const std::string& bytes, const std::string& iv, const std::string& key);

    // ---- Colours of the playable characters' looks, -1 for none ----
    std::array<int, 6>  PlayerHairC{}, PlayerEyeC{};
    std::array<int, 10> PlayerGlassesC{}, PlayerMaskC{}, PlayerWingsC{}, PlayerTailC{}, PlayerEarsC{}, PlayerHairAcceC{}, PlayerHairAcceC2{};

    // ---- What is locked: true. The same for all slots but for the playable characters ----
    static constexpr uint8_t LockArrayNum = 100;
    static inline std::vector<bool> LockHairBoy, LockHairGirl, LockClothingBoy, LockClothingGirl, LockHairAcce, LockGlasses, LockMask,
        LockClothingChildBoy, LockClothingChildGirl, LockEquipItem, LockWings, LockTail, LockEars;

    static void UnLockCostumeInit(int table);          ///< locks the table of that number, 0 all, up to what everybody has
    static void UnLockInit();                          ///< unlocks what everybody has
    static void LoadUnLockRepair();
    static void UnlockCloth(int outfit);               ///< of the controlled body's kind
    void UnlockChara(int chara);
    void SaveUnlockChara();
    void LoadUnlockChara();

    // ---- Weak devices ----
    ScreenResolution  cResolution;                     ///< the device's
    ResolutionQuality mResolutionQuality = ResolutionQuality::Middle;
    bool LowSpec70 = false, LowSpec100 = false;        ///< the graphics adapter is slow, or middling
    bool MemorySave = false;
    // Vehicles that stand in the town
    bool LoadCar_CompactMyCar = true, LoadCar_SportsMyCar = true, LoadCar_SUVMyCar = true, LoadCar_SedanSchool = true,
         LoadCar_SedanSuiren = true, LoadCar_Kyukyusya = true, LoadCar_Syoubousya = true, LoadCar_SedanPatrol = true,
         LoadCar_CompactPatrol = true, LoadCar_KeitoraPatrol = true, LoadCar_MinivanPatrol = true, LoadCar_BikeEV = true,
         LoadCar_BikePolice = true, LoadCar_PatoCar = true;

    bool LoadMemorySaveModelSetting();                 ///< false if nobody has chosen yet
    void SaveMemorySaveModelSetting();
    bool* StandsInTown(int vehicle);                   ///< its flag above by number, none beyond the last
    void RefreshMemorySaveModels();
    void StudentsMinus();
    void StudentsPlus();
    void RefreshStudentNum();
    void ShadowONOFF(bool on);

    // ---- Downloads and rewarded videos ----
    static inline List<LoadedAssets> loadedAssets;
    UnlockType  adsType = UnlockType::None;            ///< what the video is for
    Ref<Object> AdsEventChara;                         ///< who offered the job
    int         AdsMissionMoney = 0;      ///< its pay; the item offered
    int         StartAdViewCount = 0;                  ///< starts without a video

    void LoadLoadedAssets();
    void SaveLoadedAssets();
    void RemoveLoadedFlagAssets(const std::string& key);
    void LoadStartAdViewCount();
    void SaveStartAdViewCount();
    void AdsPlayComplete(bool success);

    // ---- Messages, wherever a line for them exists ----
    static void AddSystemMessage(const std::string& text, float seconds);
    static void FailedMes(const std::string& detail);
    /// In the long-message dialog, as soon as a screen has it to spare; its button sends it to the developer.
    Routine     ShowErrorNextFrame(std::string title, std::string text);
    /// What went wrong with saves, in plain words; the log has the reason.
    static void ShowSaveFailure(const std::string& what, const std::string& reason);
    static void ShowLoadFailure(const std::string& what, const std::string& reason);
    void        TellOfMended();                        ///< what was damaged and is as it was saved again
    void        TellOfSecondGame();                    ///< if another one saves in the same place

    // ---- The characters of a slot ----
    /// The roster ids that are safe on disk now; failures are shown.
    std::vector<int> SaveStatusAll(const std::vector<Ref<CharacterStatus>>& records);
    /// Fills the records of the list; `byId` adds one for everybody whom the slot holds instead.
    bool LoadStatusAll(List<Ref<CharacterStatus>>& list, int slot, bool byId = false, bool singleKeyOnly = false);
    std::vector<int>     SavedPeople(int slot) const;  ///< the roster ids that the slot holds
    Ref<CharacterStatus> LoadStatus(int id);           ///< from the single keys of early versions, as the next one
    List<Ref<ItemSub>>   LoadStatusItems(int id);
    void                 LoadStatusAllCopy(int slot);  ///< writes the current slot's file anew from what it holds
    bool                 StatusSaveDataExists(int slot) const;
    bool                 HasNewStatus0() const;        ///< the first slot is no longer in the form of early versions
    static constexpr const char* EmptySlot = "---";
    std::string          DescribeSlot(int slot);       ///< its day, and who is in it, with how much money
    static Ref<CharacterStatus> HoseiChara(Ref<CharacterStatus> record);       ///< sets right who was saved as a boy

    void onWake() override;
    void onStep() override;

private:
    bool LoadSingleKeys(List<Ref<CharacterStatus>>& list, bool byId);
    void RefreshTextureToggle();
    void KnowGraphics();
    void ApplyDevice();                                ///< once, when the buttons for the quality are there

    bool tellsOfLoss = false;                          ///< once for all that does not read
};
