/*
 * Lets friends near the player share in a picture: they take the pose, face, words, gaze or
 * direction, follow along, and are let go at the end. Most actions describe a ball as a Round and
 * hand a function to forFriends, which finds the people through friendsIn and reports when nobody
 * joins. Whoever is changed in a way that must be undone goes through AddActor first, which notes
 * whether their AI was running. SendHome works through these actors and the followers, so it
 * depends on those notes being made before the AI is touched.
 */
#include "combat/weapons.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/keep_apart.hpp"
#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/tongue_script.hpp"
#include "platform/ik.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"
#include "ui/calls.hpp"
#include "ui/system_setting_manager.hpp"

static const bool fields = [] {
    using M = CanvasCharaEditManager;
    Fields<M> it(typeOf<M>());
    it.field("PoseFriendDistanceText", &M::PoseFriendDistanceText);
    it.field("Together", &M::Together);
    return true;
}();
// The casts choose the overloads that take only the switch or mode; the others also take a centre,
// radius and layer.
static const Calls<CanvasCharaEditManager> buttons{
    {"IgnoreCollision", &CanvasCharaEditManager::IgnoreCollision},
    {"SetLookAt", &CanvasCharaEditManager::SetLookAt},
    {"SetLookAtCamera", &CanvasCharaEditManager::SetLookAtCamera},
    {"SetAI_ONOFF", &CanvasCharaEditManager::SetAI_ONOFF},
    {"SetSameWords", &CanvasCharaEditManager::SetSameWords},
    {"VisibleSpeechBubble", &CanvasCharaEditManager::VisibleSpeechBubble},
    {"SamePoseBestFriends", static_cast<void (EditFriends::*)(bool)>(&CanvasCharaEditManager::SamePoseBestFriends)},
    {"PosemodeFollowMe", &CanvasCharaEditManager::PosemodeFollowMe},
    {"SameFaceFriends", static_cast<void (EditFriends::*)(bool)>(&CanvasCharaEditManager::SameFaceFriends)},
    {"SameDirectionFriends", static_cast<void (EditFriends::*)(int)>(&CanvasCharaEditManager::SameDirectionFriends)},
    {"SetDistancePoseModeSamePoseBestFriend", &CanvasCharaEditManager::SetDistancePoseModeSamePoseBestFriend},
};

// ---- Who joins in ----

/// Friends stand near and like the player. The ball lies round whoever the picture is about, how far they may be is measured
/// from the player.
struct EditFriends::Round {
    // Without a centre nobody is found, and forFriends does nothing, not even report it.
    Ref<Object> centre;
    float       radius;
    std::string layer = "Player";
    bool        everybody = false;                     ///< also those of the ball who are farther from the player
    // This also keeps forFriends from reporting that nobody is near.
    bool        withPlayer = false;
};

/// Whoever likes the player; those one can play and who follow need not be won first.
static bool joinsIn(const CharacterStatus& who, const TownPlayer& player) {
    // The player's status must exist; friendsIn checks that before it calls this. Liking the
    // player, being among the characters one can play, or defending the player is enough.
    auto& me = *player.m_CharacterStatus;
    return who.Likes(me.ID) > 0 || std::ranges::find(player.ChangeCharacter, who.object(), [](auto& body) { return body.get(); }) != player.ChangeCharacter.end() ||
           me.DefenderChara.holds(Ref<Object>(who.object()));
}

std::vector<CharacterStatus*> EditFriends::friendsIn(const Round& round) const {
    auto& player = TownPlayer::now();
    std::vector<CharacterStatus*> found;
    if (!round.centre || !player.m_CharacterStatus) return found;
    // Room for 200 colliders, which can be fewer people, as one person may have several.
    std::vector<Ref<Collider>> near(200);
    int count = Physics::overlap(round.centre->position() + Up, round.radius, near, layerMask({round.layer.c_str()}), Triggers::Count);
    for (int i = 0; i < count; i++) {
        auto body = near[static_cast<size_t>(i)]->object();
        auto who = body->get<CharacterStatus>();
        // The status is tested first, because joinsIn needs it. The player is told apart by tag.
        if (!who || (!round.withPlayer && body->tag() == "Player") || !joinsIn(*who, player)) continue;
        // Being in the ball is not enough: with a distance of 5, a friend 2 metres from the centre
        // but 6 from the player is left out, unless everybody is set.
        if (!round.everybody && length(body->position() - player.m_Character->position()) > static_cast<float>(SamePoseFriendDistance)) continue;
        if (std::ranges::find(found, who.get()) == found.end()) found.push_back(who.get());            // some have several colliders there
    }
    return found;
}

