#include "talk/talk_manager.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/item_list_manager.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/outfit_ability.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "online/adverts.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "people/status_manager.hpp"
#include "platform/contains.hpp"
#include "platform/events.hpp"
#include "platform/ik.hpp"
#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "player/controller_handler.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "talk/facing.hpp"
#include "talk/sayings.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/topics.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<TalkManager> type("TalkManager", [](Fields<TalkManager>& it) {
    it.field("OtherButton", &TalkManager::OtherButton);
    it.field("ByebyeButton", &TalkManager::ByebyeButton);
    it.field("ChangeClothButton", &TalkManager::ChangeClothButton);
    it.field("CharaEditButton", &TalkManager::CharaEditButton);
    it.field("GetoffButton", &TalkManager::GetoffButton);
    it.field("TitleTxt", &TalkManager::TitleTxt);
    it.field("OtherText", &TalkManager::OtherText);
    it.field("GetoffText", &TalkManager::GetoffText);
    it.handler("OnAllowGameplayInputTPC", &TalkManager::OnAllowGameplayInputTPC);
    it.handler("HoldHandsInvoke", &TalkManager::HoldHandsInvoke);
});

constexpr float Briefly = 1.2f;                        // seconds
constexpr float Walks = 0.5f, Runs = 1;                // as fast as who comes along may go
constexpr int   Treatment = 3000, Miracle = 5000;      // yen

// ---- What the menu offers ----

static void caption(const Ref<Text>& text, const Ref<Object>& button, const std::string& words) {
    if (text) text->text = words;
    show(button, !words.empty());
}

void TalkManager::SetTitle(Ref<Object> character) {
    auto status = character ? character->get<CharacterStatus>() : Ref<CharacterStatus>();
    if (TitleTxt && status) TitleTxt->text = StatusManager::GetName(status);
}
void TalkManager::SetByebye(bool on) { show(ByebyeButton, on); }
void TalkManager::SetChangeCloth(bool on) { show(ChangeClothButton, on); }
void TalkManager::SetCharaEdit(bool on) { show(CharaEditButton, on); }
static void showTile(const char* name, bool on) {
    if (auto page = TownTalk::now().m_CanvasTalk) show(page->findBelow(name), on);
}
void TalkManager::SetNear(bool on) {
    for (const char* tile : {"Hug", "Hold hands"}) showTile(tile, on);
}
void TalkManager::SetCarry(bool on) { showTile("Carry", on); }
void TalkManager::SetOther(const std::string& words) { caption(OtherText, OtherButton, words); }
void TalkManager::HideOther() { caption(OtherText, OtherButton, ""); }
void TalkManager::SetGetoff(const std::string& words) { caption(GetoffText, GetoffButton, words); }
void TalkManager::HideGetoff() { caption(GetoffText, GetoffButton, ""); }

// ---- The choice, once ----

void TalkManager::onStep() {
    auto town = TownTalk::here();
    if (!town || !town->m_CanvasTalk || !town->m_CanvasTalk->activeSelf() || town->ChoiceSentakusi < 0) return;
    int option = std::exchange(town->ChoiceSentakusi, -1);
    town->isWaitingSentaku = KeepControlsOff = false;
    town->m_CanvasTalk->setActive(false);

    m_CharacterStatus = TownPlayer::now().m_CharacterStatus;
    PartnerObj = m_CharacterStatus ? m_CharacterStatus->GiveChara : Ref<Object>();
    PartnerStatus = PartnerObj ? PartnerObj->get<CharacterStatus>() : Ref<CharacterStatus>();
    if (option > 0 && PartnerStatus && PartnerObj->get<CharacterAI>()) {
        PartnerStatus->MovedFlag = true;
        Act(option);
        ClothReset(m_CharacterStatus->object());
        ClothReset(PartnerObj);
    }
    if (KeepControlsOff) return;
    TownMenus::now().SousaCanvasActive(true);
}

void TalkManager::Act(int option) {
    constexpr int pose = 16;
    auto editor = CanvasCharaEditManager::Instance;
    if (editor && option != pose) editor->Leave();     // whoever holds a pose is asked for something else
    switch (option) {
    case 1: return Hello();
    case 2: return Comeon();
    case 3: return Give();
    case 4: return Apologize();
    case 5: return Wait();
    case 6: return Talk();
    case 8: return Status();
    case 9: return Other();
    case 10: return Carry();
    case 11: return Hug();
    case 12: return Byebye();
    case 14:
        GetoffPartner();
        return HoldHands();
    case 15:
        if (auto wardrobe = ChangeClothCanvasManager::Instance) {
            wardrobe->Show(false);
            KeepControlsOff = wardrobe->object()->active();
            if (KeepControlsOff) Time::setScale(0);
        }
        return;
    case pose:
        if (editor) editor->Show(false);
        return;
    case 17: return GetoffPartner();
    default: return;
    }
}

