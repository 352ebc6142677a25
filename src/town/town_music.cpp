// Which music plays by place, hour and event, and who attacks the player: that decides on the battle music.
#include "town/town_music.hpp"

#include "combat/condition.hpp"
#include "events/gangs.hpp"
#include "inventory/trophy_manager.hpp"
#include "music/dance_trigger.hpp"
#include "music/live_music_manager.hpp"
#include "music/music_areas.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "traffic/agent_race_starter.hpp"
#include "ui/canvas_info_manager.hpp"

constexpr float Morning = 25'200, Noon = 43'200, AfterSchool = 54'000;
constexpr float LeftBehind = 150;              // metres: whoever fights on there fights alone
constexpr float BottomOfTheWorld = -200;       // who lies deeper has fallen out of it

static const char* const clips[] = {
    "", "track_67673s", "track_55898s", "track_138474s", "", "", "track_113067s", "track_146002", "track_150580s", "track_150580s",
    "track_92291s", "track_80691", "track_91151", "track_94108_slow", "track_190225", "53564_DANCE_MUSIC_01_03Short",
    "53568_DANCE_MUSIC_01_07Short", "track_109497", "", "track_92291s",
};

static void play(TownMusic& music, BGMTrack track) {
    music.Sound_BGM_MainID = track;
    if (auto sound = SoundManager::Instance()) sound->PlayBgm(clips[static_cast<int>(track)]);
}

static void playIfOther(TownMusic& music, BGMTrack track) {
    if (music.Sound_BGM_MainID != track) play(music, track);
}

void TownMusic::Play_BGM_Morning() { play(*this, BGMTrack::main_Morning); }
void TownMusic::Play_BGM_Afternoon() { play(*this, BGMTrack::main_Afternoon); }
void TownMusic::Play_BGM_AfterSchool() { play(*this, BGMTrack::main_AfterShool); }
void TownMusic::Play_BGM_Yuenchi() { play(*this, BGMTrack::Yuenchi); }
void TownMusic::Play_BGM_Battle1() { play(*this, BGMTrack::Battle1); }
void TownMusic::Play_BGM_BattleUFOmissionA() { play(*this, BGMTrack::BattleUFOmissionA); }
void TownMusic::Play_BGM_BattleUFOmissionB() { play(*this, BGMTrack::BattleUFOmissionB); }
void TownMusic::Play_BGM_Mizuumi() { play(*this, BGMTrack::Mizuumi); }
void TownMusic::Play_BGM_ScrubMission() { play(*this, BGMTrack::Scrub); }
void TownMusic::Play_BGM_Xmas1() { play(*this, BGMTrack::Xmas1); }
void TownMusic::Play_BGM_Xmas2() { play(*this, BGMTrack::Xmas2); }
void TownMusic::Play_BGM_BotangumiInside() { play(*this, BGMTrack::BotangumiInside); }
void TownMusic::Play_BGM_BotangumiInsideBoss() { play(*this, BGMTrack::BotangumiInsideBoss); }
void TownMusic::Play_BGM_Matsuri() { play(*this, BGMTrack::Matsuri); }
void TownMusic::Play_BGM_BattleUFO() {
    play(*this, BGMTrack::BattleUFO);
    if (auto trophies = TrophyManager::Instance) trophies->UFOmission1Running = true;
}
void TownMusic::Play_BGM_TeddyShow() {
    if (auto sound = SoundManager::Instance()) sound->PlayBgm("track_137981s");
}

static bool oneOf(BGMTrack track, std::initializer_list<BGMTrack> tracks) { return std::find(tracks.begin(), tracks.end(), track) != tracks.end(); }

static void playLiveStage(TownMusic& music) {
    music.Sound_BGM_MainID = BGMTrack::LiveHouse;
    auto song = music.mLiveMusicManager ? music.mLiveMusicManager->GetAudioClip() : nullptr;
    if (auto sound = SoundManager::Instance(); song && sound) sound->PlayResBgm(song);
}

void TownMusic::PlayBGM_FromID(BGMTrack id) {
    if (id == BGMTrack::BattleUFO) Play_BGM_BattleUFO();
    else if (id == BGMTrack::Battle1) Play_BGM_Battle1();
    else if (id == BGMTrack::LiveHouse) {
        playLiveStage(*this);
        if (!mLiveMusicManager || !mLiveMusicManager->GetAudioClip()) Play_BGM_Main(false);
    }
}

