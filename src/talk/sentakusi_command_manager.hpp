#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

class Button;
class Place;
class Text;

/// The choice menu's title and buttons.
class SentakusiCommandManager : public Component {
public:
    Ref<Place>  Page;                                  ///< grows with the options
    Ref<Object> TitleObj;
    Ref<Text>   Title;
    std::vector<Ref<Button>> Sentakusi;
    std::vector<Ref<Text>>   SentakusiText;

    void SetText(const std::string& title, const std::vector<std::string>& options);   ///< buttons without a text hide
    std::string GetTitle() const;
    void HideTitleCheck();

private:
    void GatherTexts();
};

/// One button of a menu; it only notes its number.
class ButtonSentakuSi : public Component {
public:
    void OnSentakuPress(int number);
};
