#include "core/localize.hpp"
#include "inventory/goods.hpp"
#include "inventory/item_pickup.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/rounds.hpp"
#include "inventory/unlock_item_shopping.hpp"
#include "looks/look_data.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "save/unlock_type.hpp"
#include "talk/cafe_order.hpp"
#include "talk/chat_event.hpp"
#include "talk/eat_trigger.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "talk/shopping_trigger.hpp"
#include "things/desk_obj_manager.hpp"
#include "things/thing_picture.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

// What a counter or a table sells. Things change hands first, then money: whoever goes away with empty hands has paid nothing.

static const Register<ShoppingSentakuManager> type("ShoppingSentakuManager", [](Fields<ShoppingSentakuManager>& it) {
    it.field("Purse", &ShoppingSentakuManager::Purse);
});

namespace {
std::string iconOf(ItemType type) {
    switch (type) {
    case ItemType::Drink: case ItemType::Medicine: return "water";
    case ItemType::Eat: return "pot";
    case ItemType::Charm: return "spark";
    case ItemType::Bouquet: return "leaf";
    case ItemType::Mask: return "mask";
    case ItemType::Balloon: return "heart";
    default: return "item";
    }
}

/// It can be chosen in the maker from now on, in every game.
void unlockMask(int number) {
    auto& locks = SettingManager::LockMask;
    if (!LookData::GetisLockMask(number) || number < 0 || number >= static_cast<int>(locks.size())) return;
    locks[static_cast<size_t>(number)] = false;
    LookData::SaveUnlock();
}

/// Tables serve who sits; at any other counter one takes along what one buys.
bool isServedHere() {
    auto shop = TownTalk::now().m_ShoppingTrigger;
    return shop && shop->object()->get<CafeOrder>();
}

void refuse() {
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("buis");
}
}

void ShoppingSentakuManager::onWake() {
    Instance = this;
    object()->setActive(false);                        // once it is known
}

void ShoppingSentakuManager::UpdateSentakusiCanvas(List<Ref<ItemSub>> items) {
    auto& town = TownPlayer::now();
    if (!menu) menu = object()->get<SentakusiCommandManager>();
    if (!menu || !town.m_CharacterStatus) return;
    itemsub = items.copy();
    std::vector<std::string> labels;
    bool rounds = false, anything = false;
    for (int i = 0; i < itemsub.size(); i++) {
        auto& item = *itemsub[i];
        bool  isRounds = isAmmunition(item.type);
        rounds |= isRounds;
        labels.push_back(!isRounds || fitsAToy(*town.m_CharacterStatus, item.type) ? Localize::FindKey(item.Name) + "\n ￥" + std::to_string(item.value) : "");
        anything |= !labels.back().empty();
        auto button = i < static_cast<int>(menu->Sentakusi.size()) ? menu->Sentakusi[static_cast<size_t>(i)] : Ref<Button>();
        if (auto picture = button ? button->object()->inChildren<ThingPicture>(true) : Ref<ThingPicture>()) picture->kind = item.objType;
        if (auto icon = button ? button->object()->inChildren<Icon>(true) : Ref<Icon>()) {           // only for what is no thing to look at
            icon->icon = iconOf(item.type);
            icon->object()->setActive(item.objType == DeskObjType::None);
        }
    }
    auto pickUp = town.m_Character->get<ItemPickup>();
    if (!anything || (rounds && pickUp && !pickUp->enabled())) {
        refuse();
        auto clerk = TownTalk::now().m_ShoppingTrigger ? TownTalk::now().m_ShoppingTrigger->ShopCharacter : Ref<Object>();
        if (auto speech = clerk ? clerk->get<ChatEvent>() : Ref<ChatEvent>()) speech->Chat(Localize::FindShop("装填できる武器を持ってないぞ。"), 5);
        return RestoreControls();
    }
    menu->SetText("", labels);
    if (Purse) Purse->text = "￥" + std::to_string(town.m_CharacterStatus->Money);
    TownTalk::now().ChoiceSentakusi = -1;
    TownTalk::now().isWaitingSentaku = true;
    TownMenus::now().SousaCanvasActive(false);
    TownCamera::now().SetDragThreshold_ScrollView();
    object()->setActive(true);
    setEnabled(true);
    Time::setScale(0);
}

void ShoppingSentakuManager::RestoreControls() {
    Time::setScale(1);
    TownMenus::now().SousaCanvasActive(true);
}

void ShoppingSentakuManager::onStep() {
    auto& town = TownTalk::now();
    if (town.ChoiceSentakusi < 0) return;
    int option = std::exchange(town.ChoiceSentakusi, -1);
    town.isWaitingSentaku = false;
    object()->setActive(false);
    RestoreControls();
    if (option < 1 || option > itemsub.size() || !TownPlayer::now().m_CharacterStatus) return;

    auto  item = itemsub[option - 1];
    auto& player = *TownPlayer::now().m_CharacterStatus;
    if (player.Money < item->value) {
        TownMessages::now().MessageAdd(Localize::FindKey("You dont have enough money"), 3);
        return refuse();
    }
    if (!buys(player, item)) return;
    TownMessages::now().MessageAdd(Localize::FindKey(item->Name) + "\n-￥" + std::to_string(item->value), 3);
    TownMessages::now().MoneyAddPay(-item->value, true);
    thank();
    if (auto unlocks = item->object()->get<UnLockItemShopping>(); unlocks && unlocks->unlockType == UnlockType::Mask) unlockMask(unlocks->UnlockNum);
}

bool ShoppingSentakuManager::buys(CharacterStatus& player, Ref<ItemSub> item) {
    auto good = Good::named(item->name());
    if (good && !good->isCarried()) return good->does && good->does(player, *good);
    return isServedHere() ? serve(player, *item) : player.AddItem(item);           // says itself when there is no room
}

bool ShoppingSentakuManager::serve(CharacterStatus& player, const ItemSub& dish) {
    auto things = DeskObjManager::Instance;
    auto sit = player.object()->get<Sit>();
    if (!things || !sit || !sit->IsActive() || !sit->m_SitObject) {
        TownMessages::now().MessageAdd(Localize::FindShop("先にお席をお取りください。"), 3);
        return false;
    }
    EatTrigger::ClearTable(*sit->m_SitObject->object());
    auto served = things->GetObj(sit->m_SitObject->object(), dish.objType, true, player.Sex);
    if (!served) return false;
    EatTrigger::Offer(*served, dish, player.object());
    for (auto& one : player.DefenderChara.copy())
        if (auto mate = one ? one->get<CharacterAI>() : Ref<CharacterAI>(); mate && mate->enabled()) mate->isDefendCharaOrder = true;
    return true;
}

void ShoppingSentakuManager::thank() {
    auto& town = TownTalk::now();
    auto  clerk = town.m_ShoppingTrigger && town.m_ShoppingTrigger->ShopCharacter ? town.m_ShoppingTrigger->ShopCharacter : town.m_ShopCharacter;
    auto  speech = clerk ? clerk->get<ChatEvent>() : Ref<ChatEvent>();
    if (speech && !speech->str_Thankyou.empty()) speech->Chat(Localize::FindChat(speech->str_Thankyou), 4);
}
