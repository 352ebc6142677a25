#pragma once
#include "people/abilities/motion.hpp"
#include "people/charm_type.hpp"
#include "people/person_face.hpp"
#include "things/sushi_plate.hpp"

class Collider;
struct Contact;

/// Somebody of the town, on whatever body it wears just now. Below it lie its rooms, each with a header of its own:
/// `PersonRecord`, all that outlives a change of clothes; `PersonBody`, the way to every part of the body; `PersonSize`
/// and `PersonFace`. Here is what happens to it and how its values change.
class CharacterStatus : public PersonFace {
public:
    // ---- How its values change; each change is saved with the next save ----
    int  Likes(int otherId) const;                     ///< 0 for whoever is on no roster
    void AddLike(int otherId, int delta);
    void AddMood(int delta) { AddMood(delta, false); }
    void AddMood(int delta, bool floorAtZero);
    void AddMoney(int delta);
    void AddMoney(int delta, int cap);                 ///< tops up to `cap` at most
    void AddHungry(int delta);
    void AddIntelligence(float delta, bool showPopup);
    void AddArmStrength(float delta, bool showPopup);
    void AddLegStrength(float delta, bool showPopup);
    void ShowStatChange(const std::string& name, float amount);
    void MoodParticleCheck();

    // ---- Friends who come along ----
    void AddDefenderChara(Ref<Object> companion);
    void RemoveDefenderChara(Ref<Object> companion);
    int  GetDefenderCharaNum() const { return DefenderChara.size(); }

    // ---- Things ----
    Ref<Object>        GiveChara;                      ///< who gets the present, and whom the player talks to
    Ref<ItemSub>       GiveItem;                       ///< the present, or the one received last
    Ref<Object>        PresentFor;                     ///< whose it is while it is handed over: others may step nearer meanwhile
    Ref<Object>        RagdollChara;                   ///< who lies before the player
    List<Ref<Object>>  DeleteItem;                     ///< in use: gone when the meal ends
    List<Ref<Object>>  GetItem;                        ///< received from others, the oldest first
    Ref<Object>        Bouquet;                        ///< in hand for a minute

    bool AddItem(Ref<ItemSub> item);                   ///< false when there is no room
    bool HasEquipSubItem() const;                      ///< it carries a bag
    void SetDeleteItem(Ref<Object> thing) { DeleteItem.add(thing); }
    void SetGetItem(Ref<Object> thing) { GetItem.add(thing); }
    void Put(bool);                                    ///< puts the bag down

    // ---- What clips call at their marks, and what happens some time later ----
    SushiPlate Event_EatType = SushiPlate::Jou;
    bool       EatChatEnd = false, DrinkChatEnd = false;   ///< it has praised this meal
    bool       ByebyeEndON = false;
    Ref<Collider> KickColliderL, KickColliderR;
    bool       isKickAttack = false, isKickHit = false;
    const Contact* KickCol = nullptr;                  ///< only while `Kick` runs

    void EatEnd();
    void EatEndInvoke(float seconds);
    void OnEatChat();
    void OnDrinkChat();
    void DrinkEnd();
    void DrinkEndInvoke(float seconds);
    void EatDrinkChatFlagReset();
    void DeleteAllItem();
    void GiveEnd();
    void DeleteGetItem();
    void DeleteGetItemInstant();
    void DeleteGetItemInstantInvoke();
    void DeleteEquipItem();
    void DeleteEquipItemTrue();
    void DeleteEquipItemTrueInvoke();
    void HugEnd();
    void ByebyeEnd();
    void ByebyeEndInvokeStart(float seconds);
    void OnKickAttackStart();
    void OnKickAttackEnd();
    void Kick();
    void OnAnimeEat();
    void OnAnimeAttackEffect_HeadButt();
    void OnAnimeAttackEffect_TukueBanban();
    void OnAnimeAgonyEnd();
    void OnGenericActionEnd(int kind);
    void RagdollReset();
    void SkillStart();
    void SoundPlaySE(std::string name);
    void SoundPlaySEplace(std::string name);
    void SetWeaponImpact();
    void ResetWeaponImpact();
    void OnDied();                                     ///< heard from its body

    // ---- Marks over its head ----
    Ref<Object> LikeUpEmote, LikeDownEmote, MoodUpEmote, MoodDownEmote;
    bool        FukidashiON = true;                    ///< its speech balloons are shown

    void RemoveEmotes();

    // ---- Charms ----
    void TimeCharmStart(CharmType kind, int duration);
    void TimeBarrierStart();
    void TimeMinusCharm();

    // ---- In the world ----
    bool AutoRecoverON = false, isAutoRecover = false; ///< it gets well again by itself; it does just now
    bool HideDistance = false, HideDistanceLong = false;
    Vec3 PendingPosition;

    void SetPosH(Vec3 position);                       ///< a moment later, when its new body stands
    void ApplyPendingPosition();

    // ---- Saving ----
    bool LoadStatusOnInstantiate = false;              ///< the body brings its saved values when it starts
    bool AddedSaveTarget = false;                      ///< waits to be saved
    bool AddListNoneSaveResChara = false;              ///< one of the crowd that is never saved

    void DeepCopy(Ref<CharacterStatus> source, bool copyFace, bool sameIdOnly, bool forceId, bool copyHideDistance, bool copyInvincible);

    void onWake() override;
    void onStart() override;
    void onLateStep() override;
    void onDestroy() override;

private:
    void wakeBody();
    void rememberPlace();
    void loadSaved();
    void changed();                                    ///< to be saved
    void addStrength(float& value, const char* name, float delta, bool showPopup);
    void strikeBack(int otherId, int like);
    void forgive(int otherId);
    void showEmote(Ref<Object>& emote, Ref<Object> from);
    void say(const std::string& line);
    void finishMeal(float heal, int mood, const char* line);
    void receive(Ref<ItemSub> present);
    void bump();
    void kicking(bool on);
    bool leaveClip();
    void homeAgain();

    Playing reacts_;                                   // to a surprise in the sushi
};
