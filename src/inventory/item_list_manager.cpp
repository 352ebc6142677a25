/*
 * Shows what the steered character owns as a page of choices and carries out the one that is
 * picked. ShowCharacterItem stores the action and prepares the page, and ShowItemChoices fills the
 * rows and sets TownTalk waiting. When that wait has ended, onStep takes the number, lets act do
 * the work and closes the page, unless act has begun another choice.
 */
#include "inventory/item_list_manager.hpp"

#include "core/invoker.hpp"
#include "core/localize.hpp"
#include "editor/worn_item.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/world.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "things/thing_picture.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "ui/button_setting.hpp"
#include "ui/show_error.hpp"

static const Register<ItemListManager> type("ItemListManager", [](Fields<ItemListManager>& it) {
    it.field("ButtonUnEquipHead", &ItemListManager::ButtonUnEquipHead);
    it.field("ButtonUnEquipHandL", &ItemListManager::ButtonUnEquipHandL);
    it.field("ButtonUnEquipHandR", &ItemListManager::ButtonUnEquipHandR);
    it.field("ButtonUnEquipUpperBody", &ItemListManager::ButtonUnEquipUpperBody);
    it.field("ToggleObjs", &ItemListManager::ToggleObjs);
    it.field("Rows", &ItemListManager::Rows);
});

void ItemListManager::onWake() {
    Instance = this;
    object()->setActive(false);                        // once it is known
}

// ---- Opening ----

void ItemListManager::showWhatIsWorn() {
    auto& body = *m_CharacterStatus->object();
    auto  built = [&](ItemParentType where) { return Ref<Component>(WornItem::on(&body, where)); };     // taken from the building page
    // A thing put on in play goes before one from the building page, and with neither the button
    // is hidden. The upper body has no second source, hence its empty last argument.
    auto  offer = [](const Ref<Object>& button, const Ref<Component>& worn, const Ref<Component>& orElse) {
        auto& thing = worn ? worn : orElse;
        show(button, thing.alive());
        if (thing && button) button->inChildren<ThingPicture>(true)->Show(*thing->object());
    };
    offer(ButtonUnEquipHead, body.inChildren<ItemEquipHead_Game>(), built(ItemParentType::Head));
    offer(ButtonUnEquipHandL, body.inChildren<ItemEquipHandL_Game>(), built(ItemParentType::WristL));
    offer(ButtonUnEquipHandR, body.inChildren<ItemEquipHandR_Game>(), built(ItemParentType::WristR));
    offer(ButtonUnEquipUpperBody, body.inChildren<ItemEquipUpperBody_Game>(), {});
}

/// In hand, on the head or around the body.
static bool wearsAnything(const Object& body) {
    // Pieces with ByProps set do not count: with nothing else worn and no items, the player gets
    // the message and no page.
    for (auto& one : body.allInChildren<ItemEquipPosemode>())
        if (!one->ByProps) return true;
    return bool(body.inChildren<ItemEquipGame>());
}

void ItemListManager::ShowCharacterItem(ItemAction action, bool showToggles) {
    auto& town = TownPlayer::now();
    m_CharacterStatus = town.m_Character ? town.m_Character->get<CharacterStatus>() : Ref<CharacterStatus>();
    itemAction = action;
    // Worn things are enough to open the page, which then has no rows but still offers the buttons
    // for taking them off.
    if (!m_CharacterStatus || (m_CharacterStatus->items.empty() && !wearsAnything(*m_CharacterStatus->object()))) return TownMessages::now().MessageAdd(Localize::FindKey("NO ITEM"), 3);

    showWhatIsWorn();
    for (size_t i = 0; i < ToggleObjs.size(); i++) {
        // ToggleObjs must stand in the order of ItemAction, because the index is compared with the
        // action's number. The tab for giving is hidden while there is nobody to give to.
        bool toNobody = i == static_cast<size_t>(ItemAction::Give) && !m_CharacterStatus->GiveChara;
        show(ToggleObjs[i], showToggles && !toNobody);
    }
    // Runs later, so it asks Instance again and does not hold on to this, which may be gone by
    // then.
    if (showToggles) Invoker::InvokeDelayed([] { if (Instance) Instance->SelectUseToggle(); }, 0.02f);
    TownCamera::now().SetDragThreshold_ScrollView();
    ShowItemChoices(m_CharacterStatus->items);
    Time::setScale(0);
}

