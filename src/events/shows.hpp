#pragma once
#include "platform/component.hpp"
#include "vehicles/vehicle_base_ik.hpp"

/// The teddies' stage: whoever steps onto it has the light go down, and four pairs of them come out to dance.
class Event_TeddyShowBegin : public Component {
public:
    static inline Ref<Event_TeddyShowBegin> Instance;

    Ref<Object> BeginPointL, BeginPointR;              ///< where the first pair stands; the others beside it
    int  PairCount = 4, PairsSpawned = 0;
    bool ShowStarted = false;
    bool TeddyShowed = false;                          ///< all bears are out
    bool Cleared = false;
    std::vector<Ref<Object>> Teddies;

    void BeginDance();
    void SpawnPair();
    void SpotLightOn();
    void CheckGameClear();                             ///< a teddy has had enough
    void ClearTeddys();

    void onWake() override;
    void onTriggerEnter(const Contact& guest) override;
    void onStep() override;                            ///< only once all are out

private:
    void bringTeddy(const char* who, const Object& first, float aside);
};

/// Who leaves the show finds the light as it was.
class Event_TeddyShowExitLightReset : public Component {
public:
    void LightReset();

    void onTriggerEnter(const Contact& guest) override;
};

/// Where the bearers of a portable shrine put their hands.
class MikoshiIkPoints : public Component {
public:
    VehicleBaseIK::IKPointsClass IKPoints;
    bool Mirror = false;
};
