/*
 * Lets a body pick up a thing by touching it, or offers the thing to the action button.
 * onTriggerEnter first asks heeds; with Indicator set it makes an offer, otherwise it takes the
 * thing at once, reports its trophy and switches it off. A bag is worn instead: its object stays
 * active and just its sphere collider is disabled, until OfferBag makes it ready again.
 */
#include "inventory/item_get_trigger.hpp"

#include "core/localize.hpp"
#include "inventory/goods.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/trophy_manager.hpp"
#include "looks/markers.hpp"
#include "music/sound_manager.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "town/action_offers.hpp"
#include "town/town_buttons.hpp"
#include "town/town_messages.hpp"
#include "ui/button_setting.hpp"

static const Register<ItemGetTrigger> type("ItemGetTrigger", [](Fields<ItemGetTrigger>& it) {
    it.field("ON", &ItemGetTrigger::ON);
    it.field("type", &ItemGetTrigger::type);
    it.field("amount", &ItemGetTrigger::amount);
    it.field("TagPlayer", &ItemGetTrigger::TagPlayer);
    it.field("Indicator", &ItemGetTrigger::Indicator);
    it.field("TrophyID", &ItemGetTrigger::TrophyID);
    it.field("isEquipTrm", &ItemGetTrigger::isEquipTrm);
    it.field("bodyBones", &ItemGetTrigger::bodyBones);
});

/// A scene only says what kind of thing it is.
void ItemGetTrigger::onStart() {
    auto item = object()->get<ItemSub>();
    // A name that is already there is kept, and a kind without a row in the goods table leaves the
    // ItemSub as it is.
    auto good = item && item->Name.empty() ? Good::of(item->objType) : nullptr;
    if (good) item->Describe(*good);
}

void ItemGetTrigger::OfferBag(Object& bag) {
    constexpr float arm = 0.55f;
    // Collider and trigger are used again if the bag has them, so putting it down twice adds no
    // second pair. Both are enabled here because onTriggerEnter may have disabled either.
    auto reach = bag.get<SphereCollider>();
    if (!reach) reach = bag.add<SphereCollider>();
    reach->setTrigger(true);
    reach->setRadius(arm);
    reach->setEnabled(true);
    auto offer = bag.get<ItemGetTrigger>();
    if (!offer) offer = bag.add<ItemGetTrigger>();
    offer->type = ItemType::Kaban;
    offer->bodyBones = Bone::RightHand;
    offer->Indicator = offer->ON = true;
    offer->setEnabled(true);
}

// ---- Touched ----

bool ItemGetTrigger::heeds(const Contact& touch) const {
    return !touch.other->isTrigger() && enabled() && ON && (!TagPlayer || touch.otherObject->tag() == "Player");
}

void ItemGetTrigger::onTriggerEnter(const Contact& touch) {
    if (!heeds(touch) || !TownMessages::here()) return;
    if (Indicator) return object()->inParents<CharacterStatus>(true) ? setEnabled(false) : offerAction(*this, touch, ActionDeed::GetItem);     // somebody has it
    if (type != ItemType::Kaban) take(*touch.otherObject);
    else if (!wear(*touch.otherObject)) return;
    // Caught here because the lines below must still run; otherwise a thing already added to
    // someone's items would stay active and could be taken again.
    if (TrophyID != ::TrophyID::None && TrophyManager::Instance) try {
            TrophyManager::Instance->MissionClear(TrophyID);
        } catch (const std::exception& reason) {
            logWarning(reason.what());                 // the thing is taken all the same
        }
    if (type != ItemType::Kaban) object()->setActive(false);
    else if (auto reach = object()->get<SphereCollider>()) reach->setEnabled(false);
}

void ItemGetTrigger::onTriggerLeave(const Contact& touch) {
    // Does not ask heeds, since ON or the enabled state may have changed between entering and
    // leaving.
    withdrawAction(*this, touch);
}

// ---- Taken ----

void ItemGetTrigger::take(Object& body) {
    auto& town = TownMessages::now();
    // Money goes to the town's account and needs neither an ItemSub nor a CharacterStatus, so it
    // is settled first.
    if (type == ItemType::Money) return town.MoneyAddPay(amount, true, &body);
    auto item = object()->get<ItemSub>();
    auto who = body.get<CharacterStatus>();
    if (!item || !who) return;
    who->items.add(item);
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("itemg_pop1");
    town.MessageAdd(Localize::FindKey("IGot1") + Localize::FindKey(item->Name) + Localize::FindKey("IGot2"), 3);
}

/// False when the other shoulder is taken already.
bool ItemGetTrigger::wear(Object& body) {
    auto& town = TownButtons::now();
    // Refuses before anything is changed. onTriggerEnter then returns at once, so the bag stays
    // where it is and no trophy is reported.
    if (body.inChildren<Kaban>(true)) {
        ButtonSetting::PlayButtonSoundBu();
        return false;
    }
    if (auto mass = object()->get<Body>()) {
        if (auto box = object()->get<BoxCollider>()) box->destroy();
        mass->destroy();
    }
    if (town.TouchRig_ButtonPut) town.TouchRig_ButtonPut->setActive(true);
    return true;
}
