/*
 * Makes widgets follow the current language. LocalizeUI carries its own variants and picks one,
 * while LocalizeDic keeps a key and looks its text up in a word table. Both enter themselves in a
 * list of Localize, whose refresh functions call them again after a change. JapaneseOnly takes no
 * part in that: it switches its object off when enabled in another language.
 */
#include "core/localize_ui.hpp"

#include "platform/device.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"

static const RegisterEnum<LocalizeUiKind> kinds({
    {"Button", LocalizeUiKind::Button}, {"Image", LocalizeUiKind::Image}, {"Text", LocalizeUiKind::Text}, {"Object", LocalizeUiKind::Object},
});
static const RegisterRecord<LocalizeUI::SpriteState> states([](Fields<LocalizeUI::SpriteState>& it) {
    it.field("pressed", &LocalizeUI::SpriteState::pressed);
    it.field("off", &LocalizeUI::SpriteState::off);
});
static const Register<LocalizeUI> ui("LocalizeUI", [](Fields<LocalizeUI>& it) {
    it.field("uiType", &LocalizeUI::uiType);
    it.field("buttonOnEng", &LocalizeUI::buttonOnEng); it.field("buttonOnJp", &LocalizeUI::buttonOnJp); it.field("buttonOnCnS", &LocalizeUI::buttonOnCnS);
    it.field("mSpriteStateEng", &LocalizeUI::mSpriteStateEng); it.field("mSpriteStateJp", &LocalizeUI::mSpriteStateJp);
    it.field("mSpriteStateCnS", &LocalizeUI::mSpriteStateCnS);
    it.field("imageEng", &LocalizeUI::imageEng); it.field("imageJp", &LocalizeUI::imageJp); it.field("imageCnS", &LocalizeUI::imageCnS);
    it.field("strEng", &LocalizeUI::strEng); it.field("strJp", &LocalizeUI::strJp); it.field("strCnS", &LocalizeUI::strCnS);
    it.field("objEng", &LocalizeUI::objEng); it.field("objJp", &LocalizeUI::objJp); it.field("objCnS", &LocalizeUI::objCnS);
});
static const Register<LocalizeDic> dic("LocalizeDic", [](Fields<LocalizeDic>& it) {
    it.field("lctype", &LocalizeDic::lctype);
    it.field("Key", &LocalizeDic::Key);
    it.field("Target", &LocalizeDic::Target);
});
static const Register<JapaneseOnly> japaneseOnly("JapaneseOnly");

// Without a Localize the device decides, so LocalizeUI can pick a variant even then.
static LanguageKey language() {
    if (Localize::Instance) return Localize::CurrentLanguageKey;
    auto& name = device().language;
    return name == "Japanese" ? LanguageKey::Japanese : name == "Chinese" ? LanguageKey::ChineseS : LanguageKey::English;
}

// Returns a reference to one of its arguments, so these must outlive its use: fields do,
// temporaries would not.
template<class T> static const T& inLanguage(const T& english, const T& japanese, const T& chinese) {
    LanguageKey now = language();
    return now == LanguageKey::Japanese ? japanese : now == LanguageKey::ChineseS ? chinese : english;
}

void LocalizeUI::onWake() {
    // A button takes the image as well, because ChangeImage sets its sprites there.
    if (uiType == LocalizeUiKind::Text) mText = object()->get<::Text>();
    else if (uiType != LocalizeUiKind::Object) mImage = object()->get<::Image>();
    if (uiType == LocalizeUiKind::Button) button = object()->get<::Button>();
    // Without a Localize the widget is still set once below, from the device's language, but not
    // entered for later changes.
    if (Localize::Instance) Localize::ChangedLocalizeUIs.push_back(this);
    ChangeImage();
}

void LocalizeUI::Refresh() {
    if (Localize::Instance) ChangeImage();
}

void LocalizeUI::ChangeImage() {
    switch (uiType) {
    case LocalizeUiKind::Button:
        if (mImage) {
            // A button's variant is used as it stands, with no fallback to English as for images.
            mImage->sprite = inLanguage(buttonOnEng, buttonOnJp, buttonOnCnS);
            const SpriteState& state = inLanguage(mSpriteStateEng, mSpriteStateJp, mSpriteStateCnS);
            mImage->pressedSprite = state.pressed;
            mImage->offSprite = state.off;
        }
        break;
    case LocalizeUiKind::Image: {
        const std::string& own = inLanguage(imageEng, imageJp, imageCnS);
        // An image without a variant of its own takes the English one; if that is empty too, the
        // widget keeps the sprite it has.
        const std::string& sprite = own.empty() ? imageEng : own;
        if (mImage && !sprite.empty()) mImage->sprite = sprite;
        break;
    }
    case LocalizeUiKind::Text:
        if (mText) mText->text = inLanguage(strEng, strJp, strCnS);
        break;
    case LocalizeUiKind::Object:
        // Tested one by one, so the other languages' objects go off even when the current one has
        // none.
        if (objEng) objEng->setActive(language() == LanguageKey::English);
        if (objJp) objJp->setActive(language() == LanguageKey::Japanese);
        if (objCnS) objCnS->setActive(language() == LanguageKey::ChineseS);
        break;
    }
}

// The text that stands in the widget is the key, taken once.
void LocalizeDic::Refresh() {
    if (!Localize::Instance) return;
    if (!Target) Target = object()->get<::Text>();
    // Later calls must not take the text again, for by then it may be a translation: "Yes" shown
    // as "Oui" would make "Oui" the key.
    if (Key.empty() && Target) Key = Target->text;
    auto& all = Localize::ChangedLocalizeDics;
    // Searched first, so that repeated calls leave a single entry.
    if (std::find(all.begin(), all.end(), this) == all.end()) all.push_back(this);
    ChangeText();
}

void LocalizeDic::ChangeText() {
    // Without a translation Find returns the key, so a widget whose key came from its own text
    // shows that text again.
    if (Target) Target->text = Localize::Find(lctype, Key);
}

// Checked on enabling alone: a later change of language neither hides the object nor brings it
// back.
void JapaneseOnly::onEnable() {
    if (language() != LanguageKey::Japanese) object()->setActive(false);
}
