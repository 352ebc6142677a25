#pragma once
#include "npc/action_mode.hpp"
#include "platform/component.hpp"

#include <string>
#include <vector>

enum class ClothType;

/// An action that is a pose or a dance and goes on until the next one.
struct ActionPose {
    ActionMode  Action = ActionMode::None;
    std::string Base, Upper;                           ///< animation states; an empty one leaves its layer alone
    bool HaveItem = false, CanMove = false;
    bool StandStill = false;                           ///< it stops walking first
    bool FreeFeet = false;                             ///< nothing holds the feet on the ground
};

/// An action that is a change of clothes.
struct ActionOutfit {
    ActionMode Action = ActionMode::None;
    ClothType  Cloth{};
};

/// What actions look like: content/objects/Actions.json.
class ActionList : public Component {
public:
    std::vector<ActionPose>   Poses;
    std::vector<ActionOutfit> Outfits;

    static const ActionPose*   pose(ActionMode action);        ///< none if it is something else
    static const ActionOutfit* outfit(ActionMode action);
};
