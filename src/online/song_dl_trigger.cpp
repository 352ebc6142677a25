/*
 * Plays a chosen song on the town's live stage, fetching its clip first if it isn't here.
 * StartDownload checks the number and starts LoadAssets, which asks for the clip, waits with
 * Patience until the callback has answered, and hands the clip to the live music manager. A
 * fetched clip stays in its SongData, so the next choice of that song needs no wait.
 */
#include "online/song_dl_trigger.hpp"

#include "core/localize.hpp"
#include "music/live_music_manager.hpp"
#include "online/download_asset_trigger.hpp"
#include "online/patience.hpp"
#include "platform/object.hpp"
#include "platform/remote_content.hpp"
#include "save/setting_manager.hpp"
#include "town/town_music.hpp"
#include "town/town_prompts.hpp"

static const RegisterRecord<SongDLTrigger::SongData> song([](Fields<SongDLTrigger::SongData>& it) {
    it.field("title", &SongDLTrigger::SongData::title);
    it.field("aclip", &SongDLTrigger::SongData::aclip);
    it.field("path", &SongDLTrigger::SongData::path);
});
static const Register<SongDLTrigger> type("SongDLTrigger", [](Fields<SongDLTrigger>& it) {
    it.field("key", &SongDLTrigger::key);
    it.field("songDataGirl", &SongDLTrigger::songDataGirl);
    it.field("songDataBoy", &SongDLTrigger::songDataBoy);
});

std::vector<SongDLTrigger::SongData>& SongDLTrigger::SongsFor(int character) {
    // Characters 1 and 3 get the girls' list, everybody else the boys'.
    return character == 1 || character == 3 ? songDataGirl : songDataBoy;
}

std::vector<std::string> SongDLTrigger::GetSongDataTitles(int character) {
    std::vector<std::string> titles;
    for (auto& one : SongsFor(character)) titles.push_back(Localize::KaigyoReverse(Localize::FindLabel(one.title)));
    return titles;
}

void SongDLTrigger::StartDownload(int character, int song) {
    if (song >= 0 && song < static_cast<int>(SongsFor(character).size())) start(LoadAssets(character, song));
}

Routine SongDLTrigger::LoadAssets(int character, int song) {
    constexpr Patience::Limits limits{.offline = 3, .most = 10, .every = 30};
    // This reference is kept across frames, so the song lists must not grow or shrink while a
    // download runs.
    auto& wanted = SongsFor(character)[static_cast<size_t>(song)];
    bool  fetched = !wanted.aclip && !wanted.path.empty();
    // Shared with the callback, which may answer after this routine has given up and its own
    // variables are gone.
    auto  answered = std::make_shared<bool>(!fetched);
    if (fetched)
        remote_content::clip(wanted.path, [own = Ref(this), character, song, answered](ClipRef clip) {
            if (own) own->SongsFor(character)[static_cast<size_t>(song)].aclip = clip;
            *answered = true;
        });
    for (Patience patience(limits); !*answered;) {
        if (!patience.goesOn(Patience::Loading(0, static_cast<int>(SongsFor(character).size())))) co_return;
        co_await nextFrame();
    }
    auto town = TownMusic::here();
    // An answer without a clip ends the wait too, and is told apart only here.
    if (!town || !town->mLiveMusicManager || !wanted.aclip) {
        SettingManager::AddSystemMessage(Localize::FindMessage("Load failed"), 5);
        co_return;
    }
    if (fetched) {
        Patience::StopSaying();
        // Only a song that was really fetched marks the key as loaded.
        DownloadAssetTrigger::RememberLoaded(key);
    }
    TownPrompts::now().ActionCancel();
    town->mLiveMusicManager->SetSong(wanted.aclip);
}
