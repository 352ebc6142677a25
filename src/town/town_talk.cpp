#include "town/town_talk.hpp"

#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/respawner.hpp"
#include "core/localize.hpp"
#include "core/table_text_loader.hpp"
#include "music/live_music_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/letters.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "save/save_game_manager.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_hp_ui.hpp"
#include "talk/chat_long_setting.hpp"
#include "talk/facing.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "talk/shopping_trigger.hpp"
#include "talk/talk_manager.hpp"
#include "town/frame_slots.hpp"
#include "town/roster.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"
#include "town/town_prompts.hpp"
#include "town/town_vehicles.hpp"
#include "ui/canvas_info_manager.hpp"
#include "vehicles/riding_abilities.hpp"

#include <algorithm>

// ---- The partner ahead ----

constexpr float Reach = 1.5f;                  // metres ahead of the player
constexpr float WideProbe = .3f, NarrowProbe = .05f, WideHeight = .8f, NarrowHeight = .3f, FloorHeight = .05f;
constexpr float EarHeight = 1.3f;              // a counter is no wall
constexpr int   ProbeFrames = 5;               // from one probe to the next

/// One need not face somebody exactly, and who sits cannot turn: the nearest who is not behind is meant, or whoever one could touch.
static Ref<Object> partnerBeside(const TownPlayer& player) {
    constexpr float near = 2, keeps = 2.6f, touch = 1.2f;    // metres; whoever is meant already may shift from foot to foot
    constexpr float standing = -.1f, seated = -.3f;          // how far round: 96 and 107 degrees
    float least = player.m_Sit && player.m_Sit->IsActive() ? seated : standing, best = 0;
    std::array<Ref<Collider>, 32> found;
    Ref<Object> partner;
    int count = Physics::overlap(player.cPos + Up * WideHeight, keeps, found, TownTalk::now().PlayerLayerMask, Triggers::Ignore, player.m_Character);
    for (int i = 0; i < count; i++) {
        auto who = found[static_cast<size_t>(i)]->object()->inParents<CharacterStatus>();
        Vec3 way = who ? flat(who->object()->position() - player.cPos) : Vec3{};
        float ahead = dot(normalised(way), player.m_Character->forward()), nearness = (2 + ahead) / (1 + length(way));
        float reach = who && who->object() == player.m_CharacterStatus->GiveChara.get() ? keeps : near;
        if (way == Vec3{} || length(way) > reach || (ahead < least && length(way) > touch) || nearness <= best) continue;
        best = nearness;
        partner = who->object();
    }
    return partner;
}

void TownTalk::TalkProbe() {
    auto& player = TownPlayer::now();
    auto& buttons = TownButtons::now();
    if (isWaitingSentaku || FrameSlots::FrameCnt % ProbeFrames || FrameSlots::FrameCnt > 25 || !player.m_Character || !player.m_CharacterStatus) return;
    bool wide = TalkProbeRadius != WideProbe;
    TalkProbeRadius = wide ? WideProbe : NarrowProbe;
    if ((player.m_Fly && player.m_Fly->IsActive()) || (player.m_Sleep && player.m_Sleep->IsActive()) || TownVehicles::now().DriveModeNow || (player.m_Ride && player.m_Ride->m_RideID != 0)) return ReleaseTalkPartner();

    Vec3 from = player.cPos + player.m_Character->up() * (wide ? WideHeight : NarrowHeight), ahead = player.m_Character->forward();
    bool hit = wide ? Physics::sphere(from, WideProbe, ahead, &ProbeHit, Reach, PlayerLayerMask, Triggers::Ignore, player.m_Character)
                    : Physics::ray(from, ahead, &ProbeHit, Reach, PlayerLayerMask, Triggers::Ignore, player.m_Character);
    auto partner = hit ? ProbeHit.object : wide ? partnerBeside(player) : Ref<Object>();
    if (!partner || isWallBetween(*player.m_Character, partner->position() + Up * EarHeight) || isHiddenFrom(*player.m_Character, *partner)) {
        if (TalkButtonGrace > 0) TalkButtonGrace -= Time::step() * ProbeFrames;
        else ReleaseTalkPartner();
        return;
    }
    auto& tag = partner->tag();
    if (tag.empty() || tag == "Untagged" || tag == "Bunshin") return;
    player.m_CharacterStatus->GiveChara = partner;
    if (!partner->get<Health>() || knockedOut(partner)) return;

    if (buttons.TouchRig_ButtonTalk && !isShown(buttons.TouchRig_ButtonTalk) && tag != "Player") buttons.TouchRig_ButtonTalk->setActive(true);
    TalkButtonGrace = TownPrompts::Grace;
    if (auto shop = partner->get<ShoppingTrigger>(); shop && !isShown(buttons.TouchRig_ButtonBuy)) {
        buttons.TouchRig_ChangeButtonVisible_Buy(true);
        m_ShoppingTrigger = shop;
    }
}

