#include "core/localize.hpp"
#include "core/table_text_loader.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_manager.hpp"
#include "town/town_hours.hpp"

static const Register<ChatManager> type("ChatManager", [](Fields<ChatManager>& it) { it.field("Jimaku", &ChatManager::Jimaku); });

// Lines that everybody says. All are keys; content/Text/SmallTalk.tsv has a chat between two in each row.

namespace {
constexpr float Noon = 43'200;

const TableTextLoader::Table& smallTalk() {
    static const auto rows = [] {
        auto table = TableTextLoader::LoadTabRows("Text/SmallTalk").value_or(TableTextLoader::Table());
        if (!table.empty()) table.erase(table.begin());                // the columns' names
        return table;
    }();
    return rows;
}

const std::vector<std::string> monologues = {"早く帰りたい。", "授業だるい。", "勉強楽しい！", "おなかすいた。", "眠いけどがんばろ。",
    "ビーフ・ウェリントン食べたい。", "ミレリーゲ・アラ・パンナ・コン・イ・ブロッコリ食べたい。", "お昼に何食べようかな。", "夕飯に何食べようかな。"};
const std::vector<std::string> goodMeal = {"Munch munch... Delicious!", "うん、おいしい！", "おいしゅうございます", "あー、幸せ！", "生きててよかった！"};
const std::vector<std::string> goodDrink = {"Gulp gulp...Delicious!", "うん、おいしい！", "おいしゅうございます", "あー、幸せ！", "生きててよかった！"};
const std::vector<std::string> badMeal = {"他のにすればよかった", "なぜこれを選んだ？"};

std::string oneOf(const std::vector<std::string>& keys) { return Localize::FindChat(at(keys, Chance::range(0, static_cast<int>(keys.size())))); }
}

const std::vector<std::string> ChatEvent::Aisatus = {"じゃあね。", "バイバイ。", "さよなら。", "お疲れー。"};

std::string ChatEvent::GetChatZatudan(int row, int part) {
    auto& lines = at(smallTalk(), row);
    return part < static_cast<int>(lines.size()) ? Localize::FindChat(lines[part]) : "";
}
std::string ChatEvent::GetChatZatudanWeather(int row) {
    auto& lines = at(smallTalk(), row);
    return lines.size() > 3 ? lines[3] : "";
}
int         ChatEvent::GetChatZatudanMax() { return static_cast<int>(smallTalk().size()); }
std::string ChatEvent::GetChatHitorigoto(int row) { return Localize::FindChat(at(monologues, row)); }
int         ChatEvent::GetChatHitorigotoMax() { return static_cast<int>(monologues.size()); }

std::string ChatManager::GetEatGood(int) { return oneOf(goodMeal); }
std::string ChatManager::GetEatBad(int) { return oneOf(badMeal); }
std::string ChatManager::GetEatNotBad(int) { return Localize::FindChat("思ったよりもいい"); }
std::string ChatManager::GetDrinkGood(int) { return oneOf(goodDrink); }

std::string ChatManager::GetAisatuCat(int sex) const {
    if (Chance::range(0, 3) == 0) return "何この猫？";
    if (sex == 0) return "エサはやらんぞ。俺は犬派だ。";
    bool afternoon = TownHours::here() && TownHours::now().GameTime > Noon;
    return afternoon ? "猫ちゃん、元気？" : "猫ちゃん、おはよう。";
}

std::string ChatManager::GetAisatuChild(int sex) const {
    if (Chance::range(0, 3) == 0) return "君、迷子かな？";
    return sex == 0 ? "ここは小学生が来るところじゃねえぞ。" : "何で小学生が学校にいるの？";
}
