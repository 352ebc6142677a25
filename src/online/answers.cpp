/*
 * Shows that a request is under way, tells the player when it fails, and judges by its form
 * whether a reply can be used. A caller holds the sign while it waits, checks the request for
 * failure and only then reads the text. Text of the wrong form comes back as an empty list, 0 or
 * false, so callers need no exception handling for it.
 */
#include "online/answers.hpp"

#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "online/ovrel_web.hpp"
#include "online/url_manager.hpp"
#include "platform/contains.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/ui/letters.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

#include <sstream>

static Ref<CanvasCharaEditManager> canvas() { return CanvasCharaEditManager::Instance; }

static int underWay = 0;                               // one answer may lead to the next question

// Two signs at once make underWay 2; the first to end leaves 1, and the display stays until the
// last is gone. A sign that was refused is not counted, so it must not count down either.
Connecting::Connecting() : possible_(!canvas() || canvas()->ShowNowConnecting(true)) { underWay += possible_; }
Connecting::~Connecting() {
    if (possible_ && --underWay == 0 && canvas()) canvas()->ShowNowConnecting(false);
}

void tellPlayer(const std::string& message) {
    if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show("", Localize::FindMessage(message), false, false);
}

bool hasAnswer(const OvrelWeb& request) {
    if (request.isTimeout) return tellPlayer("Timeout"), false;
    if (!request.isError) return request.isDone;
    logError(request.errorCode + ":" + request.error);
    tellPlayer(request.errorCode == "00" ? "Unable to connect to the server." : "The server could not do that.");
    return false;
}

bool hasService() {
    if (!URLManager::SharePropsBaseURL.empty()) return true;
    tellPlayer("Sharing is off: no service is set.");
    return false;
}

// ---- What it says ----

/// Many servers end what they say with a new line.
static std::string trimmed(const std::string& text) { return text.substr(0, text.find_last_not_of("\r\n") + 1); }

// "a,,b" gives three fields, the middle one empty, but "a,b," gives only two, since getline finds
// nothing after the last comma.
static std::vector<std::string> split(const std::string& text) {
    std::vector<std::string> all;
    std::istringstream       rest(trimmed(text));
    for (std::string one; std::getline(rest, one, ',');) all.push_back(one);
    return all;
}

// Without the cast, bytes of UTF-8 letters could be negative and pass for control characters.
static bool isControl(char letter) { return static_cast<unsigned char>(letter) < ' ' || letter == 127; }

std::vector<std::string> answers::fields(const std::string& text, size_t count) {
    auto all = split(text);
    return isPlain(text) && all.size() >= count ? all : std::vector<std::string>();
}

bool answers::isPlain(const std::string& answer) {
    constexpr size_t longest = 400;
    std::string      text = trimmed(answer);
    return text.size() <= longest && text.find('<') == text.npos && std::none_of(text.begin(), text.end(), isControl);
}

// "OK" and "OK,5" agree, "OKAY" does not, because a letter or digit follows.
bool answers::agrees(const std::string& text) {
    constexpr size_t longest = 40;
    auto             ends = [&](size_t at) { return at >= text.size() || !std::isalnum(static_cast<unsigned char>(text[at])); };
    return isPlain(text) && text.size() <= longest && text.starts_with("OK") && ends(2);
}

// Eighteen digits fit into int64_t, so stoll cannot overflow. "12345678,x" gives 12345678, while
// "1234567" is too short and gives 0.
int64_t answers::number(const std::string& text) {
    constexpr size_t shortest = 8, longest = 18;
    std::string      digits = text.substr(0, text.find_first_of(",\r\n"));
    bool             good = isPlain(text) && digits.size() >= shortest && digits.size() <= longest && digits.find_first_not_of("0123456789") == digits.npos;
    return good ? std::stoll(digits) : 0;
}

std::string answers::line(const std::string& text, int most) {
    std::string_view rest = text;
    while (!rest.empty() && most-- > 0) letters::next(rest);
    // The cut falls where rest now begins, so no letter of several bytes is split. The dots come
    // on top of the permitted letters.
    std::string cut = text.substr(0, text.size() - rest.size()) + (rest.empty() ? "" : "…");
    std::replace_if(cut.begin(), cut.end(), isControl, ' ');
    return cut;
}

void answers::tellRefusal(const std::string& text, const char* otherwise) { tellPlayer(isPlain(text) && contains(text, "Error") ? trimmed(text) : otherwise); }