void TownTalk::RagdollProbe() {
    auto& player = TownPlayer::now();
    if (!player.m_CharacterController || !player.m_CharacterStatus) return;
    if (player.m_CharacterController->m_Moving) {
        WasMoving = true;
        player.m_CharacterStatus->RagdollChara = {};
    } else if (WasMoving) {
        WasMoving = false;
        RayHit hit;
        if (Physics::sphere(player.cPos + Up * FloorHeight, WideProbe, player.m_Character->forward(), &hit, Reach, RagdollLayerMask, Triggers::Ignore, player.m_Character))
            if (auto who = hit.object->inParents<CharacterStatus>()) player.m_CharacterStatus->RagdollChara = who->object();
    }
}

// ---- The talk menu ----

static void setUp(TalkManager& menu, Object& partner, int liking) {
    auto ai = partner.get<CharacterAI>();
    menu.SetByebye(ai->isMoveMode == MoveMode::Defend);

    auto speech = partner.get<ChatEvent>();
    menu.OtherKey = speech ? speech->TalkOther : "";
    if (menu.OtherKey.empty()) menu.HideOther();
    else menu.SetOther(Localize::FindKey(menu.OtherKey));

    auto prop = partner.get<SegwayRide>();
    auto mount = partner.get<Ride>();
    if ((prop && prop->IsActive()) || (mount && mount->IsActive())) menu.SetGetoff(Localize::FindKey("GET OFF"));
    else menu.HideGetoff();

    auto status = partner.get<CharacterStatus>();
    menu.SetChangeCloth(liking > 0 && status && status->FaceMeshCopy && !(status->m_CharacterAI && status->m_CharacterAI->isPlayerChara));

    constexpr int grownUp = 20;
    bool stranger = status && status->Age >= grownUp && liking < TownPopularity::LikeFriend && ai->isMoveMode != MoveMode::Defend && !ai->isPlayerChara;
    auto dance = partner.get<DanceGeneric>();
    bool onFours = status && status->isAnimal && (!dance || dance->HumanoidAvatar.empty());            // it has neither hand nor shoulder
    menu.SetCharaEdit(liking > 0 && !onFours);
    menu.SetNear(!onFours && !stranger);
    menu.SetCarry(!status || !(status->isHorse || status->isCow || (stranger && !knockedOut(partner))));
}

/// Time stands until the talk is over, and nobody should have their eyes shut for so long.
static void endBlink(Object& who) {
    constexpr float longest = .5f;                     // seconds
    auto body = who.get<Animator>();
    if (body && (body->is("OverRide.EyeBlink", Animator::OverRide) || body->next(Animator::OverRide).name == "OverRide.EyeBlink")) body->update(longest);
}

