#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

/// Every vehicle of the town.
class CarManager : public Component {
public:
    static inline Ref<CarManager> Instance;

    List<Ref<Object>> PatrolCars, MyCars, MobCars, MobBike, MobHeli;
    Ref<Object>       SpotLight, RepairShopCarParkingPoint, ParentMyCar, ParentMobCar, ParentPatrolCar;
    bool              SaveFlag = false;                ///< something was painted

    void CarRepair(Ref<Object> car, bool resetPosition);               ///< also puts it back where it lives
    void RepairDrivingCar();                           ///< and leaves it before the garage
    void ResetMyCars();
    void SaveColor(bool force);

    void onWake() override { Instance = this; }
    void onStart() override;                           ///< the town's cars come to their places
};
