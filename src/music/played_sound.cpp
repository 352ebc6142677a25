#include "music/played_sound.hpp"

#include "music/live_music_manager.hpp"
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/sound_source.hpp"
#include "town/town_music.hpp"
#include "vehicles/vehicle_base_controller.hpp"

static const Register<PlayedSound> type("PlayedSound", [](Fields<PlayedSound>& it) { it.field("Sound", &PlayedSound::Sound); });

void PlayedSound::onStep() {
    constexpr float hall = 40;                         // metres that it carries
    auto instrument = object()->get<VehicleBaseController>();
    auto source = object()->get<SoundSource>();
    bool played = instrument && instrument->RidingCharacter;
    if (!played && !source) return;
    if (!source) {
        source = object()->add<SoundSource>();
        source->clip = Clip::find(Sound);
        source->level = Level::Effects;
        source->loop = true;
        source->spatial = 1;
        source->nearest = 3;
        source->farthest = hall;
        source->fallOff = FallOff::Linear;
    }
    auto town = TownMusic::here();
    bool show = town && town->mLiveMusicManager && town->mLiveMusicManager->enabled();
    bool house = town && town->Sound_BGM_MainID == BGMTrack::LiveHouse && played && instrument->RidingCharacter->tag() != "Player";
    auto sounds = SoundManager::Instance();
    source->mute = sounds && sounds->volume.mute;
    bool sounding = played && !show && !house;
    if (sounding != source->playing()) sounding ? source->play() : source->stop();
    if (sounding && sounds && instrument->RidingCharacter->tag() == "Player") sounds->MakeRoom();
}
