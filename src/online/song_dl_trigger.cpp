#include "online/song_dl_trigger.hpp"

#include "core/localize.hpp"
#include "core/town_music.hpp"
#include "music/live_music_manager.hpp"
#include "platform/object.hpp"
#include "player/town_messages.hpp"
#include "player/town_prompts.hpp"

static const RegisterRecord<SongDLTrigger::SongData> song([](Fields<SongDLTrigger::SongData>& it) {
    it.field("title", &SongDLTrigger::SongData::title);
    it.field("aclip", &SongDLTrigger::SongData::aclip);
});
static const Register<SongDLTrigger> type("SongDLTrigger", [](Fields<SongDLTrigger>& it) {
    it.field("songDataGirl", &SongDLTrigger::songDataGirl);
    it.field("songDataBoy", &SongDLTrigger::songDataBoy);
});

const std::vector<SongDLTrigger::SongData>& SongDLTrigger::SongsFor(int character) const {
    return character == 1 || character == 3 ? songDataGirl : songDataBoy;
}

std::vector<std::string> SongDLTrigger::GetSongDataTitles(int character) const {
    std::vector<std::string> titles;
    for (auto& one : SongsFor(character)) titles.push_back(Localize::KaigyoReverse(Localize::FindLabel(one.title)));
    return titles;
}

void SongDLTrigger::StartDownload(int character, int song) {
    auto town = TownMusic::here();
    auto& songs = SongsFor(character);
    if (!town || song < 0 || song >= static_cast<int>(songs.size())) return;
    auto& clip = songs[static_cast<size_t>(song)].aclip;
    if (!clip || !town->mLiveMusicManager) return TownMessages::now().AddSystemMessage(Localize::FindMessage("Load failed"), 5);
    TownPrompts::now().ActionCancel();
    town->mLiveMusicManager->SetSong(clip);
}