/// Nor does anybody talk on one leg: a pitcher puts the other down.
static void putFootDown(Object& who) {
    constexpr float down = .8f, stands = .9f;          // of a thigh's length, of a leg's: who squats or kneels stays
    constexpr auto  standing = "Move.Movement";
    auto body = who.get<Animator>();
    if (!body || !body->isHuman() || body->is(standing)) return;
    int up = 0;
    for (auto [thigh, shin, foot] : {std::tuple{Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot}, {Bone::RightThigh, Bone::RightShin, Bone::RightFoot}}) {
        auto hip = body->bone(thigh), knee = body->bone(shin), ankle = body->bone(foot);
        if (!hip || !knee || !ankle) return;
        float upper = distance(hip->position(), knee->position()), leg = upper + distance(knee->position(), ankle->position());
        if (hip->position().y - who.position().y < stands * leg) return;
        up += hip->position().y - knee->position().y < down * upper;
    }
    if (up != 1) return;
    body->play(standing, Animator::Base, 0);
    body->update(0);
}

void TownTalk::ShowTalk() {
    auto& player = TownPlayer::now();
    auto& view = TownCamera::now();
    auto partner = player.m_CharacterStatus ? player.m_CharacterStatus->GiveChara : Ref<Object>();
    auto leave = [&] {
        show(TownButtons::now().TouchRig_ButtonTalk, false);
        TalkButtonGrace = 0;
    };
    if (!partner) {
        leave();
        Time::setScale(1);
        return;
    }
    view.SetDragThreshold_ScrollView();
    TownMenus::now().SousaCanvasActive(false);
    if (auto longTalk = partner->get<ChatLongSetting>(); longTalk && longTalk->Chat()) return;
    if (!partner->get<CharacterAI>()) {
        leave();
        HideTalk();
        return;
    }
    ChoiceSentakusi = -1;
    isWaitingSentaku = true;

    auto theirs = partner->get<CharacterStatus>();
    int  liking = theirs ? theirs->Likes(player.m_CharacterStatus->ID) : 0;
    if (auto menu = TalkManager::Instance) {
        setUp(*menu, *partner, liking);
        menu->SetTitle(partner);
        bool stands = theirs && !theirs->isAnimal && !menu->IsSittingChara(theirs) && !does<Sleep>(*partner);
        if (stands && player.m_Character) face(*partner, *player.m_Character);
        if (stands) putFootDown(*partner);
    }
    endBlink(*partner);
    if (auto& eyes = partner->get<CharacterAI>()->m_LookAtIK; eyes && !does<Sleep>(*partner)) eyes->LookWhileTimeStands(player.m_CharacterStatus->Headtrm);
    if (theirs && theirs->ID >= 0 && theirs->ID < static_cast<int>(player.m_CharacterStatus->Likability.size()) && liking >= TownPopularity::LikeFriend)
        if (auto& mine = player.m_CharacterStatus->Likability[theirs->ID]; mine < TownPopularity::LikeFriend) mine = static_cast<int16_t>(liking);

    if (SentakuManager::Instance) SentakuManager::Instance->setEnabled(false);   // the talk menu answers now
    show(m_CanvasTalk, true);
    TownMessages::now().MessageClose();
    show(TownMessages::now().m_CanvasSystemMessage, false);            // while time stands still it would stay
    Time::setScale(0);
    if (view.m_CameraController) view.m_CameraController->ShowPartner(partner);
}

void TownTalk::HideTalk() {
    show(m_CanvasTalk, false);
    TownMenus::now().SousaCanvasActive(true);
    Time::setScale(1);
}

void TownTalk::ReleaseTalkPartner() {
    auto& buttons = TownButtons::now();
    auto& player = TownPlayer::now();
    show(buttons.TouchRig_ButtonTalk, false);
    auto partner = player.m_CharacterStatus ? player.m_CharacterStatus->GiveChara : Ref<Object>();
    if (!m_ShoppingTrigger || (partner && partner->get<ShoppingTrigger>() == m_ShoppingTrigger)) show(buttons.TouchRig_ButtonBuy, false);
    if (player.m_CharacterStatus) player.m_CharacterStatus->GiveChara = {};
}

void TownTalk::SetTalkCnt(float seconds) { TalkButtonGrace = seconds; }

// ---- Choices ----

