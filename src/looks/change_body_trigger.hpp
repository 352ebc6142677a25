#pragma once
#include "platform/component.hpp"
#include "town/body_change_type.hpp"

/// Whoever walks into this zone gets a child's size, or their own back.
class ChangeBodyTrigger : public Component {
public:
    BodyChangeType bodyType = BodyChangeType::Child;

    void onTriggerEnter(const Contact& who) override;
};
