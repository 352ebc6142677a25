/*
 * Gives a character its voice: it greets who comes near, serves guests, cries out when hurt and
 * has a last word. Contacts lead through Aisatu to a line from ChatChange or to Greet, and what is
 * said ends in Chat, which hands the bubble to TownTalk. The flags isSaw, isCharacterSitSaw,
 * isOrdered and isWaitSentaku carry a visit from the greeting to the order; onStep moves them on
 * and clears them when the guest leaves. str_Aisatu is the greeting of the moment, DefaultAisatu
 * the one ResetAisatu returns to.
 */
#include "talk/chat_event.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "events/missions.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_sub_trigger.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/die.hpp"
#include "people/character_status.hpp"
#include "platform/events.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/letters.hpp"
#include "platform/ui/named_call.hpp"
#include "platform/world.hpp"
#include "player/controller_handler.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_change.hpp"
#include "talk/chat_manager.hpp"
#include "talk/sayings.hpp"
#include "talk/shopping_trigger.hpp"
#include "town/body_kinds.hpp"
#include "town/frame_slots.hpp"
#include "town/town_hours.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "traffic/police_manager.hpp"

#include <utility>

static const Register<ChatEvent> chatEventType("ChatEvent", [](Fields<ChatEvent>& it) {
    it.field("str_Aisatu", &ChatEvent::str_Aisatu); it.field("DefaultAisatu", &ChatEvent::DefaultAisatu);
    it.field("str_Thankyou", &ChatEvent::str_Thankyou); it.field("str_SitNearTalk", &ChatEvent::str_SitNearTalk);
    it.field("str_NGPlaceNear", &ChatEvent::str_NGPlaceNear); it.field("str_HatePlayer", &ChatEvent::str_HatePlayer);
    it.field("str_SentakuTitie", &ChatEvent::str_SentakuTitie); it.field("TalkOther", &ChatEvent::TalkOther);
    it.field("str_Damage", &ChatEvent::str_Damage); it.field("str_DamageHot", &ChatEvent::str_DamageHot);
    it.field("str_Attack", &ChatEvent::str_Attack); it.field("str_Die", &ChatEvent::str_Die);
    it.field("str_Info", &ChatEvent::str_Info);
    it.field("Like1OverAisatu", &ChatEvent::Like1OverAisatu); it.field("ForCatAtSchool", &ChatEvent::ForCatAtSchool);
    it.field("ForChildAtSchool", &ChatEvent::ForChildAtSchool); it.field("ForCat", &ChatEvent::ForCat);
    it.field("ForChild", &ChatEvent::ForChild); it.field("ForTime", &ChatEvent::ForTime);
    it.field("ShopMember", &ChatEvent::ShopMember); it.field("isIsya", &ChatEvent::isIsya); it.field("Gruff", &ChatEvent::Gruff);
    it.field("ComeNearTalk", &ChatEvent::ComeNearTalk); it.field("SitNearTalk", &ChatEvent::SitNearTalk);
    it.field("SitNearOrder", &ChatEvent::SitNearOrder); it.field("AllowAddOrder", &ChatEvent::AllowAddOrder);
    it.field("isCharacterSitSaw", &ChatEvent::isCharacterSitSaw); it.field("isWaitSentaku", &ChatEvent::isWaitSentaku);
    it.field("isDamaged", &ChatEvent::isDamaged); it.field("isDied", &ChatEvent::isDied); it.field("isSaw", &ChatEvent::isSaw);
    it.field("isOrdered", &ChatEvent::isOrdered); it.field("ChatOffsetY", &ChatEvent::ChatOffsetY);
    it.field("distance", &ChatEvent::distance); it.field("Where", &ChatEvent::Where);
    it.field("ShopEnterINPoint", &ChatEvent::ShopEnterINPoint);
    it.field("ChatTrm", &ChatEvent::ChatTrm); it.field("m_LookAtIK", &ChatEvent::m_LookAtIK);
    it.field("m_EventSentaku", &ChatEvent::m_EventSentaku); it.field("m_EventExitShop", &ChatEvent::m_EventExitShop);
    it.field("m_CharacterAI", &ChatEvent::m_CharacterAI); it.field("m_ChatChange", &ChatEvent::m_ChatChange);
    // These names are the ones given to later() and listen() below, so both places must change
    // together.
    it.handler("LookAtFadeOutInvoke", &ChatEvent::LookAtFadeOutInvoke); it.handler("Reset", &ChatEvent::Reset);
    it.handler("OnDie", &ChatEvent::OnDie);
    it.handler("ResetAisatu", &ChatEvent::ResetAisatu); it.handler("MouthTalkPlay", &ChatEvent::MouthTalkPlay);
});