// The friends are gathered before the first is changed, so moving or switching somebody does not
// alter who else is reached. The function returns false to stop early.
template<class Does> void EditFriends::forFriends(const Round& round, Does does) {
    if (!round.centre || !TownPlayer::now().m_CharacterStatus) return;
    auto friends = friendsIn(round);
    for (auto* who : friends)
        if (!does(*who)) return;
    if (friends.empty() && !round.withPlayer) NobodyJoins(Localize::FindMessage("No friend is near."));
}

void EditFriends::NobodyJoins(const std::string& why) {
    SettingManager::AddSystemMessage(why, 3);
    // Empty if nothing is selected or the selection is no toggle. Only toggles below Together are
    // put back, so other switches keep their state.
    auto choice = dynamic_cast<Toggle*>(Touches::selected().get());
    if (choice && Together && choice->object()->isBelow(Together.get())) choice->setSilently(false);       // nothing is the same now
}

// For callers whose function returns nothing: it reaches every friend found, without stopping
// early.
void EditFriends::EachFriend(const Ref<Object>& centre, float radius, const std::string& layer, const std::function<void(CharacterStatus&)>& does) {
    forFriends({centre, radius, layer}, [&](CharacterStatus& who) {
        does(who);
        return true;
    });
}

// The ball lies round the person being edited; friendsIn still measures the same distance from the
// player as well.
EditFriends::Round EditFriends::roundEdited() const { return {editor().EditChara, static_cast<float>(SamePoseFriendDistance)}; }
EditFriends::Round EditFriends::roundPlayer() const { return {TownPlayer::now().m_Character, static_cast<float>(SamePoseFriendDistance)}; }

/// From now on they are part of the picture.
void EditFriends::AddActor(CharacterStatus& who) {
    editor().JoinIn(*who.object());
    // Somebody already noted is not noted again: by now their AI may have been switched off here,
    // and a new note would say it never ran.
    if (std::ranges::find(actors_, &who, [](auto& one) { return one.who.get(); }) != actors_.end()) return;
    actors_.push_back({&who, who.m_CharacterAI && who.m_CharacterAI->enabled()});
}

void EditFriends::KeepHere(CharacterStatus& who) {
    // Must come before the AI is switched off, so that the note holds its earlier state.
    AddActor(who);
    if (!who.m_CharacterAI) return;
    who.m_CharacterAI->StopMove(true);
    who.m_CharacterAI->setEnabled(false);
}

// Only ever switches the AI on, and leaves it alone for an actor whose AI was already off when
// they joined. Somebody who is no actor is woken in any case.
void EditFriends::letThink(const CharacterStatus& who) const {
    auto actor = std::ranges::find(actors_, &who, [](auto& one) { return one.who.get(); });
    if (who.m_CharacterAI && (actor == actors_.end() || actor->thought)) who.m_CharacterAI->setEnabled(true);
}

std::vector<Ref<Object>> EditFriends::InPicture() const {
    std::vector<Ref<Object>> all{TownPlayer::now().m_Character};
    // An actor may have vanished from the town since joining.
    for (auto& actor : actors_)
        if (actor.who) all.push_back(actor.who->object());
    return all;
}

// Steps through the people of the picture and the friends close by, from the nearest to the player
// outwards, and then begins again. With the player, A at 1 metre and B at 2, A leads to B and B to
// the player.
Ref<Object> EditFriends::NextBeside() const {
    constexpr float together = 3;                      // metres
    auto player = TownPlayer::now().m_Character;
    auto away = [&](const Ref<Object>& one) { return distance(one->position(), player->position()); };
    auto all = InPicture();
    // friendsIn also applies SamePoseFriendDistance, so a setting below 3 narrows this further.
    // Those already in the picture are not listed twice.
    for (auto* who : friendsIn({player, together}))
        if (std::ranges::find(all, who->object(), [](auto& one) { return one.get(); }) == all.end()) all.push_back(who->object());
    // The player is at distance 0 and was put in first, so a stable sort keeps the player in front
    // even if somebody stands on the same spot.
    std::ranges::stable_sort(all, {}, away);
    auto edited = std::ranges::find(all, editor().EditChara);
    auto next = edited == all.end() || edited + 1 == all.end() ? all.front() : *(edited + 1);
    // Nobody is left to go to when the edited person is the only one.
    return next == editor().EditChara ? Ref<Object>() : next;
}

