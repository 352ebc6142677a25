#include "platform/ui/text_field.hpp"

#include "platform/ui/images.hpp"
#include "platform/ui/letters.hpp"
#include "platform/ui/named_call.hpp"
#include "platform/world.hpp"

static const Register<TextField, Control> type("TextField", [](Fields<TextField>& it) {
    it.field("text", &TextField::text);
    it.field("hint", &TextField::hint);
    it.field("most", &TextField::most);
    it.field("secret", &TextField::secret);
    it.field("ended", &TextField::ended);
});

static Ref<TextField> openField;

Ref<TextField> TextField::open() {
    return openField;
}

void TextField::onClick() {
    openField = this;
}

void TextField::onDisable() {
    Control::onDisable();
    if (openField == this) openField = nullptr;
}

Mood TextField::mood() const {
    return openField == this ? Mood::On : Control::mood();
}

void TextField::type(const std::string& letters) {
    composed_.clear();
    int count = 0;
    for (std::string_view rest = text; !rest.empty(); count++) letters::next(rest);
    for (std::string_view rest = letters; !rest.empty() && (!most || count < most); count++) {
        std::string_view before = rest;
        if (letters::next(rest) >= ' ') text += before.substr(0, before.size() - rest.size());
    }
}

void TextField::erase() {
    while (!text.empty() && (text.back() & 0xc0) == 0x80) text.pop_back();
    if (!text.empty()) text.pop_back();
}

void TextField::finish() {
    composed_.clear();
    if (openField == this) openField = nullptr;
    if (!ended.empty())
        World::guard(*this, "ended", [&] { callNamed(*this, ended, text); });
}

static std::string dots(std::string_view text) {
    std::string all;
    for (; !text.empty(); letters::next(text)) all += "•";
    return all;
}

std::string TextField::shown() const { return secret ? dots(text + composed_) : text + composed_; }

void TextField::measure() {
    if (auto label = object()->inChildren<Text>()) {
        bool hints = text.empty() && openField != this;
        label->text = hints ? hint : shown();
    }
}

void TextField::paintOver(Painter& painter, const Spot&) {
    auto label = object()->inChildren<Text>();
    if (openField != this || !label) return;
    Spot at = label->spot();
    float end = std::min(letters::width(shown(), label->size, label->bold), at.size.x);
    painter.frame = at.frame;
    painter.box({end + 1, (at.size.y - label->size * 1.2f) / 2, 2, label->size * 1.2f}, 0, label->colour);
}
