#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

/// A switch on the page of settings: shows the setting that its row is called after, and changes it for good.
class SettingSwitch : public Component {
public:
    std::string setting;                               ///< if its row has another name
    float       usually = 0;                           ///< 1 on; for those that are nothing but their row, see `chosen`
    std::string tells;                                 ///< "Component.Method" in the world, which gets each choice

    void Change(bool on);
    static void TellAll();                             ///< what was chosen before the scene was there

    void onEnable() override;
};

/// The same for a number or a choice, with a button for less and one for more.
class SettingStepper : public Component {
public:
    std::string setting;
    float       usually = 0;
    std::string tells;
    std::vector<float> stops;                          ///< or from the first to the last of two, by `step`
    float       step = 0;
    std::string unit;
    std::vector<std::string> words;                    ///< instead of the numbers from 0 on, round and round

    void Less() { Step(-1); }
    void More() { Step(1); }
    void Choose(int stop);                             ///< from a list of its first stops

    static void ShowAll();                             ///< after something else has changed what they show

    void onEnable() override;

private:
    void  Step(int way);
    void  change(float value);
    float next(float now, int way) const;
    std::string textOf(float value) const;
};
