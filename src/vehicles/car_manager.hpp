#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "vehicles/car_kind.hpp"

/// Every vehicle of the town: where it lives, how it gets mended, and which colour it was painted.
class CarManager : public Component {
public:
    static inline Ref<CarManager> Instance;

    List<Ref<Object>> PatrolCars, MyCars, MobCars, MobBike, MobHeli;
    Ref<Object>       SpotLight;                       ///< one for whatever is driven
    Vec3              SpotLightPos;                    ///< where that hangs while nobody drives
    Ref<Object>       RepairShopCarParkingPoint, ParentMyCar, ParentMobCar, ParentPatrolCar;
    bool              SaveFlag = false;                ///< something was painted

    void AddCar(CarKind kind, Ref<Object> car);
    void SetWaypoint(MobCarModel model, Ref<Object> car);              ///< from there it drives its round
    /// Whoever takes a wheel is blamed for what it does from then on; whoever drove for the town gets out. None: it is left.
    static void DriverChanged(Object& vehicle, Ref<Object> driver);
    /// Forms one of the town's vehicles, so that it need not be done when all come to their places.
    static void MakeReady(size_t index);

    void LoadColor(Ref<Object> car);
    void LoadColorAll();
    void SaveColor(bool force);                        ///< by force also over those of another game

    void CarRepair(Ref<Object> car, bool resetPosition);               ///< also puts it back where it lives
    void RepairDrivingCar();                           ///< and leaves it before the garage
    void ResetMyCars();
    void ResetMyCars(int index);
    void ResetPatrolCars();                            ///< one a frame
    void ResetAll();
    void BringBackWrecks();                            ///< on another day, but for the player's own

    void onWake() override;
    void onStart() override;                           ///< the town's cars come to their places

private:
    Routine RepairPatrolCarsRoutine();
    List<Ref<Object>>* ListOf(CarKind kind);
    template<class Visit> void EachCar(Visit&& visit);
    void ListParkedCars();
    void MakeCars();
    void MakeSpotLight();
};

/// Marks a car that belongs to the player: it stays where it broke down.
class IsMyCar : public Component {};

/// Marks a car that the town's plans have parked: there it comes back to, and its colour is known by its place.
class IsParked : public Component {
public:
    Vec3  At;
    float Turn = 0;
};

/// Marks the light that all vehicles share, so that one that goes for good can give it back.
class CarSpotLight : public Component {};