void EditFriends::SetDistancePoseModeSamePoseBestFriend(bool up) {
    // There is no upper end; the lower one is 1 metre.
    if (up) SamePoseFriendDistance++;
    else if (SamePoseFriendDistance > 1) SamePoseFriendDistance--;
    if (PoseFriendDistanceText) PoseFriendDistanceText->text = std::to_string(SamePoseFriendDistance);
}

// ---- The same pose ----

void EditFriends::SamePoseBestFriends(bool on) { SamePoseFriends(editor().EditChara, on, static_cast<float>(SamePoseFriendDistance), "Player"); }

// Concerns only this person and the player, and needs a capsule on both.
static void passThrough(CharacterStatus& one, bool on) {
    auto player = TownPlayer::now().m_CharacterStatus;
    if (one.m_CapsuleCollider && player && player->m_CapsuleCollider) one.m_CapsuleCollider->ignore(player->m_CapsuleCollider, on);
}

// Undoes what SamePoseFriends did to one person: pose, AI, speed and collision with the player.
void EditFriends::letGo(CharacterStatus& who) {
    bool posed = editor().EndPose(*who.object());
    letThink(who);
    if (who.m_Animator) who.m_Animator->Speed = 1;
    who.PoseMode = false;
    // The avatar is reset here only if EndPose reported that there was no pose to end.
    if (auto animal = who.object()->get<DanceGeneric>(); animal && !posed) animal->ResetAvatar();
    // IgnoreON must still be set at this point, or the pair would go on passing through each
    // other.
    if (IgnoreON) passThrough(who, false);
}

void EditFriends::SamePoseFriends(Ref<Object> centre, bool on, float radius, const std::string& layer) {
    auto& canvas = editor();
    // Switching off needs no chosen pose.
    if (on && canvas.GetPoseAnimeBase(true).empty()) return NobodyJoins(Localize::FindMessage("Choose a pose first."));
    // Switching off reaches everybody in the ball, also those who have since got farther from the
    // player than the distance allows.
    forFriends({centre, radius, layer, !on}, [&](CharacterStatus& who) {
        who.MovedFlag = true;
        if (!on) {
            letGo(who);
            return true;
        }
        // Stopped before the pose is set, so that the AI does not walk them off in it.
        KeepHere(who);
        EditPoses::AnimalHumanoid(who.object());
        canvas.PoseAnimeSet(true, who.object(), false);
        auto model = canvas.EditChara ? canvas.EditChara->get<Animator>() : Ref<Animator>();
        // The same speed as the model's keeps a moving pose from drifting apart.
        if (who.m_Animator && model) who.m_Animator->Speed = model->Speed;
        who.PoseMode = true;
        if (IgnoreON) passThrough(who, true);
        return true;
    });
}

// The whole layer ignores itself, and melee weapons lose their colliders while this is on. The
// layer and the setting change even when there is no player in the town.
void EditFriends::IgnoreCollision(bool on) {
    int people = layerNamed("Player");
    Physics::ignoreLayers(people, people, on);
    IgnoreON = on;
    if (auto settings = SettingManager::Instance) settings->IgnoreCollision = on;
    auto hands = [&](CharacterStatus& who) {
        if (auto edge = who.m_MeleeWeapon ? who.m_MeleeWeapon->object()->get<Collider>() : Ref<Collider>()) edge->setEnabled(!on);
        return true;
    };
    if (!TownPlayer::here() || !TownPlayer::now().m_CharacterStatus) return;
    // The player is handled directly, because friendsIn keeps only those whom joinsIn accepts.
    // Should the round find the player too, the second pass changes nothing.
    hands(*TownPlayer::now().m_CharacterStatus);
    auto round = roundPlayer();
    // Keeps the message away when no friend is near, as the switch works for the player alone.
    round.withPlayer = true;
    forFriends(round, hands);
}

// ---- The same face ----

void EditFriends::SameFaceFriends(bool on) { SameFaceFriends(editor().EditChara, on, static_cast<float>(SamePoseFriendDistance), "Player"); }