namespace {
constexpr float NearBubble = 4, LongBubble = 15, ShortBubble = 5;
constexpr float GreetsAgainAfter = 14;                 // seconds
// Compared with a squared distance, so the gaze reaches 6 metres.
constexpr float LooksAsFarAs = 36;                     // squared metres
constexpr float AlarmOfTheFallen = 15;

// The list must not be empty; both callers check that first.
const std::string& oneOf(const List<std::string>& lines) { return lines[Chance::range(0, lines.size())]; }
}

void ChatEvent::onWake() {
    m_CharacterStatus = object()->get<CharacterStatus>();
    m_LookAtIK = object()->get<LookAtIK>();
    m_CharacterAI = object()->get<CharacterAI>();
    m_ChatChange = object()->get<ChatChange>();
    // Kept before anything can replace str_Aisatu, as a cry of pain does.
    DefaultAisatu = str_Aisatu;
    object()->events().listen("OnDeathDetails", this, "OnDie");
    if (!ChatTrm && m_CharacterStatus) ChatTrm = m_CharacterStatus->Headtrm;
}

// ---- Speaking ----

/// In the language that is spoken now.
static float secondsToSay(const std::string& text) {
    // Twenty letters take 4 in Japanese and 2 in another language. The divisor is shared by all
    // characters and set anew at each call, so a change of language holds from the next line on.
    ChatEvent::CharsPerMouthUnit = Localize::CurrentLanguageKey == LanguageKey::Japanese ? 5 : 10;
    return letters::count(text) / ChatEvent::CharsPerMouthUnit;
}

void ChatEvent::Chat(const std::string& text, float far, float seconds, float offsetY, bool moveMouth) {
    auto town = TownTalk::here();
    if (!town) return;
    // An empty text takes the character's bubble away instead of showing a blank one.
    if (text.empty()) return town->HideChatFromCharacter(object());
    // Negative values stand for the defaults, the character's own distance and five seconds; a 0
    // is passed on as it is.
    town->ChatNewText(object(), text, ChatOffsetY + offsetY, far < 0 ? distance : far, seconds < 0 ? ShortBubble : seconds, ChatTrm);
    if (moveMouth) MouthTalkPlay(secondsToSay(text));
}

// The mouth stays still here, so whoever wants it to move calls MouthTalkPlay as well, as Greet
// does.
void ChatEvent::Say(const std::string& line, float seconds) { Chat(line, NearBubble, seconds, 0, false); }

void ChatEvent::MouthTalkPlay(float seconds) {
    if (m_CharacterStatus) m_CharacterStatus->MouthTalk(seconds);
}

// ---- Greeting who comes near ----

/// The wider ranges are for noticing somebody, not for a greeting.
static bool isNear(const Contact& visitor) { return visitor.other && !(visitor.own && visitor.own->object()->get<CharacterAI_SubTrigger>()); }

void ChatEvent::onTriggerEnter(const Contact& visitor) {
    if (isNear(visitor)) Aisatu(visitor.other);
}

void ChatEvent::onTriggerLeave(const Contact& visitor) {
    // The player's own trigger zones leave at other moments than the body, so the solid collider
    // alone counts as going.
    if (!isNear(visitor) || visitor.other->isTrigger() || visitor.other->object()->tag() != "Player") return;
    // Clerks who know their guests keep both flags, or they would greet anew whenever a guest
    // stepped out of reach inside the shop; WatchShop clears them instead.
    if (!KnowsGuests()) isSaw = isCharacterSitSaw = false;
    LookAtPlayer(false);
}

