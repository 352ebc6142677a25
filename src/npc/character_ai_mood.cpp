#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "npc/waiting.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/tongue_script.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

// What a face and the air above a head tell about somebody's feelings for the player.

constexpr int   Close = 71, VeryClose = 90, Best = 100;        // how much it likes the player
constexpr float MarkSeconds = 10;

static int likesPlayer(const Moody& who) {
    auto town = TownPlayer::here();
    return town && town->m_CharacterStatus ? who.m_CharacterStatus->Likes(town->m_CharacterStatus->ID) : 0;
}

// ---- Marks over the head ----

static void mark(Moody& who, Ref<Object>& mark, Ref<Object> ParticleManager::*effect) {
    auto effects = ParticleManager::Instance;
    auto head = who.m_Animator ? who.m_Animator->bone(who.HeadBone) : nullptr;
    if (mark || !effects || !(effects.get()->*effect) || !head) return;
    mark = copy(effects.get()->*effect, head);
    mark->setLocalPose({}, {});
    who.later("DestroyMoodParticles", MarkSeconds);
}

/// Hidden ones too: one that stayed would keep the next from showing.
void Moody::DestroyMoodParticles() {
    for (auto* mark : {&AngerParticle, &FunParticle, &HeartParticle})
        if (auto gone = std::exchange(*mark, nullptr)) gone->destroy();
}

static std::string friendshipLine(const Moody& who, int likes) {
    if (likes < Best) return likes < VeryClose ? "仲良しだね。" : "大親友だね♪";
    bool girl = who.m_CharacterStatus->Sex != 0;
    switch (Chance::range(0, 3)) {
    case 0: return "一緒だと毎日が楽しい！";
    case 1: if (girl) return "ずっと友達でいようね"; [[fallthrough]];
    default: return girl ? "あなたといると最高に楽しい！" : "お前は最高の友達だ！";
    }
}

static void greetFriend(Moody& who, int likes) {
    bool follows = who.isMoveMode == MoveMode::Defend;
    if (!who.m_chatEvent || (follows && likes >= Best)) return;
    std::string line = Localize::FindChat(friendshipLine(who, likes));
    who.m_chatEvent->str_Aisatu = line;
    bool aloud = SettingManager::Instance && SettingManager::Instance->ChatGreeting && !(follows && likes >= VeryClose);
    if (aloud) who.m_chatEvent->Chat(line, 10, -1, 0, true);
}

void Moody::CheckMoodParticle() {
    if (!enabled()) return;
    if (isMoveMode == MoveMode::Chase || isMoveMode == MoveMode::Attack || isMoveMode == MoveMode::Runaway) {
        for (auto* mark : {&FunParticle, &HeartParticle})
            if (*mark) (*mark)->setActive(false);
        if (isMoveMode == MoveMode::Runaway && AngerParticle) AngerParticle->setActive(false);
        return;
    }
    auto& status = *m_CharacterStatus;
    auto  settings = SettingManager::Instance;
    bool  marks = settings && settings->ParticleChara;
    int   likes = likesPlayer(*this);
    if (likes < Close) {
        if (!status.PoseModeFaceEffect) RemoveBlushFace();
        if (!marks) return;
        if (likes < 0 || status.isMood < 0) mark(*this, AngerParticle, &ParticleManager::Anger);
        else if (status.isMood > 0) mark(*this, FunParticle, &ParticleManager::Fun);
        return;
    }
    if (HeartParticle) return;
    if (marks && !status.PoseModeFaceEffect) mark(*this, HeartParticle, &ParticleManager::Heart);
    MakeBlush(false);
    greetFriend(*this, likes);
    bool plainAnimal = status.isAnimal && m_Animator && !m_Animator->isHuman();
    if (likes >= Best && plainAnimal && m_Sit) m_RigidbodyCC->play({.base = "Petted_idle"});
    if (!status.PoseModeFace) status.SetShapeResetMouthMood();
    if (StopTalkWait <= 0 && !status.PoseMode && settings && settings->BestFriendFollowMe && !waits(*this))
        DefendStart(TownPlayer::now().m_Character, true, true);
}

/// The potion of friendship: at least close friends, whatever was before.
void Moody::LikeUpInstantInvoke() {
    constexpr int gain = 70;
    auto player = TownPlayer::here() ? TownPlayer::now().m_CharacterStatus : nullptr;
    if (!player || player->ID < 0) return;
    auto& status = *m_CharacterStatus;
    status.AddLike(player->ID, gain);
    auto& likes = status.Likability[player->ID];
    likes = std::max<int16_t>(likes, gain);
    status.AddMood(10);
    player->AddLike(status.ID, gain);
    player->AddMood(10);
    CheckMoodParticle();
}

// ---- On the face ----

template<class Marker> static void show(Moody& who, ParticleKind kind) {
    auto head = who.m_CharacterStatus->Headtrm;
    if (!head || head->inChildren<Marker>(true) || !ParticleManager::Instance) return;
    ParticleManager::Instance->MakeParticle(who.object(), kind, true, false);
}

template<class Marker> static void remove(Moody& who, bool all) {
    auto head = who.m_CharacterStatus ? who.m_CharacterStatus->Headtrm : nullptr;
    if (!head) return;
    for (auto& effect : head->allInChildren<Marker>(true)) {
        effect->object()->destroy();
        if (!all) return;
    }
}

void Moody::MakeBlush(bool force) {
    bool wanted = force || (SettingManager::Instance && SettingManager::Instance->Blush);
    if (wanted && !m_CharacterStatus->isAnimal) show<BlushFace>(*this, ParticleKind::Blush);
}
void Moody::MakeShadowFace() { show<ShadowFaceScript>(*this, ParticleKind::ShadowFace); }
void Moody::MakeSweat() { show<SweatScript>(*this, ParticleKind::Sweat); }
void Moody::MakeTears() { show<TearsScript>(*this, ParticleKind::Tears); }
void Moody::MakeTongue() { show<TongueScript>(*this, ParticleKind::Tongue); }
void Moody::RemoveBlushFace() { remove<BlushFace>(*this, false); }
void Moody::RemoveShadowFace() { remove<ShadowFaceScript>(*this, false); }
void Moody::RemoveSweat() { remove<SweatScript>(*this, true); }
void Moody::RemoveTears() { remove<TearsScript>(*this, true); }
void Moody::RemoveTongue() { remove<TongueScript>(*this, true); }

// ---- What clips and scenes call ----

void CharacterAI::ActionLoopCheck() {
    if (LoopActionMode == ActionMode::None) return;
    isActionMode = LoopActionMode;
    ChangeMoveMode(MoveMode::Action, true, true);
}

/// Who takes part in the computer lesson has earned it.
void CharacterAI::PCTrophyCheck() {
    constexpr float near = 20, floor = 3, ceiling = 6;         // squared metres; metres of height
    auto town = TownPlaces::here();
    auto teacher = StudentManager::Instance ? StudentManager::Instance->Teacher_PC : nullptr;
    if (object()->tag() != "Player" || !town || town->m_CharaPlace != CharaPlace::SchoolIn || !teacher) return;
    auto view = teacher->inChildren<IsRendered>(true);
    Vec3 at = teacher->position();
    bool there = TownPlayer::now().GetDistancePlayer(at) <= near && at.y > floor && at.y < ceiling;
    if (((view && view->isRendered) || there) && TrophyManager::Instance) TrophyManager::Instance->MissionClear(TrophyID::Jugyou_PC);
}
