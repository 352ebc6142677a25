#pragma once
#include "platform/component.hpp"
#include "player/generic_action_type.hpp"

/// A dish that is ready to be eaten.
class EatTrigger : public Component {
public:
    GenericActionType type = GenericActionType::None;
    Ref<Object>       HashiSpoonFork;                  ///< its cutlery
    bool              OnSit = false, Ate = false;
};
