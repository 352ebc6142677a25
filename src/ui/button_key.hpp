#pragma once
#include "platform/component.hpp"

/// Beside a touch button that nobody sees: its key clicks the button above, so that Escape closes a page.
class ButtonKey : public Component {
public:
    void onStep() override;
};
