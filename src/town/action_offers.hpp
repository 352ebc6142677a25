#pragma once
#include "platform/ref.hpp"
#include "town/action_switch_type.hpp"

class Component;
class Object;
struct Contact;

/// What the Action button can do. Earlier kinds go before later ones, but for what one can do by oneself: there the nearer counts.
enum class ActionDeed { Saisen, ChangeCloth, GetItem, Switch, Ability, EndHoldHands };

/// One thing that the Action button can do for somebody. It ends with its owner, or when that one withdraws it.
struct ActionOffer {
    Ref<Component>   owner;
    Ref<Object>      guest;
    ActionDeed       deed = ActionDeed::Switch;
    ActionSwitchType kind = ActionSwitchType::SpeedChange;             ///< of a switch

    bool operator==(const ActionOffer&) const = default;
};

/// For zones: what can be done there, while the player's body is in it. Other guests are offered nothing.
void offerAction(Component& owner, const Contact& guest, ActionDeed deed);
void offerAction(Component& owner, const Contact& guest, ActionSwitchType kind);
void withdrawAction(const Component& owner, const Contact& guest);
void withdrawAction(const Component& owner);           ///< for whoever is in it
