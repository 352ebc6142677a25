#include "core/localize.hpp"
#include "core/needs_text.hpp"
#include "platform/content/records.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_manager.hpp"
#include "talk/sayings.hpp"
#include "town/town_hours.hpp"

static const Register<ChatManager> type("ChatManager", [](Fields<ChatManager>& it) { it.field("Jimaku", &ChatManager::Jimaku); });

// Lines that everybody says. All are keys; content/Text/SmallTalk.tsv has a chat between two in each row.

namespace {
constexpr float Noon = 43'200;

const std::vector<std::vector<std::string>>& smallTalk() {
    static const auto rows = [] {
        std::vector<std::vector<std::string>> all;
        Table::plain(CONTENT_FOLDER "/Text/SmallTalk.tsv").each(2, [&](auto& row) {
            oneOf(row[3], Sayings::Weathers);
            for (int i = 0; i < 3; i++)
                if (!row[i].empty()) needsText(WordTable::Chat, row[i]);
            all.push_back(row);
        });
        return all;
    }();
    return rows;
}
const ReadAtStart table([] { smallTalk(); });

const std::vector<std::string> monologues = {"早く帰りたい。", "授業だるい。", "勉強楽しい！", "おなかすいた。", "眠いけどがんばろ。",
    "ビーフ・ウェリントン食べたい。", "ミレリーゲ・アラ・パンナ・コン・イ・ブロッコリ食べたい。", "お昼に何食べようかな。", "夕飯に何食べようかな。"};
const std::vector<std::string> goodMeal = {"Munch munch... Delicious!", "うん、おいしい！", "おいしゅうございます", "あー、幸せ！", "生きててよかった！"};
const std::vector<std::string> goodDrink = {"Gulp gulp...Delicious!", "うん、おいしい！", "おいしゅうございます", "あー、幸せ！", "生きててよかった！"};
const std::vector<std::string> badMeal = {"他のにすればよかった", "なぜこれを選んだ？"};

std::string oneOf(const std::vector<std::string>& keys) { return Localize::FindChat(at(keys, Chance::range(0, static_cast<int>(keys.size())))); }
}

const std::vector<std::string> ChatEvent::Aisatus = {"じゃあね。", "バイバイ。", "さよなら。", "お疲れー。"};

std::string ChatEvent::GetChatZatudan(int row, int part) {
    auto& line = at(at(smallTalk(), row), part);
    return line.empty() ? "" : Localize::FindChat(line);
}
std::string ChatEvent::GetChatZatudanWeather(int row) { return at(smallTalk(), row)[3]; }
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
