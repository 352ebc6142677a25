#pragma once
#include "people/abilities/character_height_type.hpp"
#include "people/abilities/generic_action_type.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class SitObjGroup;

/// Something to sit on, with one or more places.
class SitObject : public Component {
public:
    enum class SitObjType {
        None, Pole, Tetsubou, BabyCar, Mikoshi, BonDance, SofaSide, KurumaIsu, Bicycle1, Bicycle2, Sanrinsya, HorseRide, JetSori, DrumSet1,
        MicStandIdle, WaterSlider
    };

    SitObjType        sitObjType = SitObjType::None;
    GenericActionType ActionType = GenericActionType::None;            ///< what one does there
    Ref<SitObjGroup>  sitObjGroup;

    // ---- Its places ----
    Ref<Object> SitPosition;                           ///< for whom none of the next is meant; none: its own object
    Ref<Object> PositionBig1, PositionBig2, PositionMiddle1, PositionMiddle2, PositionMiddle3, PositionSmall1, PositionSmall2,
        PositionCatButler;
    Ref<Object> SitPosition_;                          ///< the place that was taken last, which holds the sitter
    int         HowManyChair = 1;
    std::vector<bool> Sitting, SittingON;                  ///< one for each chair
    std::vector<Ref<Object>> SitPoints;
    Ref<Object> ChairParent;

    // ---- What happens to the sitter's body ----
    bool MoveInstant = false;                          ///< put there at once instead of walking up
    bool IsKinematicON = false, Freeze = false, ParentSet = false, ParentSet_SitPosition = false, ColliderON = false, FallON = false,
         HairPhysicsOFF = false, ScaleReset = false;
    bool FreeFallPose = false, SeizaPose = false, DrivePassengerSeatPose = false, SisoPose = false, TaiikuZuwariPoze = false,
         HorsePose = false, FuroLie = false;
    bool Deep = false;                                 ///< a sofa: short people sit further forward, so that their legs hang down before it
    bool KyukyuSya = false, Bike = false, Heli = false, Mirror = false, isKotatsu = false;

    // ---- Where the player's camera goes ----
    bool CameraBehind = false, CameraAnchorNeck = false, CameraAnchorUpperBody = false,
         CameraAnchorSitObj = false, CameraYdown = false, CameraYdown2 = false, CameraYup = false;

    // ---- What else begins ----
    bool SitNearDefender = false, AI_WaitMode = false;
    bool SitEventON = false, SitEventInstantON = false, SitEventNPC = false, SitEventEnemy = false;
    std::string m_Event;                               ///< called when somebody sits: "Component.Method(argument)"

    bool CanSit() const;                               ///< a place is free
    bool isSitting() const;                            ///< somebody sits there
    /// Where somebody of that height sits; takes the first free chair, or the one next to `near`.
    Ref<Object> GetSitPosition(CharacterHeightTypeID height, bool take, bool nearest, Vec3 near = {});
    bool HasPlaceFor(CharacterHeightTypeID height) const;              ///< one of its own
    int  GetSittingNum() const { return lastTaken_; }
    void ResetSittingNum(int chair);
    void SitEventStart();
    void KotatsuONOFF(bool on);

    void onWake() override;

private:
    void TakePlaces();
    int  lastTaken_ = -1;
};

/// Seats that belong together, as in a car or around a table.
class SitObjGroup : public Component {
public:
    std::vector<Ref<SitObject>> sitObjs;

    bool           CanSit() const;
    Ref<SitObject> GetSitObjNearby() const;            ///< the free one nearest to the player; the first if all are taken
};