// ---- What both do in many of them ----

static bool isPlainAnimal(const CharacterStatus& who) {
    auto dance = who.object()->get<DanceGeneric>();
    return who.isAnimal && !(dance && dance->CheckHumanoid());
}
static void cry(const CharacterStatus& who, DancePose pose) {
    if (auto voice = who.object()->get<DanceGeneric>()) voice->Naku(pose);
}

/// Animals have a voice for all they could say.
static void say(Object& who, const std::string& line, float seconds = -1) {
    if (auto status = who.get<CharacterStatus>(); status && isPlainAnimal(*status)) return cry(*status, DancePose::Stand1);
    if (auto speech = who.get<ChatEvent>()) speech->Chat(Localize::FindChat(line), 4, seconds);
}

static void wave(Object& who, const std::string& motion, bool wholeBody) {
    if (auto motor = who.get<RigidbodyCharacterController>()) motor->play({.base = wholeBody ? motion : "", .upper = motion, .keepsItem = true, .once = true});
}

int TalkManager::Liking() const { return PartnerStatus->Likes(m_CharacterStatus->ID); }

static void lookAt(const CharacterStatus& who, const CharacterStatus& other) {
    auto eyes = who.object()->get<LookAtIK>();
    if (!eyes) return;
    eyes->setEnabled(true);
    eyes->target = other.Headtrm;
}

void TalkManager::LookAtEachOther() {
    lookAt(*PartnerStatus, *m_CharacterStatus);
    lookAt(*m_CharacterStatus, *PartnerStatus);
}

/// The player stands still for the time of the gesture.
void TalkManager::PauseInput(float seconds) {
    auto& player = *m_CharacterStatus->object();
    player.events().raise("OnAllowGameplayInput", {false});
    if (auto handler = player.get<ControllerHandler>()) handler->setEnabled(false);
    later("OnAllowGameplayInputTPC", seconds);
}

void TalkManager::OnAllowGameplayInputTPC() {
    auto town = TownPlayer::here();
    if (!town || !town->m_Character) return;
    auto& player = *town->m_Character;
    auto  settings = SettingManager::Instance;
    if (auto look = player.get<LookAtIK>(); look && !(settings && settings->LookAtNearCharacter)) look->setEnabled(false);
    if (town->m_CharacterAI) town->m_CharacterAI->StopMove(true);
    player.events().raise("OnAllowGameplayInput", {true});
    if (auto handler = player.get<ControllerHandler>()) handler->setEnabled(true);
}

bool TalkManager::IsSittingChara(Ref<CharacterStatus> who) const {
    return who && (does<Sit>(*who->object()) || does<Ride>(*who->object()) || does<SegwayRide>(*who->object()));
}

void TalkManager::StandUp(Ref<CharacterStatus> who) {
    auto& body = *who->object();
    if (does<Sit>(body)) body.get<Sit>()->StopAbility();
    if (does<Ride>(body)) body.get<Ride>()->StopAbility();
    if (does<SegwayRide>(body)) body.get<SegwayRide>()->StopAbility();
}

void TalkManager::GetoffPartner() {
    if (!PartnerObj) return;
    if (does<Ride>(*PartnerObj)) {
        PartnerObj->get<Ride>()->ResetRideID();
        PartnerObj->get<Ride>()->StopAbility();
    }
    if (auto ride = PartnerObj->get<SegwayRide>()) ride->StopAbility();
}

void TalkManager::ClothReset(Ref<Object> body) {
    if (!body) return;
    for (auto& cloth : body->allInChildren<YureManager>(true)) cloth->StopYure(false);
}

std::string TalkManager::ChatRandomKidding() const {
    static const char* const refusals[] = {"Are you kidding?", "Stop joking!", "Hey! Stop messing around."};
    return refusals[Chance::range(0, 3)];
}

// ---- The options ----