void ItemListManager::ShowItemChoices(List<Ref<ItemSub>> items) {
    // A copy, so that the numbers on the buttons keep their meaning even when the owner's list
    // changes while the page is open.
    itemsub = items.copy();
    if (!menu) menu = object()->get<SentakusiCommandManager>();
    std::vector<std::string> words;
    for (int i = 0; i < itemsub.size(); i++) {
        // Rows are kept and used again, and a new one is made just when the list is longer than
        // before. As i goes up by one, a single copy is enough for row i to exist.
        if (i >= static_cast<int>(Rows->children().size())) ::copy(Resources::object("Interface/Item"), Rows);
        auto row = Rows->children()[static_cast<size_t>(i)];
        auto button = row->get<Button>();
        // Choices count from 1, so the first item sends 1 and onStep subtracts it again.
        button->press = "ButtonSentakuSi.OnSentakuPress(" + std::to_string(i + 1) + ")";
        if (i >= static_cast<int>(menu->Sentakusi.size())) menu->Sentakusi.push_back(button);
        row->inChildren<ThingPicture>(true)->kind = itemsub[i]->objType;
        words.push_back(Localize::FindKey(itemsub[i]->Name));
    }
    menu->SetText("", words);
    object()->setActive(true);

    auto& town = TownTalk::now();
    if (auto asker = SentakuManager::Instance) asker->setEnabled(false);     // this page answers now
    // Cleared before the wait begins; a number left from an earlier question would otherwise be
    // taken as the answer to this one.
    town.ChoiceSentakusi = -1;
    town.isWaitingSentaku = true;
    TownMenus::now().SousaCanvasActive(false);
}

void ItemListManager::SelectUseToggle() {
    if (itemAction != ItemAction::Use || ToggleObjs.empty()) return;
    if (auto tab = ToggleObjs[0] ? ToggleObjs[0]->get<Toggle>() : Ref<Toggle>()) tab->set(true);
}

// ---- The choice, once ----

void ItemListManager::onStep() {
    auto& town = TownTalk::now();
    if (town.isWaitingSentaku) return;                 // it ends the wait in the frame of the choice, before or after this
    // Read and cleared in one go, so a choice is carried out once. A number below 1 or past the
    // end does nothing and just closes the page.
    int option = std::exchange(town.ChoiceSentakusi, -1);
    if (option > 0 && option <= itemsub.size()) act(itemsub[option - 1], option - 1);
    // dispose starts a new wait through ShowItemChoices while things are left, and the page must
    // then stay open.
    if (town.isWaitingSentaku) return;
    object()->setActive(false);
    CloseItemList();
}

// The try covers the whole body: a std::exception becomes a message with the step reached, and the
// function ends normally, so onStep still goes on to close the page.
void ItemListManager::act(Ref<ItemSub> item, int place) try {
    step = Begun;
    switch (itemAction) {
    case ItemAction::Use: return use(item);
    case ItemAction::Give:
        if (m_CharacterStatus->GiveChara) give(item, *m_CharacterStatus->GiveChara);
        return;
    case ItemAction::Dispose: return dispose(place);
    case ItemAction::Equip: return;
    }
} catch (const std::exception& reason) {
    ShowError("ItemList" + std::to_string(step), reason.what());
}

void ItemListManager::dispose(int place) {
    step = Disposing;
    ButtonSetting::PlayButtonSoundEnter();
    // The place was counted in the copy that the page shows, so it fits here as long as the
    // owner's list has not changed since the page was filled.
    m_CharacterStatus->items.removeAt(place);
    if (m_CharacterStatus->items.empty()) return;      // nothing is left to choose from
    ShowItemChoices(m_CharacterStatus->items);
    Time::setScale(0);
}

void ItemListManager::CloseItemList() {
    // Undoes the SousaCanvasActive(false) at the end of ShowItemChoices; the page itself is
    // switched off by onStep.
    TownMenus::now().SousaCanvasActive(true);
}