void TownTalk::ShowSentakusi(const std::string& title, const std::vector<std::string>& options, Ref<Object> eventCharacter,
                                  Ref<Object> eventObject, SentakuKind kind) {
    TownCamera::now().SetDragThreshold_ScrollView();
    ChoiceSentakusi = -1;
    isWaitingSentaku = true;
    TownMenus::now().SousaCanvasActive(false);
    if (auto asker = SentakuManager::Instance) {
        asker->setEnabled(true);
        if (eventCharacter) asker->EventChara = eventCharacter;
        if (eventObject) asker->EventObj = eventObject;
        if (kind != SentakuKind::None) asker->sentaku = kind;
    }
    auto menu = m_CanvasCommand ? m_CanvasCommand->inChildren<SentakusiCommandManager>(true) : Ref<SentakusiCommandManager>();
    if (menu) menu->SetText(title, options);
    show(m_CanvasCommand, true);
    Time::setScale(0);
    if (menu) menu->HideTitleCheck();
}

void TownTalk::HideSentakusi() {
    show(m_CanvasCommand, false);
    isWaitingSentaku = false;
    Time::setScale(1);
}

// ---- Speech bubbles ----

constexpr float Earshot = 40;                  // metres

/// Who was moved far away is there at once, not only with the town's next step.
static Vec3 listener() {
    auto& player = TownPlayer::now();
    return player.m_Character ? player.m_Character->position() : player.cPos;
}

static std::string speakerName(const CharacterStatus& who) {
    bool inRoster = who.ID >= 1 && who.ID <= static_cast<int>(TableTextLoader::SharedRows.size());
    if (who.NameChange && !who.Name.empty()) return who.Name;
    if (!inRoster || who.ID > Roster::MaxCharacter) return Localize::FindName(who.Name);
    auto&  names = TableTextLoader::SharedRows[who.ID - 1];
    size_t column = static_cast<size_t>(Localize::CurrentLanguageKey);
    return column < names.size() ? names[column] : Localize::FindName(who.Name);
}

/// Before a stage one looks and listens.
static bool isShowOn() {
    constexpr float hall = 25;                         // metres
    auto show = TownMusic::here() ? TownMusic::now().mLiveMusicManager : nullptr;
    return show && show->active() && show->AnimatorVocal && length(show->AnimatorVocal->object()->position() - TownPlayer::now().cPos) < hall;
}

bool TownTalk::TalksWithPlayer(const Ref<Object>& who) const {
    auto menu = TalkManager::Instance;
    auto& player = TownPlayer::now();
    return who && (who == player.m_Character || (menu && who == menu->PartnerObj) || (player.m_CharacterStatus && who == player.m_CharacterStatus->GiveChara));
}

const std::vector<Ref<Object>>& TownTalk::HeadsAround() {
    constexpr int   often = 10;                        // frames between two looks
    constexpr float near = 6;                          // metres
    if (std::abs(Time::frame() - headsFoundAt_) < often) return heads_;
    headsFoundAt_ = Time::frame();
    heads_.clear();
    std::array<Ref<Collider>, 32> found;
    int count = Physics::overlap(listener() + Up, near, found, PlayerLayerMask, Triggers::Ignore, TownPlayer::now().m_Character);
    for (size_t i = 0; i < static_cast<size_t>(count); i++) {
        auto who = found[i]->object()->inParents<CharacterStatus>();
        if (who && who->Headtrm) heads_.push_back(who->Headtrm);
    }
    return heads_;
}

/// Their own, a free one, or that of whoever is furthest away. None if that is they themselves.
Ref<ChatHP_UI> TownTalk::bubbleFor(const Ref<Object>& who) {
    auto away = [this](const Ref<Object>& speaker) { return TalksWithPlayer(speaker) ? 0 : length(speaker->position() - listener()); };
    Ref<ChatHP_UI> free, furthest;
    float most = away(who);
    for (auto& one : ChatBubbles) {
        if (!one) continue;
        if (one->m_Character == who) return one;
        if (!one->m_Character) free = one;
        else if (float far = away(one->m_Character); far > most) {
            most = far;
            furthest = one;
        }
    }
    return free ? free : furthest;
}