// Pairs a flag of the face with the call that shows it.
struct HeldShape {
    bool PersonFace::*held;
    void (*show)(PersonFace& face);
};
// SameFaceFriends copies just the shapes listed here, so a new held shape needs a row to reach the
// friends.
static const HeldShape heldShapes[] = {
    {&PersonFace::PoseMouthOpen50, [](PersonFace& face) { face.SetShapeMouthOpen(); }},
    {&PersonFace::PoseMouthOpen100, [](PersonFace& face) { face.SetShapeMouthOpen100(); }},
    {&PersonFace::PoseMouthSmile, [](PersonFace& face) { face.SetShapeMouthSmilePose(); }},
    {&PersonFace::PoseMouthSad, [](PersonFace& face) { face.SetShapeSadMouth(); }},
    {&PersonFace::PoseMouthSad50, [](PersonFace& face) { face.SetShapeSadMouth50(); }},
    {&PersonFace::PoseEyeSmile, [](PersonFace& face) { face.SetShapeSmilePose(); }},
    {&PersonFace::PoseEyeSmile50, [](PersonFace& face) { face.SetShapeSmilePose50(); }},
    {&PersonFace::PoseEyeSmall, [](PersonFace& face) { face.SetShapeEyeSmall(); }},
    {&PersonFace::PoseEyeClose50, [](PersonFace& face) { face.SetShapeEyeClose50(); }},
    {&PersonFace::PoseEyeClose100, [](PersonFace& face) { face.SetShapeEyeClose100(); }},
    {&PersonFace::PoseEyeBrowsAngry, [](PersonFace& face) { face.SetShapeAnger(); }},
    {&PersonFace::PoseEyeBrowsSad, [](PersonFace& face) { face.SetShapeSadEyeBrows(); }},
    {&PersonFace::PoseEyeBrowsAfraid, [](PersonFace& face) { face.SetShapeAfraidEyeBrows(); }},
};

template<class Marker> static bool shows(const Ref<Object>& head) { return head && head->inChildren<Marker>(true); }

/// Blushing, tears and the like, made or taken off as on the model's face.
static void copyEffects(CharacterAI& ai, CharacterStatus& who, const Ref<Object>& model) {
    // Each effect has both directions, so friends also lose what the model does not show.
    struct { bool shown; void (*make)(CharacterAI&); void (*remove)(CharacterAI&); } const effects[] = {
        {shows<BlushFace>(model), [](CharacterAI& one) { one.MakeBlush(false); }, [](CharacterAI& one) { one.RemoveBlushFace(); }},
        {shows<ShadowFaceScript>(model), [](CharacterAI& one) { one.MakeShadowFace(); }, [](CharacterAI& one) { one.RemoveShadowFace(); }},
        {shows<SweatScript>(model), [](CharacterAI& one) { one.MakeSweat(); }, [](CharacterAI& one) { one.RemoveSweat(); }},
        {shows<TearsScript>(model), [](CharacterAI& one) { one.MakeTears(); }, [](CharacterAI& one) { one.RemoveTears(); }},
        {shows<TongueScript>(model), [](CharacterAI& one) { one.MakeTongue(); }, [](CharacterAI& one) { one.RemoveTongue(); }},
    };
    for (auto& effect : effects) {
        (effect.shown ? effect.make : effect.remove)(ai);
        // This only ever sets the flag; neutral has cleared it beforehand, so in the end it tells
        // whether at least one effect is shown.
        who.PoseModeFaceEffect |= effect.shown;
    }
    // Looked up after the loop, because the tongue may have been made only there. Its pose is then
    // taken from the model's.
    auto theirs = who.Headtrm ? who.Headtrm->inChildren<TongueScript>(true) : Ref<TongueScript>();
    auto shownOne = model ? model->inChildren<TongueScript>(true) : Ref<TongueScript>();
    if (!theirs || !shownOne) return;
    theirs->typenum = shownOne->typenum;
    theirs->ChangePose(theirs->typenum);
}

static void neutral(CharacterStatus& who) {
    who.SetShapeReset(false);
    who.ResetFaceEffect();
    who.PoseModeFace = who.PoseModeFaceEffect = false;
    // The status component itself is switched off; SameFaceFriends switches it on again if a face
    // is to be held.
    who.setEnabled(false);
}

