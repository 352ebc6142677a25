#pragma once
#include "platform/component.hpp"

#include <string>

/// A switch on the page of settings: shows the setting that it names, and changes it for good.
class SettingSwitch : public Component {
public:
    std::string setting;

    void Change(bool on);

    void onEnable() override;
};

/// The same for a number or a choice, with a button for less and one for more.
class SettingStepper : public Component {
public:
    std::string setting;

    void Less() { Step(-1); }
    void More() { Step(1); }
    void Choose(int stop);                             ///< from a list of its first stops

    static void ShowAll();                             ///< after something else has changed what they show

    void onEnable() override;

private:
    void Step(int way);
};
