#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

class Button;
class Image;
class Text;
class TrophyCheckMark;

/// The name on a row of the list. Row i is trophy i of the table.
class TrophyMissionNameGetScript : public Component {};
/// What shows on a row once its trophy is won.
class TrophyMissionClearGetScript : public Component {};

/// The list of trophies.
class CanvasTrophyManager : public Component {
public:
    static inline Ref<CanvasTrophyManager> Instance;

    std::vector<Ref<TrophyMissionNameGetScript>>  nameScripts;
    std::vector<Ref<TrophyMissionClearGetScript>> clearScripts;
    Ref<Button>          buttonUFOmission2, buttonUFOmission3;
    Ref<Object>          TrophyCheckMark;              ///< on the button that opens the list
    Ref<Object>          Rows;                         ///< where the rows stand; made when the list is first opened
    Ref<Text>            Count;
    Ref<Image>           Level;                        ///< how many are won, as a bar

    void Show();
    void Close();                                      ///< and back to play

    void onWake() override;
    void onEnable() override;
    void onDisable() override;

private:
    void makeRows();
    void showRow(size_t row);
};

/// The banner of a new trophy.
class CanvasTrophyMessageManager : public Component {
public:
    static inline Ref<CanvasTrophyMessageManager> Instance;

    Ref<Text> textMes;

    void Show(const std::string& text, float seconds);
    void Hide();

    void onWake() override;
};

/// Says that the list has trophies that the player has not seen yet.
class TrophyCheckMark : public Component {
public:
    bool Init = false;                                 ///< it has looked once

    void Check();

    void onStep() override;
};
