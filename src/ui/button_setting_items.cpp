// The page of what the player carries: its tabs, and taking off what is worn.
#include "editor/worn_item.hpp"
#include "inventory/item_list_manager.hpp"
#include "looks/markers.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "town/town_player.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/toggle_setting.hpp"
#include "vehicles/item_ik.hpp"

static Ref<Object> placeNumbered(CharacterStatus& who, int place) {
    switch (place) {
    case 8: return who.object();
    case 10: return who.Headtrm;
    case 17: return who.HandLtrm;
    case 18: return who.HandRtrm;
    default: return {};
    }
}

/// What is worn at the button's place.
static void takeOff(ButtonSetting& button) {
    ButtonSetting::PlayButtonSound();
    auto& player = *TownPlayer::now().m_CharacterStatus;
    auto  place = placeNumbered(player, button.num);
    auto  held = !place ? Ref<ItemEquipGame>() : button.num == 8 ? place->inChildren<ItemEquipUpperBody_Game>() : place->inChildren<ItemEquipGame>();
    if (!held) {                                       // from the building page
        auto where = button.num == 10 ? ItemParentType::Head : button.num == 17 ? ItemParentType::WristL : ItemParentType::WristR;
        if (auto hand = WornItem::placeOn(player.object(), where)) WornItem::takeOff(*hand, player.object(), where);
        return button.object()->setActive(false);
    }
    auto ring = held->object()->get<ItemIK>();
    if (ring && ring->worn()) ring->LayDown();
    else held->object()->destroy();
    button.object()->setActive(false);
}

static const Calls<ButtonSetting> buttons{{"UnEquipButton", takeOff}};
static const Calls<ToggleSetting> toggles{{"ChangeItemUseType", [](ToggleSetting& use, bool on) {       // what a tap on a carried thing does
    if (on) ItemListManager::Instance->itemAction = static_cast<ItemAction>(use.num);
}}};
