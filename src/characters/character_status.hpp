#pragma once
#include "catalogue/desk_obj_type.hpp"
#include "characters/bone_type.hpp"
#include "characters/camera_mode.hpp"
#include "characters/charm_type.hpp"
#include "characters/club.hpp"
#include "characters/personality.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/mesh.hpp"
#include "talk/sushi_plate.hpp"

#include <string>

class Body;
class CapsuleCollider;
class CharacterAI;
class ChatEvent;
class Collider;
class DamageVisualization;
class Health;
class IsRendered;
class ItemSub;
class LookAtIK;
class MaterialChangeColorInfo;
class MeleeWeapon;
class NavAgent;
class RagdollGenerater;
class RigidbodyCharacterController;
class SitObject;
class SkinnedShape;
struct Contact;

/// All that a person is, has and feels, with the way to every part of the body.
/// Bodies come and go; what `DeepCopy` hands on makes the new one the same person.
class CharacterStatus : public Component {
public:
    // ---- Who it is ----
    BoneType    mBoneType = BoneType::Normal;
    CameraMode  m_CameraMode = CameraMode::Main;
    int         ID = -1;                               ///< place in the roster, 0 to 149; -1 is never saved
    bool        ActiveOnVisible = false;
    int         Sex = 0;                               ///< 0 boy, 1 girl
    int         Age = 16;
    float       Stature = 165;
    std::string Name;                                  ///< a key of the name table, unless the player typed it
    bool        NameChange = false;                    ///< the player typed it
    int         ClassRoom = 0;                         ///< 11 to 32, as on the door; 0 for none
    Ref<SitObject> MySeat;
    Club        JoinedClub = Club::None;

    // ---- Values that last ----
    int   HPMax = 100, HP = 100, Sield = 100, SieldMax = 100, MP = 100, MPMax = 100;
    float ArmStrength = 1, LegStrength = 1, Intelligence = 1;
    Vec3  Position, Rotation;
    int   State = 0, AnimeState = 0, Goto = 0;
    int   Hungry = 0, Condition = 0, Money = 500;
    std::string WantEat;                               ///< the favourite food
    int   WantGo = 0;
    int   isMood = 0;
    Personality isPersonality = Personality::Futu;
    bool  Revenge = false;                             ///< strikes back at whom it likes less than -10
    List<int16_t> Likability = List<int16_t>(150);     ///< how much it likes whom, -999 to 999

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
    List<Ref<Object>> DefenderChara;

    void AddDefenderChara(Ref<Object> companion);
    void RemoveDefenderChara(Ref<Object> companion);
    int  GetDefenderCharaNum() const { return DefenderChara.size(); }

    // ---- Things ----
    List<Ref<ItemSub>> items;                          ///< at most 10; never change or destroy one in place, others share it
    Ref<Object>        GiveChara;                      ///< who gets the present, and whom the player talks to
    Ref<ItemSub>       GiveItem;                       ///< the present, or the one received last
    Ref<Object>        RagdollChara;                   ///< who lies before the player
    List<Ref<Object>>  DeleteItem;                     ///< in use: gone when the meal ends
    List<Ref<Object>>  GetItem;                        ///< received from others, the oldest first
    DeskObjType EquipSubItemShoulderL = DeskObjType::None, EquipSubItemShoulderR = DeskObjType::None, EquipSubItemHead = DeskObjType::None,
                EquipSubItemFace = DeskObjType::None, EquipSubItemBack = DeskObjType::None;

    bool AddItem(Ref<ItemSub> item);                   ///< false when there is no room
    bool HasEquipSubItem() const;
    void SetDeleteItem(Ref<Object> thing) { DeleteItem.add(thing); }
    void SetGetItem(Ref<Object> thing) { GetItem.add(thing); }
    void Put(bool);                                    ///< puts the bag down

    // ---- What clips call at their marks, and what happens some time later ----
    int        AttackEffectCount = 0;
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
    void OnGenericAnimeEnd(int kind);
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

    // ---- Charms: when they end, in game seconds of the day; 0 is off ----
    bool TimeCharmON = false;
    int  TimeCharmRecoverUp = 0, TimeCharmDamageDown = 0, TimeCharmLikabilityUp = 0, TimeCharmBarrier = 0;

    void TimeCharmStart(CharmType kind, int duration);
    void TimeBarrierStart();
    void TimeMinusCharm();

    // ---- Size ----
    bool  isSmall = false, isBig = false, SmallFlag = false, BigFlag = false;    ///< what it is; what it is becoming
    bool  BigFaceFlag = false, isBigFace1 = false, isBigFace2 = false;
    float TargetSize = 0, TargetFaceSize = 0, OriginalSize = 1, OriginalFaceSize = 1;
    bool  DeepCopiedSize = false;                      ///< the original sizes are those of an earlier body

    void ChangeSizeSmall();
    void ChangeSizeBig(bool keepFromCurrent);
    void SmallCompleted(bool isTarget, bool restoreScale);
    void BigCompleted(bool isTarget, bool restoreScale);
    void BigFaceStart();
    void ShrinkStep();
    void GrowStep();
    void BigFaceStep();

