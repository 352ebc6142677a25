#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "vehicles/vehicle_base_controller.hpp"

#include <string>
#include <vector>

class FireWorksManager;
class ShoppingTrigger;

/// From where a stall gets its keeper: most are clerks of the town's shops.
enum class StallStaffType {
    Sushiya, Takoyakiya, Unagiya, Chef, Waitress, Cafe, Sakumasyoji, Kurumaya, Shiro, Goro, Mutsuro, Cakeshop, FlowerShop, Nakai
};

/// Behind a stall of the festival: somebody comes to keep it while the camera is near, dressed for the feast.
class MatsuriCharaTrigger : public Component {
public:
    StallStaffType       charaType = StallStaffType::Takoyakiya;
    std::string          Respath;                      ///< somebody who is nowhere else, by their path
    Ref<ShoppingTrigger> strigger;                     ///< the stall's counter
    Ref<Object>          Cobj, OldCobj;                ///< who keeps it now, and their own clothes

    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;
    void onDisable() override;                         ///< the feast is over

private:
    Routine Come();
    bool    isBusy() const;
    void    letGo();
    RoutineHandle coming_;
    Vec3          from_;                               // where its keeper was called away
};

/// The offering box: who has a coin can pray.
class SaisenTrigger : public Component {
public:
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// The portable shrine. It stands on its feet, or bobs on shoulders.
class MikoshiController : public VehicleBaseController {
public:
    Ref<Object> MikoshiObj, AshiObj;                   ///< what bobs, and what it stands on

    void RideStart(bool on) override;

    void onPhysicsStep() override;

private:
    bool  rises_ = true;
    float rest_ = 0;                                   // how high it lies on the shoulder
    Ref<Object> feast_;
    bool  ofFeast_ = false;
};

/// A drum or a game, for which one takes sticks in hand; those that lie ready are the thing's part "MoveObj".
class TaikoController : public VehicleBaseController {
public:
    std::string MakeItemHandL, MakeItemHandR;

    void RideStart(bool on) override;
};

/// Fireworks over a place, for whoever buys them.
class FireworksShow : public Component {
public:
    std::vector<Ref<Object>> FireworksPoint;

    void StartFireWorks();

    void onDisable() override;

private:
    Ref<Object> fireobj_;                              // what fires, while a show runs
};

class YuenchiCastleFireworksManager : public FireworksShow {
public:
    static inline Ref<YuenchiCastleFireworksManager> Instance;
    void onWake() override { Instance = this; }
};

class MatsuriManager : public FireworksShow {
public:
    static inline Ref<MatsuriManager> Instance;
    void onWake() override { Instance = this; }
};
