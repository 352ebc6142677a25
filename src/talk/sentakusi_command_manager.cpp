/*
 * Fills a menu page with a title and options, fits its height to them, and reports which button
 * was pressed. SetText does the filling and can come before the page is first shown, as it gathers
 * the button texts itself. A press only leaves its number with the town, and whoever opened the
 * menu picks it up there.
 */
#include "talk/sentakusi_command_manager.hpp"

#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "town/town_talk.hpp"
#include "ui/calls.hpp"

static const Register<SentakusiCommandManager> menu("SentakusiCommandManager", [](Fields<SentakusiCommandManager>& it) {
    it.field("Page", &SentakusiCommandManager::Page);
    it.field("TitleObj", &SentakusiCommandManager::TitleObj);
    it.field("Title", &SentakusiCommandManager::Title);
    it.field("Sentakusi", &SentakusiCommandManager::Sentakusi);
});
static const Register<ButtonSentakuSi> button("ButtonSentakuSi");
static const Calls<ButtonSentakuSi> buttons{
    {"OnSentakuPress", &ButtonSentakuSi::OnSentakuPress},
};

constexpr float Heading = 82, NoHeading = 34, Edge = 16, OptionRow = 58;           // units on the page

/// The menu may be filled before it is first shown.
void SentakusiCommandManager::GatherTexts() {
    // Equal counts mean the texts were gathered before. A missing button still gets an empty
    // entry, so both lists keep the same index.
    if (SentakusiText.size() == Sentakusi.size()) return;
    SentakusiText.clear();
    for (auto& button : Sentakusi) SentakusiText.push_back(button ? button->object()->inChildren<Text>(true) : Ref<Text>());
}

void SentakusiCommandManager::SetText(const std::string& title, const std::vector<std::string>& options) {
    GatherTexts();
    if (Title) Title->text = title;
    int shown = 0;
    for (size_t i = 0; i < Sentakusi.size(); i++) {
        if (!SentakusiText[i]) continue;
        SentakusiText[i]->text = i < options.size() ? options[i] : "";
        // An empty option hides its button just as a missing one does; options beyond the number
        // of buttons are dropped.
        bool offered = !SentakusiText[i]->text.empty();
        Sentakusi[i]->object()->setActive(offered);
        shown += offered;
    }
    float heading = title.empty() ? NoHeading : Heading;
    // Three options under a title give 82 + 3 * 58 = 256 units, without a title 34 + 174 = 208.
    if (Page) Page->size.y = heading + OptionRow * static_cast<float>(shown);
    auto rows = Sentakusi.empty() || !Sentakusi[0] ? Ref<Place>() : Sentakusi[0]->object()->parent()->get<Place>();
    // The rows move up when there is no title: to -18 instead of -66.
    if (rows) rows->at.y = Edge - heading;
}

std::string SentakusiCommandManager::GetTitle() const { return Title ? Title->text : ""; }

void SentakusiCommandManager::HideTitleCheck() {
    if (TitleObj) TitleObj->setActive(!GetTitle().empty());
}

void ButtonSentakuSi::OnSentakuPress(int number) {
    if (auto town = TownTalk::here()) town->ChoiceSentakusi = number;
}