void ChatEvent::Aisatu(Ref<Collider> who) {
    if (!who) return;
    auto settings = SettingManager::Instance;
    auto them = who->object()->get<CharacterStatus>();
    // Here this object is the player and the visitor a character: the player turns the head. It
    // comes before the checks below, which let nobody but a visiting player pass.
    if (settings && settings->LookAtNearCharacter && object()->tag() == "Player" && who->object()->tag() == "Character 1" && m_LookAtIK) {
        m_LookAtIK->target = them && them->Headtrm ? them->Headtrm : Ref<Object>(who->object());
        m_LookAtIK->setEnabled(true);
    }
    if (isDied || who->object()->tag() != "Player" || !them || !m_CharacterStatus) return;
    // Set before ComeNearTalk is asked, so a doctor who greets nobody still has the right offer:
    // reviving if the visitor carries somebody knocked out, healing otherwise.
    if (isIsya) {
        auto carry = who->object()->get<Carry>();
        TalkOther = carry && knockedOut(carry->m_CarryObject) ? "REVIVE ￥3000" : "HEAL ￥3000";
    }
    if (!ComeNearTalk) return;
    LookAtPlayer(true);
    if ((settings && !settings->ChatGreeting) || Time::now() < AisatuWait) return;
    // The wait starts even if nothing is said in the end. After a visit at second 100 the next
    // greeting can come at 114; until then the character just looks.
    AisatuWait = Time::now() + GreetsAgainAfter;

    int liking = m_CharacterStatus->Likes(them->ID);
    // isSaw is left alone, so a hated player hears this again once the wait is over.
    if (liking < 0) {
        Say(Localize::FindChat(str_HatePlayer));
        return m_CharacterStatus->SetShapeEyeSmall(0);
    }
    // Asked before isSaw, so a list of lines goes on at the next visit although the player was
    // already greeted.
    if (m_ChatChange) {
        if (m_ChatChange->ConvStart) return;
        auto line = m_ChatChange->CheckChange(who);
        if (!line.empty()) {
            // A talk that has just begun has shown its own bubble, and Say would put another over
            // it. An empty line falls through to the ordinary greeting.
            if (!m_ChatChange->ConvStart) Say(Localize::FindAisatu(line));
            isSaw = true;
            return;
        }
    }
    if ((liking <= 0 && Like1OverAisatu) || isSaw) return;
    Greet(*who->object(), liking);
}

static bool isAtSchool(Vec3 at) {
    // A range over the enumerators: whatever stands between SchoolOut and SchoolBaseBall in
    // CharaPlace counts as school, so their order matters.
    auto place = TownPlaces::here() ? TownPlaces::now().NowPlace(at, false, false) : CharaPlace::None;
    return place >= CharaPlace::SchoolOut && place <= CharaPlace::SchoolBaseBall;
}

void ChatEvent::Greet(Object& player, int liking) {
    // Without a greeting of its own, a character speaks just to a player it likes. The hello is
    // kept in str_Aisatu and so differs from an empty DefaultAisatu, which keeps the other Greet
    // from telling news.
    if (str_Aisatu.empty()) {
        if (liking <= 0) return;
        str_Aisatu = "おはよう。";
    }
    auto lines = ChatManager::Instance;
    int  sex = m_CharacterStatus->Sex;
    bool speaks = true;
    if (lines && ForCatAtSchool && BodyKinds::isCatButler(&player)) Say(Localize::FindAisatu(lines->GetAisatuCat(sex)));
    else if (lines && ForChildAtSchool && BodyKinds::isChild(&player) && isAtSchool(object()->position()))
        Say(Localize::FindAisatu(lines->GetAisatuChild(sex)));
    else speaks = Greet(Localize::FindChat(Sayings::byHour(str_Aisatu)));
    if (!m_CharacterStatus->PoseModeFace) m_CharacterStatus->SetShapeReset();
    isSaw = true;
    // Say has left the mouth still. If the hello was held back as a repetition, it stays so.
    if (speaks) MouthTalkPlay(secondsToSay(str_Aisatu));
}

