#pragma once
#include "platform/component.hpp"

class Button;

/// Beside a touch button that nobody sees: its key clicks the button above, so that Escape closes a page.
class ButtonKey : public Component {
public:
    static bool closesPage();                          ///< whether this frame's press is for a page that lies open

    void onStep() override;

private:
    Ref<Button> way() const;                           ///< what a finger could press now
};