void TalkManager::Hello() {
    auto& partner = *PartnerObj;
    auto& player = *m_CharacterStatus->object();
    auto  speech = partner.get<ChatEvent>();
    int   liking = Liking();
    if (liking < 0) return say(partner, "Huh? Who?");
    if (liking == 0) {
        bool serves = speech && speech->ShopMember && !speech->Gruff;
        static const char* const plain[] = {"Hi.", "何か用？", "･･･？何？"};
        static const char* const polite[] = {"Hi.", "何かご用ですか？", "何かお困りですか？"};
        return say(partner, (serves ? polite : plain)[Chance::range(0, 3)]);
    }
    auto ai = partner.get<CharacterAI>();
    ai->ResetAim();
    bool playerSits = IsSittingChara(m_CharacterStatus);
    wave(player, "greet_02", !playerSits);
    say(player, Sayings::byHour("Hello!"));
    say(partner, Sayings::byHour("Hello!"));
    if (!isPlainAnimal(*PartnerStatus)) wave(partner, "greet_02", !IsSittingChara(PartnerStatus));
    ai->NavMeshOFF();
    ai->StopMove(true);
    if (!playerSits) face(partner, player);
    face(player, partner);
    LookAtEachOther();
    ai->StopTalkWait = 3;
    PartnerStatus->AddLike(m_CharacterStatus->ID, 1);
    m_CharacterStatus->AddLike(PartnerStatus->ID, 1);
    PauseInput(3);
}

void TalkManager::Comeon() {
    int liking = Liking();
    lookAt(*PartnerStatus, *m_CharacterStatus);
    if (liking <= 0) return say(*PartnerObj, "Huh? Why?");
    say(*PartnerObj, "I’m coming!");
    if (does<Sit>(*PartnerObj)) PartnerObj->get<Sit>()->StopAbility();
    auto ai = PartnerObj->get<CharacterAI>();
    ai->DefendStart(m_CharacterStatus->object(), true, true);
    float speed = ai->Speed + static_cast<float>((liking - 10) / 15);
    bool  runs = OutfitAbility::worn(*PartnerObj, OutfitAbility::IsNinja);
    ai->SetSpeed(std::min(speed, runs ? Runs : Walks));
}

void TalkManager::Wait() {
    int liking = Liking();
    lookAt(*PartnerStatus, *m_CharacterStatus);
    if (liking <= 0) return say(*PartnerObj, liking < 0 ? ChatRandomKidding() : "Huh? Why?");
    bool animal = isPlainAnimal(*PartnerStatus);
    if (!animal) say(*PartnerObj, "I’ll wait here.");
    auto ai = PartnerObj->get<CharacterAI>();
    ai->ChangeMoveMode(MoveMode::Idle, false, true);
    ai->DefendStart(m_CharacterStatus->object(), false, false);
    ai->Wait();
    if (animal) cry(*PartnerStatus, DancePose::Sit1);
}

// The list pauses and waits for its own choice; with empty pockets there is none.
void TalkManager::Give() {
    auto list = ItemListManager::Instance;
    if (!list) return;
    list->ShowCharacterItem(ItemAction::Give, false);
    KeepControlsOff = TownTalk::now().isWaitingSentaku;
}

void TalkManager::Apologize() {
    int liking = Liking();
    lookAt(*PartnerStatus, *m_CharacterStatus);
    if (liking < 0) {
        PartnerStatus->AddLike(m_CharacterStatus->ID, liking == -1 ? 1 : 2);
        if (liking < -2) return say(*PartnerObj, "I will never forgive you!");
    }
    auto ai = PartnerObj->get<CharacterAI>();
    if (liking > 0) say(*PartnerObj, "...?");
    else {
        say(*PartnerObj, PartnerStatus->Sex == 0 ? "二度とするなよ！" : "二度としないで！");
        if (auto speech = PartnerObj->get<ChatEvent>()) speech->ResetAisatu();
    }
    if (ai->isAttacker()) {
        ai->ResetAim();
        ai->NavMeshOFF();
    }
}

void TalkManager::Status() {
    auto panel = StatusManager::Instance;
    if (!panel) return;
    panel->ShowStatus(PartnerObj);
    panel->BackToTalk = true;
    KeepControlsOff = TownTalk::now().isWaitingSentaku;
}

void TalkManager::Carry() {
    if (Liking() <= 0) return say(*PartnerObj, ChatRandomKidding());
    GetoffPartner();
    auto& player = *m_CharacterStatus->object();
    auto  arms = player.get<::Carry>();
    if (!arms || arms->IsActive()) return say(player, "重くて持てない！");
    arms->m_CarryObject = PartnerObj;
    arms->AnimeNum = 1;
    arms->StartAbility();
}