void EditFriends::SameFaceFriends(Ref<Object> centre, bool on, float radius, const std::string& layer) {
    auto model = editor().EditCharaStatus;
    if (!model) return;
    forFriends({centre, radius, layer}, [&](CharacterStatus& who) {
        AddActor(who);
        who.MovedFlag = true;
        // Cleared first in both directions, so nothing of an earlier face mixes with the new one.
        // When switching off, this is all there is to do.
        neutral(who);
        if (!on) return true;
        who.setEnabled(true);
        who.PoseModeFace = true;
        // The single = is meant: it copies the model's flag, whether true or false, and shows the
        // shape only if it is true.
        for (auto& [held, show] : heldShapes)
            if ((who.*held = model.get()->*held)) show(who);
        // Effects are made through the AI, so somebody without one gets the shapes alone.
        if (who.m_CharacterAI) copyEffects(*who.m_CharacterAI, who, model->Headtrm);
        return true;
    });
}

// ---- Where they look and go ----

static Ref<Object> headOf(const Ref<Object>& who) {
    // Falls back to the body itself if there is no ragdoll or it has no head, and stays null for
    // nobody.
    auto limp = who ? who->get<RagdollGenerater>() : Ref<RagdollGenerater>();
    return limp && limp->Head_T ? limp->Head_T : who;
}

void EditFriends::look(bool on, Ref<Object> at) {
    forFriends(roundEdited(), [&](CharacterStatus& who) {
        // Somebody without a solver is passed over and does not become an actor through this.
        if (!who.m_LookAtSolver) return true;
        AddActor(who);
        who.m_LookAtSolver->setEnabled(on);
        // When switching off, the old target stays, as the solver is disabled anyway.
        if (on) who.m_LookAtSolver->target = at;
        return true;
    });
}

void EditFriends::SetLookAt(bool on) { look(on, headOf(TownPlayer::now().m_Character)); }
void EditFriends::SetLookAtCamera(bool on) {
    auto camera = TownCamera::now().m_Camera;
    look(on, camera ? camera->object() : Ref<Object>());
}

void EditFriends::SetAI_ONOFF(bool on) {
    forFriends(roundEdited(), [&](CharacterStatus& who) {
        if (!who.m_CharacterAI) return true;
        // Noted before the switch, so that SendHome can tell who was thinking before.
        AddActor(who);
        // Walking is stopped in both directions, so an AI that is switched on starts from a
        // standstill.
        who.m_CharacterAI->StopMove(true);
        who.m_CharacterAI->NavMeshOFF();
        who.m_CharacterAI->setEnabled(on);
        return true;
    });
}

void EditFriends::PosemodeFollowMe(bool on) {
    auto player = TownPlayer::now().m_Character;
    forFriends(roundPlayer(), [&](CharacterStatus& who) {
        if (!who.m_CharacterAI) return true;
        // True for somebody who follows the player but was not set following here; followers_
        // tells the two apart.
        bool own = who.m_CharacterAI->DefendHuman && std::ranges::find(followers_, Ref<CharacterStatus>(&who)) == followers_.end();
        if (own && !on) return true;                   // it came along before, and goes on
        AddActor(who);
        who.m_CharacterAI->setEnabled(true);
        // Asked before DefendStart, so that it tells whether they were following before this call.
        // SendHome says goodbye to those listed here.
        if (!who.m_CharacterAI->DefendHuman) followers_.push_back(&who);
        who.m_CharacterAI->DefendStart(player, on, true);
        if (!on) who.m_CharacterAI->Wait();
        auto& motor = who.m_Controller;
        if (!motor) return true;
        // Root motion was taken away below for following in a pose; those driven by motion get it
        // back.
        if (!on && who.isMotionDrivenChara) motor->m_UseRootMotion = true;
        // Somebody who follows while holding a pose is moved by the controller instead of the
        // animation, so those driven by motion need a ground speed.
        if (on && who.PoseMode) {
            motor->m_UseRootMotion = false;
            if (who.isMotionDrivenChara) motor->SetGroundSpeed(0.7f);
        }
        return true;
    });
}

void EditFriends::SameDirectionFriends(int mode) { SameDirectionFriends(TownPlayer::now().m_Character, mode, static_cast<float>(SamePoseFriendDistance), "Player"); }