    // ---- Face ----
    int  FaceNum = 0, FaceShape = 0;
    bool FaceMeshCopy = true;                          ///< the face hangs on the head bone and travels with it
    Vec3 HeadPos;
    Ref<SkinnedShape> m_SkinnedMeshRendererFace, m_SkinnedMeshRendererEyes, m_SkinnedMeshBody, m_SkinnedMeshSkirt,
        m_SkinnedMeshRendererSkirt;
    MeshRef m_MeshFace, m_MeshEyes;
    int ShapeKey_EyeSmile = -1, ShapeKey_EyeClose = -1, ShapeKey_EyeOpen = -1, ShapeKey_Eyeanger = -1, ShapeKey_Eyesadness = -1,
        ShapeKey_EyeSleepy = -1, ShapeKey_MouthSmile = -1, ShapeKey_MouthOpen = -1, ShapeKey_MouthOpenBig = -1, ShapeKey_MouthClose = -1,
        ShapeKey_MouthAfraid = -1, ShapeKey_MouthGrin = -1, ShapeKey_MouthSmall = -1, ShapeKey_EyeBrowAnger = -1,
        ShapeKey_EyeBrowDown = -1, ShapeKey_EyeBrowAfraid = -1, ShapeKey_EyeBrowAnger2 = -1, ShapeKey_EyeBrowFat = -1,
        ShapeKey_EyeSmall = -1, ShapeKey_EyeBig = -1, ShapeKey_EyeSlim = -1, ShapeKey_EyeFat = -1, ShapeKey_SkirtLeft = -1,
        ShapeKey_SkirtRight = -1;
    float ShapeWeight_EyeSmileBU = -1, ShapeWeight_EyeCloseBU = -1, ShapeWeight_EyeOpenBU = -1, ShapeWeight_EyeangerBU = -1,
        ShapeWeight_EyesadnessBU = -1, ShapeWeight_EyeSleepyBU = -1, ShapeWeight_MouthSmileBU = -1, ShapeWeight_MouthOpenBU = -1,
        ShapeWeight_MouthOpenBigBU = -1, ShapeWeight_MouthCloseBU = -1, ShapeWeight_MouthAfraidBU = -1, ShapeWeight_MouthGrinBU = -1,
        ShapeWeight_EyeBrowAngerBU = -1, ShapeWeight_EyeBrowDownBU = -1, ShapeWeight_EyeBrowAfraidBU = -1,
        ShapeWeight_EyeBrowAnger2BU = -1, ShapeWeight_EyeBrowFatBU = -1, ShapeWeight_EyeSmallBU = -1, ShapeWeight_EyeBigBU = -1,
        ShapeWeight_EyeSlimBU = -1, ShapeWeight_EyeFatBU = -1;

    void        GetShape();                            ///< again after every change of body or face
    Ref<Object> GetFace(bool headFallback);

    // A number of seconds above 0 brings the usual face back after them.
    void SetShapeMouthOpen(float seconds = 0);
    void SetShapeMouthOpen100(float seconds = 0);
    void SetShapeMouthOpenBig(float seconds = 0);
    void SetShapeMouthClose(float seconds = 0);
    void SetShapeMouthSmile(float seconds = 0);
    void SetShapeMouthSmilePose(float seconds = 0);
    void SetShapeSadMouth(float seconds = 0);
    void SetShapeSadMouth50(float seconds = 0);
    void SetShapeSmilePose(float seconds = 0);
    void SetShapeSmilePose50(float seconds = 0);
    void SetShapeEyeOpen(float seconds = 0);
    void SetShapeEyeClose50();
    void SetShapeEyeClose100();
    void SetShapeEyeClose();
    void SetShapeEyeResetSize();
    void SetShapeEyeAnger(float seconds = 0);
    void SetShapeEyeSadness(float seconds = 0);
    void SetShapeEyeSmall(float seconds = 0);
    void SetShapeAnger(float seconds = 0);
    void SetShapeSadEyeBrows(float seconds = 0);
    void SetShapeAfraidEyeBrows(float seconds = 0);
    void SetShapeSmile(float seconds = 0);
    void ResetShapeSmile();
    void SetEyeBlink();
    void SetShapeEyeWhite(bool show);
    void SetShapeSkirtReset();
    void SetShapeReset() { SetShapeReset(true); }
    void SetShapeReset(bool withEffects);
    void SetShapeResetFalse() { SetShapeReset(false); }
    void SetShapeResetEyeMood();
    void SetShapeResetMouthMood();
    void SetShapeResetEyeBrowsMood();
    void ResetFaceEffect();

    // ---- Lips: each call is one frame's step towards the sound ----
    bool    isTalking = false;
    uint8_t LipOpenWeight = 0, LipCloseWeight = 0;

    void MouthTalk(float seconds);
    void MouthTalkEnd();
    void SetShapeMouthA(float seconds = 0);
    void SetShapeMouthI(float seconds = 0);
    void SetShapeMouthU(float seconds = 0);
    void SetShapeMouthE(float seconds = 0);
    void SetShapeMouthO(float seconds = 0);
    void SetShapeMouthOpen50(float seconds = 0);
    void SetShapeMouthOpen25(float seconds = 0);
    void SetShapeMouthCloseAnime(float seconds = 0);