void TalkManager::Byebye() {
    auto& player = *m_CharacterStatus->object();
    if (Liking() <= 0) return say(*PartnerObj, ChatRandomKidding());
    if (auto settings = SettingManager::Instance; !settings || settings->ChatGreeting) say(*PartnerObj, "Bye!", Briefly);
    wave(player, "byebye", false);
    PauseInput(3);
    PartnerStatus->ByebyeEndON = m_CharacterStatus->ByebyeEndON = true;
    auto ai = PartnerObj->get<CharacterAI>();
    if (isPlainAnimal(*PartnerStatus)) {
        PartnerStatus->ByebyeEndInvokeStart(2);
    } else {
        wave(*PartnerObj, "byebye", false);
        ai->NavMeshOFF();
        ai->StopMove(true);
    }
    if (!IsSittingChara(PartnerStatus)) face(*PartnerObj, player);
    if (!IsSittingChara(m_CharacterStatus)) face(player, *PartnerObj);
    ai->StopTalkWait = 10;
}

// ---- What only some of them do for one ----

void TalkManager::Other() {
    auto offers = [this](const char* service) { return contains(OtherKey, service); };
    if (offers("HEAL")) Heal(offers("3000") ? Treatment : 0);
    if (offers("REVIVE")) AskToRevive(SentakuKind::IsyaFukkatu, 10);
    if (offers("Revival") || offers("復活")) AskToRevive(SentakuKind::NekogamiFukkatu, 40);
    if (offers("Information"))
        if (auto speech = PartnerObj->get<ChatEvent>(); speech && !speech->str_Info.empty()) say(*PartnerObj, speech->str_Info[0]);
    auto adverts = AdsManager::Instance;
    bool plays = adverts && adverts->isPreparedMovieReward();
    if (offers("Part time job")) Ask(SentakuKind::CarPartTimeJob, Localize::FindChat(plays ? "店番頼んでいい？テレビ見てていいから。（広告表示）" : "店番、たのんでいい？"));
}

void TalkManager::Heal(int price) {
    auto town = TownMessages::here();
    auto health = m_CharacterStatus->object()->get<CharacterHealth>();
    if (health && health->m_CurrentHealth >= health->m_MaxHealth) return say(*PartnerObj, "Nothing is wrong with you");
    if (m_CharacterStatus->Money < price) {
        town->MessageAdd(Localize::FindKey("You dont have enough money"), 3);
        if (auto sounds = SoundManager::Instance()) sounds->PlaySe("buis");
        return;
    }
    town->MoneyAddPay(-price, true);
    if (health) health->HealWithSound(health->m_MaxHealth);
    say(*PartnerObj, "As good as new");
}

void TalkManager::AskToRevive(SentakuKind kind, float radius) {
    auto town = TownTalk::here();
    int  lying = town->SearchRagdoll(PartnerObj, false, true, radius);
    if (kind == SentakuKind::IsyaFukkatu) {
        if (!lying) return say(*PartnerObj, "治療が必要な人がいません。");
        int price = lying * Treatment;
        if (auto asker = SentakuManager::Instance) asker->SentakuKingaku = price;
        return Ask(kind, Localize::FindChat("倒れた人を") + std::to_string(price) + Localize::FindChat("円で治療しましょう！"));
    }
    for (auto& body : TownPlayer::now().ChangeCharacter)
        if (knockedOut(body)) lying++;
    if (!lying) return say(*PartnerObj, "復活させるやつがいないぞ。");
    Ask(kind, Localize::FindChat("倒れたやつを5000円で復活させてやろう！"));
}

void TalkManager::Ask(SentakuKind kind, const std::string& title) {
    auto asker = SentakuManager::Instance;
    if (!asker) return;
    asker->ShowSentaku(kind, title, {Localize::FindButton("OK"), Localize::FindButton("Cancel")}, PartnerObj);
    KeepControlsOff = true;
}

// ---- What one says to somebody ----

void TalkManager::Talk() {
    auto asker = SentakuManager::Instance;
    if (!asker) return;
    lookAt(*PartnerStatus, *m_CharacterStatus);
    TalkList = topics::offered();
    std::vector<std::string> words;
    for (auto& topic : TalkList) words.push_back(Localize::FindChat(topic));
    asker->ShowSentaku(SentakuKind::Talk1, StatusManager::GetName(PartnerStatus), words, PartnerObj);
    KeepControlsOff = true;
}

// ---- For the long talks ----

void TalkManager::GiveAnime(Ref<CharacterStatus> giver, Ref<CharacterStatus> receiver) {
    wave(*receiver->object(), "Give01", false);
    receiver->GiveChara = TownPlayer::now().m_Character;
    face(*giver->object(), *receiver->object());
    if (!does<Sit>(*receiver->object()) && receiver->GiveChara) face(*receiver->object(), *receiver->GiveChara);
    auto ai = receiver->object()->get<CharacterAI>();
    if (!ai) return;
    ai->StopTalkWait = 3;
    if (ai->isMoveMode == MoveMode::Runaway) ai->ChangeMoveMode(MoveMode::Idle, true, true);
    ai->isDucking = false;
}
