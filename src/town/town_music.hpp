#pragma once
#include "platform/list.hpp"
#include "platform/ref.hpp"
#include "town/bgm_track.hpp"
#include "town/town_side.hpp"

#include <array>

class LiveMusicManager;
class Object;

/// Which music plays by place, hour and event, and who attacks the player: that decides on the battle music.
class TownMusic : public TownSide<TownMusic> {
public:
    struct ValueList { List<Ref<Object>> Objects; };

    BGMTrack NextMainBGMID = BGMTrack::None, Sound_BGM_MainID = BGMTrack::None;
    bool     BGM_EventON = false, BGM_DungeonON = false, BGM_MatsuriON = false, BattleMode = false;
    std::array<int, 6>       BattleCnt{};
    std::array<ValueList, 6> BattleObj;                ///< by the playable slot that they attack
    List<Ref<Object>>        EnemyObjs;
    Ref<LiveMusicManager>    mLiveMusicManager;

    void Play_BGM_Main(bool reset);
    void PlayBGM_FromID(BGMTrack id);
    void BattleCntAdd(Ref<Object> attacker, bool add);
    void BattleCheckBGM();
    void Play_BGM_Morning();
    void Play_BGM_Afternoon();
    void Play_BGM_AfterSchool();
    void Play_BGM_Yuenchi();
    void Play_BGM_Battle1();
    void Play_BGM_BattleUFO();
    void Play_BGM_BattleUFOmissionA();
    void Play_BGM_BattleUFOmissionB();
    void Play_BGM_Mizuumi();
    void Play_BGM_ScrubMission();
    void Play_BGM_Xmas1();
    void Play_BGM_Xmas2();
    void Play_BGM_BotangumiInside();
    void Play_BGM_BotangumiInsideBoss();
    void Play_BGM_Matsuri();
    void Play_BGM_TeddyShow();
    void ResumeDanceBGM();
    void PauseDanceBGM();

protected:
    void CheckMainMusic();
};
