#pragma once
#include "platform/component.hpp"

#include <vector>

/// The obstacle run on the school's track: barriers, mines and flying bombs for whoever comes by segway.
class SyogaibutuManager : public Component {
public:
    static inline Ref<SyogaibutuManager> Instance;

    Ref<Object> StartTrigger, Bomb;
    std::vector<Ref<Object>> StartPoint;               ///< the player's, then those of the class that runs along
    std::vector<Ref<Object>> Baria, Jirai, CheckPoint, BombPoint;
    int  Checked = -1;                                 ///< the checkpoint to reach next; -1: nobody is there
    bool Goaled = false;

    void GameStart();
    void CheckAdd();

    void onWake() override { Instance = this; }
    void onStart() override;
    void onStep() override;

private:
    void Show(bool on);
    void LayMines();
    void ShowCheckPoint(bool riding);
    void BombON();
    void CharacterSet(int grade, int room);
    void SendClassBack();
    std::vector<Ref<Object>> runners_;
    float  bombTimer_ = 0;
    double began_ = 0;
};

/// A gate of the run.
class SyogaibutuCheckPoint : public Component {
public:
    void onTriggerEnter(const Contact& visitor) override;
};

/// Where a run begins, if whoever comes by wants that.
class SegwaySentakuStart : public Component {
public:
    void EventSentakuSet(int choice);
    void onTriggerEnter(const Contact& visitor) override;
};