void EditFriends::SameDirectionFriends(Ref<Object> centre, int mode, float radius, const std::string& layer) {
    // The buttons pass these as 0, 1 and 2.
    enum { ToPlayer, AsPlayer, ToCamera };
    auto player = TownPlayer::now().m_Character;
    auto camera = TownCamera::now().m_Camera;
    // The camera is needed for the last mode only, so the other two work without one.
    if (mode < ToPlayer || mode > ToCamera || !player || (mode == ToCamera && !camera)) return;
    // Looking the same way as the player reaches everybody in the ball, regardless of their
    // distance from the player.
    forFriends({centre, radius, layer, mode == AsPlayer}, [&](CharacterStatus& who) {
        auto& body = *who.object();
        // Without the height difference people turn on the spot and do not tilt towards a higher
        // camera.
        Vec3  way = flat((mode == ToCamera ? camera->object()->position() : player->position()) - body.position());
        // Directly above or below the target there is no direction to look in, so the person keeps
        // the present one.
        Quat  turn = mode == AsPlayer ? player->rotation() : way == Vec3{} ? body.rotation() : Quat::looking(way);
        // The controller has a rotation of its own and is given the same one, but only when
        // keepApart returns true.
        if (keepApart(body, [&] { body.setRotation(turn); }) && who.m_Controller) who.m_Controller->SetRotation(turn);
        return true;
    });
}

// ---- The end of the picture ----

void EditFriends::SendHome() {
    for (auto& [who, thought] : actors_) {
        if (!who) continue;
        // Needs actors_ and IgnoreON as they are, so the list is cleared and the collisions are
        // restored only after this loop.
        if (who->PoseMode) letGo(*who);
        if (who->PoseModeFace || who->PoseModeFaceEffect) neutral(*who);
        if (who->m_LookAtSolver) who->m_LookAtSolver->setEnabled(false);
        // Also for those without a pose, whose AI may have been switched off by SetAI_ONOFF.
        letThink(*who);
        // A blank line shown for a hundredth of a second replaces what they were still saying.
        if (auto speech = who->object()->get<ChatEvent>()) speech->Chat(" ", -1, 0.01f, 0, false);
    }
    actors_.clear();
    for (auto& who : followers_) {
        if (!who) continue;
        who->ByebyeEndON = true;
        who->ByebyeEnd();
    }
    followers_.clear();
    // IgnoreCollision clears IgnoreON, which letGo reads, hence its place after the actors.
    if (IgnoreON) IgnoreCollision(false);
    if (Together)
        for (auto& choice : Together->allInChildren<Toggle>(true)) choice->setSilently(false);
}

// ---- Words ----

void EditFriends::VisibleSpeechBubble(bool on) {
    if (editor().EditCharaStatus) editor().EditCharaStatus->FukidashiON = on;
}

// Only the edited person speaks. An empty line ends the present one by way of a blank that is gone
// almost at once.
void EditFriends::Say(const std::string& line) {
    constexpr float long_ = 1000, gone = 0.01f;
    auto speech = editor().EditChara ? editor().EditChara->get<ChatEvent>() : Ref<ChatEvent>();
    if (!speech) return;
    if (line.empty()) speech->Chat(" ", -1, gone, 0, false);
    else speech->Chat(line, -1, long_, 0, editor().LipSync);
}

void EditFriends::SetSameWords(bool on) { editor().start(sameWords(on)); }

/// One speaks a frame, so that a whole class does not stop the picture.
Routine EditFriends::sameWords(bool on) {
    constexpr float heard = 30, long_ = 1000, gone = 0.01f;
    // Copied at the start, so that everybody says the same even if the text is edited while the
    // frames pass.
    std::string line = on ? SystemSettingManager::CharaEditChatStr : "";
    // The speakers are gathered within one frame and speak afterwards, because forFriends cannot
    // wait between two people.
    std::vector<Ref<ChatEvent>> speakers;
    forFriends(roundEdited(), [&](CharacterStatus& who) {
        AddActor(who);
        if (auto speech = who.object()->get<ChatEvent>()) speakers.push_back(speech);
        return true;
    });
    for (auto& speech : speakers) {
        // Somebody may have vanished during the frames since the list was made.
        if (!speech) continue;
        if (line.empty()) speech->Chat(" ", -1, gone, 0, false);
        else speech->Chat(line, heard, long_, 0, false);
        // With ten speakers, the last begins nine frames after the first.
        co_await nextFrame();
    }
}