bool ChatEvent::SaysHelloAgain() {
    auto clock = TownHours::here();
    auto hello = Sayings::byHour(str_Aisatu);
    if (!clock || !Sayings::isHello(hello)) return false;
    auto today = std::to_string(clock->day) + hello;
    // Asking counts as saying: exchange stores the new mark and gives back the old one. On day 3
    // the first hello stores "3" and the hello and returns false, the same hello again returns
    // true; another day or another hello makes a new mark.
    return std::exchange(saidHello_, today) == today;
}

/// Whoever has nothing to tell says hello, but not twice to whom it follows about. Passers-by tell it at once, others once they, or somebody beside them, have said hello.
bool ChatEvent::Greet(const std::string& own) {
    constexpr float news = 8;                          // seconds
    auto town = TownTalk::here();
    // After a cry of pain str_Aisatu is no longer the default, so no news is told until
    // ResetAisatu.
    bool ordinary = str_Aisatu == DefaultAisatu, passing = !Where.empty();
    bool tells = town && ordinary && (passing || town->WasSaid(own, object()->position()));
    auto line = tells ? Sayings::next(*this) : "";
    // The order matters: SaysHelloAgain marks the hello as said, so it must not be asked when
    // there is news to tell instead.
    if (line.empty() && SaysHelloAgain()) return false;
    // The plain greeting stays a second for each letter of str_Aisatu, news a fixed eight.
    if (line.empty()) Say(own, letters::count(str_Aisatu));
    else Say(line, news);
    return true;
}

// ---- Looking at each other ----

void ChatEvent::LookAtCharacter(bool on, Ref<CharacterStatus> who) {
    if (!m_LookAtIK) return;
    // Without a status the former target stays, and the gaze is still switched on or off.
    if (on && who) m_LookAtIK->target = who->Headtrm;
    m_LookAtIK->setEnabled(on);
}

void ChatEvent::LookAtPlayer(bool on) {
    auto town = TownPlayer::here();
    // During a talk the eyes belong to the partner, and the player's coming or going must not draw
    // them away.
    if (town && !(m_ChatChange && m_ChatChange->ConvStart)) LookAtCharacter(on, town->m_CharacterStatus);
}

void ChatEvent::LookAtFadeOutInvoke() {
    if (!m_LookAtIK) return;
    // Tightens the clamps step by step until the gaze lets go. From 0.5 the body needs about a
    // hundred steps of 0.005, at 0.01 seconds each roughly one second. Then both clamps go back to
    // their starting values, so that the next look isn't held fast, and the gaze is switched off.
    m_LookAtIK->clampBody += 0.005f;
    m_LookAtIK->clampHead += 0.01f;
    if (m_LookAtIK->clampBody < 1) return later("LookAtFadeOutInvoke", 0.01f);
    m_LookAtIK->clampBody = 0.5f;
    m_LookAtIK->clampHead = 0.166f;
    m_LookAtIK->setEnabled(false);
}

/// The player looks at who is near, and away again when they have gone.
void ChatEvent::LookAtOthers() {
    auto settings = SettingManager::Instance;
    bool looks = settings && settings->LookAtNearCharacter && object()->tag() == "Player" && m_LookAtIK && m_LookAtIK->enabled();
    // Looked at in one frame slot, not in each frame. A target that is gone ends the gaze just as
    // one beyond reach does.
    if (!looks || FrameSlots::FrameCnt != 1) return;
    auto& target = m_LookAtIK->target;
    Vec3  way = target ? target->position() - object()->position() : Vec3{};
    if (!target || dot(way, way) > LooksAsFarAs) m_LookAtIK->setEnabled(false);
}

// ---- Serving in a shop ----

void ChatEvent::onStep() {
    LookAtOthers();
    // Others have no visit to follow. Whoever waits for a choice is watched even without a shop.
    if (ShopMember || SitNearTalk || isWaitSentaku) WatchShop();
}

/// Houses know theirs until they have passed the door or gone far away, stalls until the next one comes.
bool ChatEvent::KnowsGuests() const { return ShopMember && (ShopEnterINPoint || SitNearTalk); }

