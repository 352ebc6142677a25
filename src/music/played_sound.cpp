/*
 * Plays an instrument's loop while somebody is at it. Every 0.4 seconds a look finds out who
 * plays; the steps in between go by the last answer. Each step weighs it against show, town music
 * and fight, then starts or stops the source to match. begin takes its place in the loop from
 * another instrument that sounds already.
 */
#include "music/played_sound.hpp"

#include "music/live_music_manager.hpp"
#include "music/sound_manager.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "town/town_music.hpp"
#include "vehicles/vehicle_base_controller.hpp"

static const Register<PlayedSound> type("PlayedSound", [](Fields<PlayedSound>& it) {
    it.field("Sound", &PlayedSound::Sound);
    it.field("Motion", &PlayedSound::Motion);
});

constexpr float Hall = 40, Beside = 14;                // metres that it carries, and from where one hears no other tune beside it

bool PlayedSound::isNear(float metres) const {
    auto camera = Camera::main();
    return camera && distance(camera->object()->position(), object()->position()) < metres;
}

PlayedSound::Who PlayedSound::whoPlays() const {
    constexpr float reach = 1.5f;
    // Motion decides how to look: an empty one asks for the rider, any other looks for one of the
    // townsfolk within reach who is moving that way.
    if (auto instrument = object()->get<VehicleBaseController>(); Motion.empty()) {
        auto rider = instrument ? instrument->RidingCharacter : nullptr;
        return !rider ? Who::Nobody : rider->tag() == "Player" ? Who::Player : Who::Townsfolk;
    }
    if (!isNear(Hall)) return Who::Nobody;
    for (auto& who : World::all<CharacterStatus>()) {
        auto& body = who->m_Animator;
        if (!body || who->object()->tag() == "Player" || distance(who->object()->position(), object()->position()) > reach) continue;
        if (body->is(Motion, Animator::UpperBody) || body->is(Motion)) return Who::Townsfolk;
    }
    return Who::Nobody;
}

/// It falls in with whatever is played already.
void PlayedSound::begin() {
    source_->play();
    // The first other one found sounding is enough. If it is at 6.5 seconds and this loop lasts 4,
    // this one starts at 2.5, plus the step.
    for (auto& other : World::all<PlayedSound>())
        if (auto& its = other->source_; other.get() != this && its && its->playing())
            return source_->setTime(std::fmod(its->time() + Time::realStep(), source_->clip->seconds));
}

void PlayedSound::onStep() {
    constexpr double often = .4;                       // seconds from look to look
    if (Time::now() >= looks_) {
        looks_ = Time::now() + often;
        who_ = whoPlays();
    }
    // Once there is a source the step has to go on, as it is stopped further down.
    if (who_ == Who::Nobody && !source_) return;
    if (!source_) {
        source_ = object()->add<SoundSource>();
        source_->clip = Clip::find(Sound);
        source_->level = Level::Effects;
        source_->loop = true;
        source_->spatial = 1;
        source_->nearest = 3;
        source_->farthest = Hall;
        source_->fallOff = FallOff::Linear;
    }
    auto town = TownMusic::here();
    bool show = town && town->mLiveMusicManager && town->mLiveMusicManager->enabled();
    // Holds back townsfolk only; the player is heard even in a fight.
    bool silent = town && who_ == Who::Townsfolk && (town->Sound_BGM_MainID == BGMTrack::LiveHouse || town->BattleMode);
    bool sounding = who_ != Who::Nobody && !show && !silent && source_->clip;
    auto sounds = SoundManager::Instance();
    source_->mute = sounds && sounds->volume.mute;
    // Acts only on a change, else begin would start the loop afresh at each step.
    if (sounding != source_->playing()) sounding ? begin() : source_->stop();
    if (sounding && sounds && isNear(Beside)) sounds->MakeRoom();
}
