/*
 * Lists the people the player can call, one button each, and shows a line of text that pops up and
 * shrinks back. Enabling the canvas rebuilds the list for the chosen tab and may move to the other
 * tab if this one has nobody; disabling clears it. Buttons are copies of CallButtonBase placed
 * beside it, and each carries in num the number that a click hands to StudentManager. The tabs
 * reach the canvas through Instance, which onWake sets before it hides the object.
 */
#include "ui/canvas_call_friend_manager.hpp"

#include "core/localize.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "people/status_manager.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/toggle_setting.hpp"

// From 1.1 down to 1 in steps of 0.005 takes about twenty calls of Shrink.
constexpr float Popped = 1.1f, ShrinkBy = 0.005f, ShrinkEvery = 0.001f;
constexpr int   OffTheRoster = 10'000;                 // and the place among the companions

static const Register<CanvasCallFriendManager> type("CanvasCallFriendManager", [](Fields<CanvasCallFriendManager>& it) {
    it.field("CallButtonBase", &CanvasCallFriendManager::CallButtonBase);
    it.field("toggles", &CanvasCallFriendManager::toggles);
    it.field("callCharaType", &CanvasCallFriendManager::callCharaType);
    it.field("callText", &CanvasCallFriendManager::callText);
    it.handler("Shrink", &CanvasCallFriendManager::Shrink);
});

static Ref<CharacterStatus> player() { return TownPlayer::here() ? TownPlayer::now().m_CharacterStatus : nullptr; }

void CanvasCallFriendManager::onWake() {
    Instance = this;
    ready = true;
    object()->setActive(false);
}

// ---- Whom one can call ----

static void clear(const Ref<Object>& base) {
    if (!base) return;
    auto all = base->parent()->children();
    for (auto& button : all)
        if (button != base && button->activeSelf()) {
            // Switched off before it is destroyed, so RefreshList cannot count an old button as
            // active, even if the object lingers for a while.
            button->setActive(false);
            button->destroy();
        }
}

static void addButton(const Ref<Object>& base, const Ref<CharacterStatus>& who, int number) {
    auto button = copy(base, base->parent());
    button->setName("Button " + who->Name);
    button->get<ButtonSetting>()->num = number;
    // The search takes in inactive objects, because the copy may be inactive until the next line.
    button->inChildren<Text>(true)->text = StatusManager::GetName(who);
    button->setActive(true);
}

void CanvasCallFriendManager::RefreshList() {
    clear(CallButtonBase);
    auto me = player();
    if (!me || !CallButtonBase) return;
    if (callCharaType == CallCharaType::Followers)
        for (int i = 0; i < me->DefenderChara.size(); i++) {
            auto& follower = me->DefenderChara[i];
            auto  who = follower ? follower->get<CharacterStatus>() : Ref<CharacterStatus>();
            // A companion with ID 7 gets 7; one with a negative ID at place 2 gets 10002, which
            // keeps clear of IDs below 10000.
            if (who) addButton(CallButtonBase, who, who->ID >= 0 ? who->ID : OffTheRoster + i);
        }
    if (callCharaType == CallCharaType::Friends)
        for (int id = 0; id < me->Likability.size(); id++) {
            // The place in Likability is the other's ID. The player's own liking is tested first,
            // so nobody is looked up in vain; the other must then like the player as much.
            if (me->Likability[id] < TownPopularity::LikeFriend) continue;
            auto who = SaveGameManager::Instance->GetCharacterStatusFromID(id, true);
            if (who && who->Likes(me->ID) >= TownPopularity::LikeFriend) addButton(CallButtonBase, who, id);
        }
    // CallButtonBase is among these children, so it has to stay inactive or the list would never
    // count as empty. An empty text makes Write hide the line's parent.
    bool anyone = std::ranges::any_of(CallButtonBase->parent()->children(), [](auto& button) { return button->activeSelf(); });
    Write(anyone ? "" : Localize::FindMessage("Nobody to call yet"), {});
}

void CanvasCallFriendManager::onEnable() {
    auto me = player();
    // Nothing is listed before onWake has run or while there is no player.
    if (!ready || !me) return;
    RefreshList();
    if (toggles.size() < 2) return;
    auto &followers = toggles[0], &friends = toggles[1];
    bool  hasFollowers = !me->DefenderChara.empty();
    bool  hasFriends = std::ranges::any_of(me->Likability, [](int liking) { return liking >= TownPopularity::LikeFriend; });
    logInformation("RefreshList Defend " + std::to_string(hasFollowers) + " " + std::to_string(followers->isOn()) + " Friend " +
                   std::to_string(hasFriends) + " " + std::to_string(friends->isOn()));
    // Leaves an empty tab only if the other has somebody; with both empty the tab stays and the
    // message shows.
    if (!hasFollowers && followers->isOn() && hasFriends) friends->set(true);
    if (!hasFriends && friends->isOn() && hasFollowers) followers->set(true);
}

void CanvasCallFriendManager::onDisable() { clear(CallButtonBase); }

// ---- What they say ----

void CanvasCallFriendManager::Write(const std::string& text, Colour colour) {
    if (!callText) return;
    callText->text = text;
    callText->colour = colour;
    show(callText->object()->parent(), !text.empty());
}

void CanvasCallFriendManager::SetText(const std::string& text, Colour colour) {
    if (!callText) return;
    Write(text, colour);
    callText->object()->setLocalScale(Ones * Popped);
    // A shrink still waiting from an earlier text is dropped, or two chains would run at once and
    // shrink it too fast.
    cancel("Shrink");
    later("Shrink", ShrinkEvery);
}

void CanvasCallFriendManager::Shrink() {
    float size = callText->object()->localScale().x - ShrinkBy;
    // Held at 1, so a last step from 1.003 to 0.998 still ends at full size, and no further call
    // is made.
    callText->object()->setLocalScale(Ones * std::max(size, 1.f));
    if (size > 1) later("Shrink", ShrinkEvery);
}

// ---- Its buttons ----

static const Calls<ButtonSetting> buttons{
    {"CallFriend", [](ButtonSetting& contact) { StudentManager::Instance->CallFriend(contact.num); }},
};
static const Calls<ToggleSetting> tabs{
    {"ChangeCallCharaType", [](ToggleSetting& tab, bool on) {
        auto phone = CanvasCallFriendManager::Instance;
        // The tab being left reports too, with on false; only the newly chosen one may set the
        // type and rebuild the list.
        if (!on || !phone) return;
        phone->callCharaType = static_cast<CallCharaType>(tab.num);
        phone->RefreshList();
    }},
};