void ChatEvent::WatchShop() {
    constexpr float house = 20;                        // metres
    auto town = TownTalk::here();
    if (!town) return;
    bool door = ShopMember && ShopEnterINPoint && ShopEnterINPoint->Enter;
    // A visit ends at the door or more than 20 metres away. The door's flag is taken back, so one
    // passage counts once, and the exit event runs after the flags are clear.
    if (door || (isSaw && KnowsGuests() && length(TownPlayer::now().cPos - object()->position()) > house)) {
        isSaw = isOrdered = isCharacterSitSaw = false;
        if (door) ShopEnterINPoint->Enter = false;
        if (!m_EventExitShop.empty()) callNamed(*this, m_EventExitShop);
    }
    // isCharacterSitSaw lets the offer come once for each time the guest sits down; standing up
    // clears it. isSaw must be set first, so a guest not yet greeted gets no offer.
    if (SitNearTalk && !TownPlayer::now().isCharacterSat) isCharacterSitSaw = false;
    if (SitNearTalk && TownPlayer::now().isCharacterSat && isSaw && !isCharacterSitSaw) {
        isCharacterSitSaw = true;
        OnSitNear();
    }
    // A negative choice means that none is made yet.
    if (!isWaitSentaku || town->ChoiceSentakusi < 0) return;
    // Cleared before the named handler runs, so that a handler which asks a further question can
    // set it again and keep it.
    isWaitSentaku = false;
    if (!m_EventSentaku.empty()) callNamed(*this, m_EventSentaku, town->ChoiceSentakusi);
    // Choice 0 reaches the handler too, but doesn't count as an order.
    if (town->ChoiceSentakusi > 0) isOrdered = true;
}

void ChatEvent::OnSitNear() {
    // Whoever has ordered isn't asked again at the next sitting, unless AllowAddOrder permits
    // more.
    if (!SitNearTalk || isDied || !ShopMember || (isOrdered && !AllowAddOrder)) return;
    LookAtPlayer(true);
    Say(Localize::FindChat(str_SitNearTalk));
}

// ---- Hurt ----

void ChatEvent::OnDamage(Ref<Object> attacker, float amount, int damageType) {
    if (object()->tag() == "Car" || !m_CharacterStatus) return;
    if (attacker) {
        auto town = TownPlayer::here();
        auto them = attacker->tag() == "Player" && town ? town->m_CharacterStatus : attacker->get<CharacterStatus>();
        // The fraction is cut off: a blow of 12.7 costs 12 points of liking, one of 0.8 none. The
        // mood falls by 5 either way, and the fallen hold a grudge too, since isDied is asked
        // later.
        if (them) m_CharacterStatus->AddLike(them->ID, -static_cast<int>(amount));
        m_CharacterStatus->isMood -= 5;
    }
    if (isDied) return;                                // its last word is said
    // Fire takes the last line of str_DamageHot each time, other blows a random one of str_Damage.
    // If the list chosen is empty, nothing is said and the greeting stays.
    bool  burns = damageType == static_cast<int>(DamageVisualization::DamageType::Fire);
    auto& cries = burns ? str_DamageHot : str_Damage;
    if (!cries.empty()) {
        str_Aisatu = Localize::FindDamage(burns ? cries[cries.size() - 1] : oneOf(cries));     // what it will greet with
        Say(str_Aisatu);
    }
    m_CharacterStatus->SetShapeEyeSmall(7);
}