void TownMusic::Play_BGM_Main(bool reset) {
    using enum BGMTrack;
    bool dances = DanceTrigger::Instance && DanceTrigger::Instance->Started;
    if (dances || (mLiveMusicManager && mLiveMusicManager->enabled())) return;             // nothing plays into a show
    if (BattleMode) {
        if (!oneOf(Sound_BGM_MainID, {Battle1, BattleUFO, BattleUFOmissionA, BattleUFOmissionB, BotangumiInside, BotangumiInsideBoss})) Play_BGM_Battle1();
        return;
    }
    if (AgentRaceStarter::isOn()) return playIfOther(*this, Race);
    auto before = Sound_BGM_MainID;
    if (reset) Sound_BGM_MainID = None;

    float hour = TownHours::now().GameTime;
    auto  place = TownPlaces::now().m_CharaPlace;
    if (BGM_DungeonON) {
        auto dungeon = BotangumiDungeonManager::Instance;
        if (!oneOf(Sound_BGM_MainID, {BotangumiInside, BotangumiInsideBoss}))
            play(*this, dungeon && !dungeon->Bosses.empty() ? BotangumiInsideBoss : BotangumiInside);
    } else if (BGM_EventON) {
        playIfOther(*this, hour <= AfterSchool && (hour > Morning || before == Xmas2) ? Xmas2 : Xmas1);
    } else if (BGM_Trigger_Yuenchi::count > 0) playIfOther(*this, Yuenchi);
    else if (place == CharaPlace::Mizuumi || place == CharaPlace::Palace) playIfOther(*this, Mizuumi);
    else if (NextMainBGMID == LiveHouse) {
        if (Sound_BGM_MainID != LiveHouse) playLiveStage(*this);
    } else if (BGM_MatsuriON) playIfOther(*this, Matsuri);
    else if (hour > AfterSchool) playIfOther(*this, main_AfterShool);
    else if (hour > Noon) playIfOther(*this, main_Afternoon);
    else if (hour > Morning) playIfOther(*this, main_Morning);
    else playIfOther(*this, oneOf(before, {main_Morning, main_Afternoon}) ? before : main_AfterShool);      // the day's last tune plays on at night, a fight's does not
}

void TownMusic::CheckMainMusic() {
    using enum BGMTrack;
    if (BattleMode) BattleCheckBGM();                  // opponents also give up, or stay behind, without a word
    if (!oneOf(Sound_BGM_MainID, {Yuenchi, Battle1, BattleUFO, BattleUFOmissionA, BattleUFOmissionB, Scrub, Matsuri})) Play_BGM_Main(false);
}

// ---- The attackers ----

static bool beaten(const Ref<Object>& who) {
    return !who || knockedOut(who);
}

static bool gaveUp(const Ref<Object>& who) {
    if (beaten(who) || !who->active() || who->position().y < BottomOfTheWorld) return true;
    if (TownPlayer::now().GetDistancePlayer(who->position()) > LeftBehind * LeftBehind) return true;
    auto behaviour = who->get<CharacterAI>();
    return behaviour && !behaviour->isAttacker();
}

static bool danceStageOwnsMusic() { return DanceTrigger::Instance && DanceTrigger::Instance->object()->active(); }

void TownMusic::BattleCntAdd(Ref<Object> attacker, bool add) {
    if (attacker && attacker->tag() == "Player") return;
    auto& all = BattleObj[static_cast<size_t>(TownPlayer::now().m_CharaNum)].Objects;
    int   before = all.size();
    bool  found = false;
    if (!attacker) {
        add = false;
        std::erase_if(all.items(), gaveUp);
    } else
        for (int i = 0; i < all.size() && !found;) {
            found = all[i] == attacker;
            if (!add && (found || beaten(all[i]))) all.removeAt(i);
            else i++;
        }
    if (add && !found) all.add(attacker);

    int count = BattleCnt[static_cast<size_t>(TownPlayer::now().m_CharaNum)] = all.size();
    if (count != before)
        if (auto info = CanvasInfoManager::Instance; info && info->Text_Enemy) info->Text_Enemy->text = std::to_string(count);

    auto trophies = TrophyManager::Instance;
    bool robbers = trophies && trophies->GoutouRunning;
    bool elsewhere = BGM_DungeonON || (trophies && (trophies->UFOmission1Running || trophies->UFOmission2Running || trophies->ScrubCollectRunning));
    if ((!elsewhere && !BattleMode && count > 0) || (robbers && Sound_BGM_MainID != BGMTrack::Battle1)) {
        BattleMode = true;
        if (!danceStageOwnsMusic()) Play_BGM_Battle1();
    }
    if (count > 0 || robbers || elsewhere) return;
    BattleMode = false;
    if (!danceStageOwnsMusic()) Play_BGM_Main(false);
}

void TownMusic::BattleCheckBGM() { BattleCntAdd({}, true); }

void TownMusic::ResumeDanceBGM() {
    if (auto stage = DanceTrigger::Instance; stage && stage->object()->active()) stage->BGMResume();
}

void TownMusic::PauseDanceBGM() {
    if (auto stage = DanceTrigger::Instance; stage && stage->object()->active()) stage->BGMPause();
}