    // ---- A face held in pose mode ----
    bool PoseMode = false, PoseModeFace = false, PoseModeFaceEffect = false;
    bool PoseMouthOpen100 = false, PoseMouthOpen50 = false, PoseMouthSmile = false, PoseMouthSad = false, PoseMouthSad50 = false,
         PoseEyeSmile = false, PoseEyeSmile50 = false, PoseEyeSmall = false, PoseEyeClose50 = false, PoseEyeClose100 = false,
         PoseEyeBrowsSad = false, PoseEyeBrowsAngry = false, PoseEyeBrowsAfraid = false;

    // ---- Where it looks ----
    bool LookAt = true, LookAt_BodyRotate = false, LookAt_HeadRotate = true, LookAt_EyeRotate = true;
    Ref<LookAtIK> m_LookAtSolver;
    Ref<Object>   eyes, eyeR;

    void SetLookAtBodyWeight(float weight);
    void SetLookAtHeadWeight(float weight);
    void SetLookAtEyesWeight(float weight);
    void SetLookAtTarget(Ref<Object> target);

    // ---- Its body: found when it wakes ----
    Ref<Object> m_Transform, HandRtrm, HandLtrm, Headtrm, Chesttrm, LowerBodytrm;
    Bone        HeadBone = Bone::Head, RightHandBone = Bone::RightHand, LeftHandBone = Bone::LeftHand;
    Ref<Animator>        m_Animator;
    Ref<Body>            m_Rigidbody;
    Ref<CapsuleCollider> m_CapsuleCollider;
    Ref<NavAgent>        m_Agent;
    Ref<Health>          m_Health;
    Ref<IsRendered>      m_IsRendered;
    Ref<CharacterAI>     m_CharacterAI;
    Ref<ChatEvent>       m_ChatEvent;
    Ref<RigidbodyCharacterController> m_Controller;
    Ref<RagdollGenerater>        m_RagdollG;
    Ref<MeleeWeapon>             m_KatanaWeapon, m_MeleeWeapon, m_MeleeWeaponImpact;
    Ref<DamageVisualization>     m_DamageVisualization;
    Ref<MaterialChangeColorInfo> m_ColorInfo;

    bool        IsCat() const;
    Ref<Object> GetChestTrm();
    Ref<Object> GetLowerBodyTrm();
    void        SetIsRendered(Ref<IsRendered> component) { m_IsRendered = component; }
    void        ShowBodyAcce(int show);
    void        SetMuteki(bool on);

    // ---- What kind of body its template is ----
    bool isCatB = false, isCat = false, isDog = false, isChild = false, isHorse = false, isPig = false, isCow = false, isChicken = false,
         isSheepBaby = false, isTeddy = false, isBaby = false, isInfant = false, isPregnant = false, isAnimal = false,
         isNPCboneMale = false, isNPCboneFemale = false, isMotionDrivenChara = false, isBasePosCenter = false;
    bool beChild = false;                              ///< it was given a child's proportions

    // ---- Its place and state in the world ----
    bool  Muteki = false;                              ///< nothing hurts it
    float RagdollResetTime = 3;
    bool  isDown = false, isSwim = false;
    bool  AnimatorOFF_OnUnvisible = true, AnimatorCull_OnUnvisible = true;
    bool  AutoRecoverON = false, isAutoRecover = false;
    Ref<Object> HomePoint, DefaultPoint, DefaultParent;
    bool  MovedFlag = false;                           ///< the player took it elsewhere: it is not hidden or unloaded
    bool  HideDistance = false, HideDistanceLong = false;
    Vec3  PendingPosition;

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
    Ref<CharacterStatus> unsavedCopy() const;
    void changed();                                    ///< to be saved
    void addStrength(float& value, const char* name, float delta, bool showPopup);
    void strikeBack(int otherId, int like);
    void forgive(int otherId);
    void showEmote(Ref<Object>& emote, Ref<Object> from);
    bool alive() const;
    bool seen() const;
    void say(const std::string& line);
    void finishMeal(float heal, int mood, const char* line);
    void takeMedicine(const std::string& name);
    void receive(Ref<ItemSub> present);
    void bump();
    void kicking(bool on);
    bool leaveClip();
    void homeAgain();
    int  charmDay_ = 0;                                ///< whose clock the charms' ends mean

    void copyFaceOf(const CharacterStatus& from);
    void findFaceShapes();
    void findPupils(Ref<Object> face);
    void findEyes();
    void keepUsualFace();
    void holdPoseFace();
    void face(int key, float weight);
    void pupils(int key, float weight);
    void backAfter(float seconds);                     ///< the usual face
    void smilingEyes(float most);
    void closeEyes(float weight);
    void eyebrows(float anger, float afraid, float down, float seconds);
    void stepLips(int open);
    void speakVowel(int open, int small, float seconds);
};
