// The account on the game's server: made from a name, renamed, taken along to another device.
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "online/answers.hpp"
#include "online/ovrel_web.hpp"
#include "online/url_manager.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "save/setting_manager.hpp"
#include "ui/button_setting.hpp"

#include <random>

// later() is given the method by name, so this string has to match the ones in ChangeNameID and
// NameChangeCooldown. The bool only carries the initializer, which is run for its side effect.
static const bool calledLater = [] {
    Fields<SettingManager>(typeOf<SettingManager>()).handler("NameChangeCooldown", &SettingManager::NameChangeCooldown);
    return true;
}();

static std::string accounts() { return URLManager::LoginBaseURL + URLManager::LoginURL; }

constexpr size_t shortest = 8;                         // of what one logs in with

// Accepts atLeast to 64 bytes of visible ASCII, '!' to '~'. Spaces, line breaks and the bytes of
// UTF-8 letters fail, which also keeps a newly made id free of the line break that keepAccount
// puts between id and password.
static bool isWord(const std::string& text, size_t atLeast) {
    constexpr size_t longest = 64;
    return text.size() >= atLeast && text.size() <= longest && std::all_of(text.begin(), text.end(), [](char letter) { return letter > ' ' && letter < 127; });
}

static void closeAccountPage() {
    if (auto canvas = CanvasCharaEditManager::Instance) canvas->HideLoginWindow();
}

// Expects the account's fields to be set already, since it shows and saves what they hold. The
// flag true lets SaveSystem write the slot's part too, unless the slot is another's.
static void keep(SettingManager& settings) {
    settings.RefreshSharePropsLoginUI();
    settings.SaveSystem(true);
    if (auto canvas = CanvasCharaEditManager::Instance) canvas->RefreshSharePropsUIs();
}

void SettingManager::RefreshSharePropsLoginUI() {
    auto canvas = CanvasCharaEditManager::Instance;
    if (!canvas) return;
    if (canvas->IDCheckText) canvas->IDCheckText->text = yuaidhi;
    if (canvas->InputHandleName) canvas->InputHandleName->text = handlename;
    canvas->ShowPassword(false);
}

Routine SettingManager::MakeLoginID(std::string name, std::string language) {
    if (!hasService()) co_return;
    OvrelWeb   request(accounts());
    Connecting sign;
    if (!sign) co_return;
    co_await end(start(request.LoginMake(name, language)));
    if (!hasAnswer(request)) co_return;
    // Fields is the number of fields asked for, 4, and no index; field 0 is not used here.
    enum { Id = 1, OpenId, Password, Fields };
    auto given = answers::fields(request.text(), Fields);
    // Asked before the fields are judged, or a maintenance notice would be handled as a refusal.
    if (answers::isPlain(request.text()) && contains(request.text(), "isMente")) {
        tellPlayer("メンテナンス中です。終了までお待ちください。");
        closeAccountPage();
    } else if (given.empty() || !isWord(given[Id], shortest) || !isWord(given[OpenId], 1) || !isWord(given[Password], shortest)) {
        answers::tellRefusal(request.text(), "データが異常です。");
    } else {
        // Assigned only after all three have passed, so a refused answer leaves the former account
        // as it was.
        yuaidhi = given[Id];
        opnyuaidhi = given[OpenId];
        pasu = given[Password];
        handlename = name;
        keep(*this);
        closeAccountPage();
        tellPlayer("アカウント作成完了。");
    }
}

Routine SettingManager::ChangeNameID(std::string name, std::string language) {
    constexpr float cooldown = 10;
    if (!hasService()) co_return;
    if (LoginNameChangeCnt != 0) {
        tellPlayer("You cannot post continuously. Please wait for a while.");
        co_return;
    }
    // Counted before the request goes out, so a failed attempt costs the ten seconds as well. It
    // lasts one round: the handler takes 1 to 0 and does not schedule itself again.
    LoginNameChangeCnt = 1;
    later("NameChangeCooldown", cooldown);
    OvrelWeb   request(accounts());
    Connecting sign;
    if (!sign) co_return;
    co_await end(start(request.LoginChangeIDName(name, language, yuaidhi, pasu)));
    if (!hasAnswer(request)) co_return;
    closeAccountPage();
    if (answers::agrees(request.text())) {
        handlename = name;
        keep(*this);
        tellPlayer("名前変更完了しました。");
    } else answers::tellRefusal(request.text());
}

void SettingManager::NameChangeCooldown() {
    constexpr float again = 10;
    // Takes one off and comes back in ten seconds while something is left; a count of 3 would
    // block for three rounds.
    if (LoginNameChangeCnt > 0 && --LoginNameChangeCnt > 0) later("NameChangeCooldown", again);
}

Routine SettingManager::Login() {
    auto canvas = CanvasCharaEditManager::Instance;
    if (!canvas || !canvas->IDInput || !canvas->PassInput || !hasService()) co_return;
    // Copied before the wait, so that typing meanwhile cannot change which id and password are
    // stored after the answer.
    std::string id = canvas->IDInput->text, password = canvas->PassInput->text;
    if (id.size() < shortest || password.size() < shortest) {
        ButtonSetting::PlayButtonSoundBu();
        tellPlayer(id.empty() || password.empty() ? "内容が書かれていません。" : "入力内容に異常があります。");
        co_return;
    }
    OvrelWeb   request(accounts());
    Connecting sign;
    if (!sign) co_return;
    co_await end(start(request.Login("", "", id, password)));
    if (!hasAnswer(request)) co_return;
    constexpr size_t openId = 1, name = 2, fields = 3;
    auto given = answers::fields(request.text(), fields);
    // The test for empty has to come first, because given[openId] may be read only when there are
    // fields.
    if (given.empty() || !isWord(given[openId], 1)) {
        if (contains(request.text(), "Error")) closeAccountPage();
        answers::tellRefusal(request.text(), "データが異常です。");
    } else {
        yuaidhi = id;
        opnyuaidhi = given[openId];
        pasu = password;
        handlename = given[name];
        keep(*this);
        closeAccountPage();
        tellPlayer("ログイン完了しました。");
    }
}

std::string SettingManager::RandomIdString(int count) {
    constexpr std::string_view letters = "0123456789abcdefghijklmnopqrstuvwxyz";
    std::random_device         chance;
    std::string                text;
    // Both bounds are inclusive, hence size minus one: 0 to 35 for 36 letters. A count of 0 or
    // less gives an empty text.
    for (int i = 0; i < count; i++) text += letters[std::uniform_int_distribution<size_t>(0, letters.size() - 1)(chance)];
    return text;
}