void ChatEvent::OnDie(Ref<Object> attacker) {
    // Set first, so that a later blow draws no cry over the last word.
    isDied = true;
    auto settings = SettingManager::Instance;
    if (!str_Die.empty()) Say(settings && settings->FunnyMode ? Localize::FindAisatu("Good night!!") : Localize::FindDie(oneOf(str_Die)));
    if (m_CharacterStatus) m_CharacterStatus->LaughOutOfBreath();
    // The player says nothing on winning, nor does an attacker without a CharacterStatus.
    if (auto winner = attacker && attacker->tag() != "Player" && attacker->get<CharacterStatus>() ? attacker->get<ChatEvent>() : nullptr) winner->CallItADay();

    // Officers and robbers are dealt with before the return below, so they count even without a
    // CharacterAI.
    if (PoliceManager::Instance && PoliceManager::isOfficer(*object())) PoliceManager::Instance->PoliceDie(attacker);
    bool robber = GoutouManager::isRobber(*object());
    if (robber && TownMusic::here()) TownMusic::now().EnemyObjs.remove(object());
    if (robber) GoutouManager::Instance->AddKilled();

    if (!m_CharacterAI) return;
    // The player's own character is left out of the list of those to wake.
    if (!m_CharacterAI->isPlayerChara && m_CharacterAI->WakeupON && StudentManager::Instance) StudentManager::Instance->AddWakeUpObj(m_CharacterAI);
    m_CharacterAI->AttackerAdd(attacker);
    m_CharacterAI->AlertCol(AlarmOfTheFallen, "Player");
    m_CharacterAI->NavMeshOFF();
    m_CharacterAI->NavMeshOFFCheck();
}

/// Whoever wins stops at once, and is kind about it.
void ChatEvent::CallItADay() {
    constexpr std::array lines{"はい、そこまで！", "ふう、いい勝負だった！", "ひと休みしよう。"};
    // The range follows the array's size, so a line can be added without touching this one.
    Say(Localize::FindChat(lines[static_cast<size_t>(Chance::range(0, static_cast<int>(lines.size())))]));
}

// ---- Anew, and on another body ----

void ChatEvent::ResetAisatu() { str_Aisatu = DefaultAisatu; }
// Both are set, so the new greeting outlasts ResetAisatu and counts as the ordinary one in Greet.
void ChatEvent::SetAisatu(const std::string& greeting) { str_Aisatu = DefaultAisatu = greeting; }

void ChatEvent::Reset() {
    ResetAisatu();
    // AisatuWait and the mark of the last hello stay, so a character made anew doesn't greet at
    // once what it has just greeted.
    isSaw = isOrdered = isCharacterSitSaw = isWaitSentaku = isDamaged = isDied = false;
}

void ChatEvent::DeepCopy(Ref<ChatEvent> other) {
    if (!other) return;
    // Copies each field named, whatever its type. The parts found in onWake, such as the eyes and
    // the status, aren't named, because they belong to this body.
    auto take = [&](auto... fields) { ((this->*fields = other.get()->*fields), ...); };
    take(&ChatEvent::Like1OverAisatu, &ChatEvent::ForCatAtSchool, &ChatEvent::ForChildAtSchool, &ChatEvent::ForCat, &ChatEvent::ForChild,
         &ChatEvent::ForTime, &ChatEvent::ShopMember, &ChatEvent::Gruff, &ChatEvent::ComeNearTalk, &ChatEvent::SitNearTalk, &ChatEvent::SitNearOrder,
         &ChatEvent::isCharacterSitSaw, &ChatEvent::isWaitSentaku, &ChatEvent::isDamaged, &ChatEvent::isDied, &ChatEvent::isSaw,
         &ChatEvent::isOrdered, &ChatEvent::AllowAddOrder);
    take(&ChatEvent::str_Aisatu, &ChatEvent::str_Thankyou, &ChatEvent::str_SitNearTalk, &ChatEvent::str_NGPlaceNear,
         &ChatEvent::str_HatePlayer);
    take(&ChatEvent::str_Damage, &ChatEvent::str_DamageHot, &ChatEvent::str_Attack, &ChatEvent::str_Die);
    // The wait and the mark of the last hello come along, so a change of body brings no second
    // greeting.
    take(&ChatEvent::ChatOffsetY, &ChatEvent::distance, &ChatEvent::AisatuWait, &ChatEvent::saidHello_, &ChatEvent::Where, &ChatEvent::Roles,
         &ChatEvent::AtWork);
    if (DefaultAisatu.empty()) DefaultAisatu = other->DefaultAisatu;       // a body made for other clothes has none of its own
    // Done if both bodies have a ChatChange; it ends a running talk of this one first.
    if (m_ChatChange && other->m_ChatChange) m_ChatChange->DeepCopy(*other->m_ChatChange);
}
