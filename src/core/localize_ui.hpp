#pragma once
#include "core/localize.hpp"

#include <array>

class Button;
class Image;
class Text;

enum class LocalizeUiKind { Button, Image, Text, Object };

/// Shows a piece of the interface in the player's language.
class LocalizeUI : public Component {
public:
    /// The looks of a button's other states.
    struct SpriteState { std::string pressed, off; };

    LocalizeUiKind uiType = LocalizeUiKind::Text;
    std::string buttonOnEng, buttonOnJp, buttonOnCnS;
    SpriteState mSpriteStateEng, mSpriteStateJp, mSpriteStateCnS;
    std::string imageEng, imageJp, imageCnS;
    std::string strEng, strJp, strCnS;
    Ref<Object> objEng, objJp, objCnS;
    Ref<Button> button;
    Ref<Image>  mImage;
    Ref<Text>   mText;

    void ChangeImage();
    void Refresh();

    void onWake() override;
    void onEnable() override { Refresh(); }
};

/// Takes its text as a key and shows what a table says for it.
class LocalizeDic : public Component {
public:
    WordTable   lctype = WordTable::Word;
    std::string Key;
    Ref<Text>   Target;

    void ChangeText();
    void SetType(WordTable table) { lctype = table; }
    void Refresh();

    void onEnable() override { Refresh(); }
};

/// Hides its object in every other language.
class JapaneseOnly : public Component {
public:
    void onEnable() override;
};
