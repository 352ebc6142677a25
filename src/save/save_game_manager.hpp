#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <array>
#include <string>
#include <vector>

class CharacterStatus;
class Inventory;

/// Saves the main scene and brings it back: who has changed, the weapons of the playable characters, the day.
class SaveGameManager : public Component {
public:
    static inline Ref<SaveGameManager> Instance;

    // ---- Settings of the whole game ----
    static inline bool  FriendlyFire = true, MidnightFog = true, EventNotice = true, CarInsult = true, WeaponColorChange = true,
                        ZZZVisible = false;
    static inline float CameraSpeedX = 0.14f, CameraSpeedY = 0.1f;
    static inline std::array<bool, 6> Unlock_Chara{true, true};        ///< boy, girl, child boy, child girl, cat butler
    bool SkipAI = false;                               ///< who is out of view steps rarely

    static bool isLowSpec();
    static void LogMessage(const std::string& text);

    // ---- Saving and loading the slot ----
    bool LoadFlag = false;                             ///< this scene continues a saved game
    bool SlotIsOurs = false;                           ///< the chosen slot holds the game that is played
    bool DisplayedSaveSetumei = false;
    List<Ref<CharacterStatus>> CStatusList;            ///< everybody whom the next save writes
    std::vector<bool>          ChangedNameSaveFlag;    ///< which playable characters the player has named

    void Save(bool timeReturn);
    void SaveInto(int slot);                           ///< and go on there if that succeeds
    void Load();
    /// Characters call this whenever a value of theirs changes. The two players wait for the save itself: `force`.
    void AddWaitSaveStatus(Ref<CharacterStatus> status, bool force);
    void DeleteSaveStatus(Ref<CharacterStatus> status);
    void ChangeMobSaveStatus(Ref<CharacterStatus> status);             ///< the same person has another body now
    /// What a body that is gone has left of the same person; none if nobody waits but the person itself.
    Ref<CharacterStatus> CopyInQueue(Ref<CharacterStatus> status) const;
    /// Somebody whose body goes for good keeps what this game knows of it in a hidden record.
    void KeepRecord(Ref<CharacterStatus> status);
    void SaveGameStatus();
    static void LoadGameStatus();                      ///< the day and its weekday

    // ---- Who carries a roster id ----
    /// Somebody without a body gets a hidden record, so that nothing saved is lost; none only for 0.
    Ref<CharacterStatus> GetCharacterStatusFromID(int id, bool includePlayable);
    /// The same, but none for whom nobody carries.
    Ref<CharacterStatus> FindCharacterStatus(int id, bool includePlayable) const;

    // ---- Weapons by playable character: the ammunition, -1 without the weapon ----
    static constexpr int Playable = 5;
    using Amounts = std::array<int, Playable>;
    using Owned = std::array<bool, Playable>;
    Amounts HasAssaultRifle, HasPistol, HasKatana, HasShotGun, HasSniperRifle, HasRocketLauncher, HasBeamLauncher;
    Owned   EquipAssaultRifle{}, EquipPistol{}, EquipKatana{}, EquipShotGun{}, EquipSniperRifle{}, EquipRocketLauncher{}, EquipBeamLauncher{};
    bool    LoadedWeapon = false;                      ///< the bodies have their weapons; before that none are saved

    void CheckHasWeapon(Ref<Inventory> inventory, int chara);          ///< remembers what it holds
    void SaveHasWeapon(Ref<Inventory> inventory, int chara);
    void LoadHasWeapon(int chara);
    void WeaponReflect(int chara);                     ///< gives a new body the weapons of the old one
    void WeaponReflectAfter(float delay);
    void WeaponReflectCurrent();
    /// Weapons that lie about hold what the table says; those it does not own are gone.
    void ApplyWeaponPickups(const std::vector<Ref<Object>>& pickups, int chara);
    int  CheckWeaponBullet(Ref<Inventory> inventory, int chara);
    bool CheckWeaponShop() const;                      ///< who owns a gun finds the shop open

    void onWake() override;
    void onStart() override;

private:
    Routine SaveRoutine(bool timeReturn, int slot);
    void    SaveSlot();                                ///< whole, or it throws and nothing was saved
    void    ShowSaved();
    void    WeaponShopHint();
    void    ArmPlayers();                              ///< as they were when the game was saved
    void    SaveWeapons();                             ///< of all playable characters
    void    GiveWeapons(Ref<Inventory> inventory, int chara);
    friend struct SaveGameRegistration;
};
