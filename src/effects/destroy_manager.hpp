#pragma once
#include "core/singleton_component.hpp"
#include "platform/list.hpp"

/// What must go when the game returns to the title. It outlives the scenes.
class DestroyManager : public SingletonComponent<DestroyManager> {
public:
    List<Ref<Object>> DestroyObj;

    void AddDestroyObj(Ref<Object> thing);
    void DestoryAll();

    void onWake() override;
};

/// Removes its object after a while.
class DestroyTimer : public Component {
public:
    float dtime = 300;
    bool  AnimeScale = false;                          ///< it shrinks away

    void SetTime(float seconds, bool shrink);
    void End();
    void ShrinkStep();

    void onStart() override;
};

/// Shows its object for a while.
class UnActive : public Component {
public:
    float second = 5;
    bool  DestroyON = false;

    void SetTime(float seconds);
    void Close();

    void onEnable() override;
    void onDisable() override;
};