void TownTalk::remember(const std::string& text, Object& by) {
    constexpr double quarterOfAnHour = 900;
    double now = Time::now();
    std::erase_if(said_, [&](auto& one) { return now - one.when > quarterOfAnHour; });
    said_.push_back({text, by.position(), &by, now});
}

/// A joke that the player has just heard is old in the next street, too.
bool TownTalk::WasSaid(const std::string& text, Vec3 here, const Ref<Object>& by) const {
    constexpr double fresh = 300;
    double now = Time::now();
    return std::ranges::any_of(said_, [&](auto& one) { return one.text == text && (!by || one.by == by) && (now - one.when < fresh || length(one.at - here) < Earshot); });
}

double TownTalk::SinceSaid(const std::string& text) const {
    constexpr double forgotten = 1e9;
    double last = Time::now() - forgotten;
    for (auto& one : said_)
        if (one.text == text) last = std::max(last, one.when);
    return Time::now() - last;
}

void TownTalk::ChatNewText(Ref<Object> character, const std::string& text, float height, float distance, float seconds,
                                Ref<Object> anchor) {
    auto status = character ? character->get<CharacterStatus>() : Ref<CharacterStatus>();
    if (!character || (status && !status->FukidashiON) || (isShowOn() && !TalksWithPlayer(character))) return;

    if (length(character->position() - listener()) < Earshot) remember(text, *character);
    auto bubble = bubbleFor(character);
    if (!bubble) return;

    bubble->m_Character = character;
    if (!bubble->NameText)
        if (auto name = bubble->object()->findBelow("Name")) bubble->NameText = name->get<Text>();
    if (bubble->NameText) bubble->NameText->text = status ? speakerName(*status) : Localize::FindName(character->name());
    if (bubble->ChatText) bubble->ChatText->text = text;
    bubble->ChatVisibleTime = seconds;
    bubble->object()->setLocalScale({1, 1, 1});
    bubble->ShowUI(true, height, distance, anchor);
}

void TownTalk::HideChatFromCharacter(Ref<Object> character) {
    for (auto& bubble : ChatBubbles)
        if (character && bubble && bubble->m_Character == character) bubble->DestroyUI();
}

void TownTalk::SetChatSize(int fontSize) {
    constexpr float units = .9f;                       // a bubble's usual size is 20
    for (auto& bubble : ChatBubbles)
        if (bubble && bubble->ChatText) bubble->ChatText->size = units * static_cast<float>(fontSize);
}

void TownTalk::ShowChatLifeBar(bool on) {
    for (auto& bubble : ChatBubbles)
        if (bubble)
            for (auto& bar : bubble->object()->allInChildren<LifeBarFindScript>(true)) bar->object()->setActive(on);
}

// ---- Who lies knocked out near somebody ----

static void helpUp(Object& body) {
    if (auto respawner = body.get<CharacterRespawner>()) respawner->SpawnThere();
    if (auto ai = body.get<CharacterAI>(); ai && StudentManager::Instance) StudentManager::Instance->RemoveWakeUpObj(ai);
}

int TownTalk::SearchRagdoll(Ref<Object> centre, bool revive, bool includeCarried, float radius) {
    auto& player = TownPlayer::now();
    if (!centre) return 0;
    std::array<Ref<Collider>, 100> near;
    int found = Physics::overlap(centre->position() + Vec3{0, 1, 0}, radius, near, layerMask({"Ragdoll"}));
    int count = 0;
    for (int i = 0; i < found; i++) {
        if (near[i]->object() == centre.get()) continue;
        auto motor = near[i]->object()->inParents<RigidbodyCharacterController>(true);
        if (!motor || !motor->object()->get<CharacterRespawner>()) continue;
        if (revive) helpUp(*motor->object());
        count++;
    }
    auto carry = includeCarried && player.m_Character ? player.m_Character->get<Carry>() : Ref<Carry>();
    if (carry && carry->IsActive() && carry->m_CarryObject && length(player.cPos - centre->position()) < radius) {
        if (revive) helpUp(*carry->m_CarryObject);
        count++;
    }
    return count;
}
