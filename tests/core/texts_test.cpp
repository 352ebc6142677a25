#include "core/invoker.hpp"
#include "core/localize_string.hpp"
#include "core/localize_ui.hpp"
#include "core/string_buffer.hpp"
#include "core/string_split.hpp"
#include "core/table_text_loader.hpp"
#include "platform/device.hpp"
#include "platform/ui/images.hpp"
#include "save/tagged_file.hpp"
#include "tests/test_world.hpp"

#include <array>
#include <climits>
#include <map>
#include <set>

// ---- Building texts ----

TEST(StringBuffer, WritesNumbersAsPeopleDo) {
    struct { float number; const char* text; } cases[] = {
        {0, "0"}, {1.5f, "1.5"}, {2, "2"}, {.001f, "0.001"}, {-.25f, "-0.25"}, {12.3f, "12.3"}, {1234567, "1234567"}, {INFINITY, "inf"},
    };
    for (auto [number, text] : cases) EXPECT_EQ(StringBuffer().Append(number).ToString(), text);
    EXPECT_EQ(StringBuffer().Append(-45).Append(0).Append(INT_MIN).ToString(), "-450-2147483648");
}

TEST(StringBuffer, ReplacesFromTheLeftAndKeepsWhatDoesNotFit) {
    StringBuffer text(4);
    text.Set("aaa b aa");
    EXPECT_EQ(text.Replace("aa", "c").ToString(), "ca b c");
    EXPECT_EQ(text.Replace("c", "").ToString(), "a b ");
    EXPECT_EQ(text.Replace("", "x").ToString(), "a b ");
    EXPECT_TRUE(text.IsModified(3));
    EXPECT_FALSE(text.IsModified(3));
}

TEST(TableText, SplitsAtCommasAndAtTabs) {
    std::string commas = "key,\"Hello\",\"World\",\r\n\nlast\ttab\n";
    auto rows = *TableTextLoader::LoadCommaRows("", &commas);
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[0], (TableTextLoader::Row{"key", "\"Hello，World\"", ""}));
    EXPECT_EQ(rows[1], TableTextLoader::Row{""});
    EXPECT_EQ(rows[2], TableTextLoader::Row{"last\ttab"});
    EXPECT_FALSE(TableTextLoader::LoadTabRows("Text/NoSuchTable"));
}

// ---- Three languages ----

class Languages : public testing::Test {
protected:
    void speak(LanguageKey language) { Localize::CurrentLanguageKey = language; }
    /// What is written and what is said, each in English, Japanese and Chinese.
    std::vector<std::array<std::string, 3>> everyText() {
        std::vector<std::array<std::string, 3>> all;
        for (int table = 0; table < static_cast<int>(WordTable::ButtonLabel); table++)
            for (auto& word : words->Table(static_cast<WordTable>(table))) all.push_back({word.English, word.Japanese, word.ChineseS});
        auto sayings = TableTextLoader::LoadRecords("Text/Sayings").value();
        for (auto& row : sayings) all.push_back({row[4], row[5], row[6]});
        return all;
    }
    TestWorld     town;
    Ref<Localize> words = town.add<Localize>("Localize");
};

TEST_F(Languages, AWordWithoutTranslationStaysItself) {
    words->AddDataMethod(Localize::DataFormat::Json, WordTable::Chat,
                         R"({"words": [{"Key": "門", "English": "Gate\\n1", "Japanese": ""}, {"Key": "門", "English": "second"}]})");
    EXPECT_EQ(Localize::FindChat("門"), "Gate\n1");
    speak(LanguageKey::Japanese);
    EXPECT_EQ(Localize::FindChat("門"), "門");
    speak(LanguageKey::ChineseS);
    EXPECT_EQ(Localize::FindChat("門"), "門");           // not the English text
    EXPECT_EQ(Localize::FindCloth("制服"), "校服");
    EXPECT_EQ(Localize::FindKey("no such word"), "no such word");
}

/// Places, things and clothes have their names in several tables.
TEST_F(Languages, ANameIsTheSameInEveryTable) {
    using enum WordTable;
    std::map<std::string, const Localize::Word*> known;
    int twice = 0;
    for (auto table : {Word, ButtonName, Shop, Cloth})
        for (auto& word : words->Table(table)) {
            auto [first, isNew] = known.emplace(word.Key, &word);
            if (isNew || first->second->English != word.English) continue;
            twice++;
            EXPECT_EQ(first->second->Japanese, word.Japanese) << word.Key;
            EXPECT_EQ(first->second->ChineseS, word.ChineseS) << word.Key;
        }
    EXPECT_GT(twice, 50);
}

TEST_F(Languages, LabelsAreDeciphered) {
    EXPECT_EQ(Localize::FindLabel("11"), "Choose a song");
    speak(LanguageKey::Japanese);
    EXPECT_EQ(Localize::FindLabel("11"), "歌をえらぶ");
    words->AddDataMethod(Localize::DataFormat::Json, WordTable::ButtonLabel, R"({"words": [{"Key": "bad", "Japanese": "no cipher"}]})");
    EXPECT_EQ(Localize::FindLabel("bad"), "");
}

TEST_F(Languages, LabelsOnScreenFollowTheLanguage) {
    auto label = makeObject("Label");
    label->add<Text>()->text = "制服";
    auto dic = label->add<LocalizeDic>();
    dic->SetType(WordTable::Cloth);
    dic->ChangeText();
    LocalizeString kept("<Day >");
    kept.Refresh();
    EXPECT_EQ(label->get<Text>()->text, "School uniform");
    speak(LanguageKey::Japanese);
    Localize::RefreshLocalizeDics();
    Localize::RefreshLocalizeStrs();
    EXPECT_EQ(label->get<Text>()->text, "制服");
    EXPECT_EQ(kept.Data, " ");
    label->destroyNow();
    Localize::RefreshLocalizeDics();
    EXPECT_TRUE(Localize::ChangedLocalizeDics.empty());
}

TEST_F(Languages, TheDevicesLanguageCountsUntilOneIsChosen) {
    struct { const char* device; LanguageKey starts; } cases[] = {
        {"Japanese", LanguageKey::Japanese}, {"Chinese", LanguageKey::English}, {"English", LanguageKey::English},
    };
    for (auto [name, starts] : cases) {
        device().language = name;
        words->onWake();
        EXPECT_EQ(Localize::CurrentLanguageKey, starts) << name;
    }
    speak(LanguageKey::ChineseS);
    Localize::SaveCurrentLanguage();
    speak(LanguageKey::English);
    words->onWake();
    EXPECT_EQ(Localize::CurrentLanguageKey, LanguageKey::ChineseS);
}

TEST_F(Languages, WhateverIsSaidInTownIsTranslated) {
    int said = 0;
    for (auto table : {"Text/SmallTalk", "Text/Overheard", "Text/Topics", "Text/Replies", "town/crowd", "town/bystanders", "timetables/entries"}) {
        auto rows = TableTextLoader::LoadTabRows(table).value();
        for (auto& row : rows)
            for (auto& cell : row)
                for (auto& line : StringSplit::Split(cell, "|")) {
                    if (line.find("\xe3") == line.npos) continue;        // no kana, so nobody says it
                    EXPECT_NE(Localize::FindChat(line), line) << table;
                    said++;
                }
    }
    EXPECT_GT(said, 250);
}

TEST_F(Languages, EveryTextHasAllThree) {
    for (int table = 0; table <= static_cast<int>(WordTable::ButtonLabel); table++)
        for (auto& word : words->Table(static_cast<WordTable>(table)))
            EXPECT_FALSE(word.Key.empty() || word.English.empty() || word.Japanese.empty() || word.ChineseS.empty()) << table << " " << word.Key;
}

TEST_F(Languages, NobodyTalksAboutAnotherWeather) {
    int said = 0;
    auto rows = TableTextLoader::LoadTabRows("Text/SmallTalk").value();
    for (auto& row : rows) {
        std::string weather = row.size() > 3 ? row[3] : "", all;
        for (auto& cell : row) all += cell;
        bool rain = all.find("雨") != all.npos, snow = all.find("雪") != all.npos;
        said += rain || snow;
        EXPECT_FALSE((rain && weather == "snow") || (snow && weather == "rain") || ((rain || snow) && weather == "dry")) << all;
    }
    EXPECT_GT(said, 0);
}

/// Left is left in all three, and red red: of what excludes each other a translation names no other than the English text.
TEST_F(Languages, SayTheSame) {
    struct Sense { const char* english; std::initializer_list<const char*> others; };
    static const std::initializer_list<Sense> opposites[] = {
        {{"left", {"左"}}, {"right", {"右"}}},
        {{"boy boys man men male", {"男"}}, {"girl girls woman women female", {"女"}}},
        {{"red", {"赤", "红"}}, {"blue", {"青", "蓝"}}, {"green", {"緑", "绿"}}, {"yellow", {"黄"}}, {"white", {"白"}}, {"black", {"黒", "黑"}}, {"orange", {"オレンジ", "橙", "橘"}}, {"pink", {"ピンク", "粉"}}, {"purple", {"紫"}}},
        {{"north", {"北"}}, {"south", {"南"}}, {"east", {"東", "东"}}, {"west", {"西"}}},
        {{"spring", {"春"}}, {"summer", {"夏"}}, {"autumn", {"秋"}}, {"winter", {"冬"}}},
        {{"rain", {"雨"}}, {"snow", {"雪"}}},
        {{"open", {"開", "开", "営業中", "营业中"}}, {"closed", {"閉", "关", "準備中", "休業", "休息"}}},
        {{"hot", {"熱", "暑", "热"}}, {"cold", {"冷", "寒"}}},
        {{"monday", {"月曜", "周一"}}, {"tuesday", {"火曜", "周二"}}, {"wednesday", {"水曜", "周三"}}, {"thursday", {"木曜", "周四"}}, {"friday", {"金曜", "周五"}}, {"saturday", {"土曜", "周六"}}, {"sunday", {"日曜", "周日"}}},
        {{"cat cats raccoon", {"猫", "ネコ"}}, {"dog dogs", {"犬", "イヌ", "狗"}}, {"horse horses", {"馬", "马"}}, {"pig pigs", {"豚", "ブタ", "猪"}}, {"cow cows", {"牛", "ウシ"}}, {"sheep lamb lambs", {"羊", "ヒツジ"}}},
        {{"faster", {"速", "快"}}, {"slower", {"遅", "慢"}}},
        {{"nearer closer", {"近"}}, {"farther further", {"遠", "远"}}},
        {{"inside in", {"内", "里"}}, {"outside", {"外"}}},
    };
    int found = 0;
    for (auto& [original, japanese, chinese] : everyText()) {
        std::string english = " ";
        for (char letter : original) english += std::isalpha(static_cast<unsigned char>(letter)) ? static_cast<char>(std::tolower(letter)) : ' ';
        english += ' ';
        auto says = [&](const Sense& one) { return std::ranges::any_of(StringSplit::Split(one.english, " "), [&](auto& name) { return english.find(' ' + name + ' ') != english.npos; }); };
        for (auto& senses : opposites) {
            if (std::ranges::none_of(senses, says)) continue;
            found++;
            for (auto& text : {japanese, chinese}) {
                auto means = [&](const Sense& one) { return std::ranges::any_of(one.others, [&](auto* name) { return text.find(name) != text.npos; }); };
                EXPECT_TRUE(std::ranges::none_of(senses, means) || std::ranges::any_of(senses, [&](auto& one) { return says(one) && means(one); })) << original << " / " << text;
            }
        }
    }
    EXPECT_GT(found, 300);
}

/// Full hours are written without their minutes, and digits also as wide as letters.
static std::set<int> numbersIn(std::string text) {
    for (int digit = 0; digit < 10; digit++)
        for (std::string wide = "\xef\xbc" + std::string(1, static_cast<char>(0x90 + digit)); text.find(wide) != text.npos;) text.replace(text.find(wide), 3, 1, static_cast<char>('0' + digit));
    std::set<int> all;
    for (size_t at = 0; (at = text.find_first_of("123456789", at)) != text.npos; at = text.find_first_not_of("0123456789", at)) all.insert(std::atoi(text.c_str() + at));
    return all;
}

TEST_F(Languages, NameTheSameHoursAndPrices) {
    int found = 0;
    for (auto& [english, japanese, chinese] : everyText())
        for (auto& text : {japanese, chinese}) {
            auto wanted = numbersIn(english), there = numbersIn(text);
            if (wanted.empty() || there.empty()) continue;               // "for two"
            if (text.find("晚上") != text.npos)              // nine in the evening is 21:00
                for (int hour = 11; hour > 0; hour--)
                    if (there.contains(hour)) there.insert(hour + 12);
            found++;
            EXPECT_TRUE(std::ranges::includes(there, wanted)) << english << " / " << text;
        }
    EXPECT_GT(found, 500);
}

// ---- Real time ----

TEST(Invoker, CallsGoOnWhileTheGameIsPaused) {
    TestWorld town;
    int calls = 0;
    Time::setScale(0);
    Invoker::InvokeDelayed([&] {
        calls++;
        Invoker::InvokeDelayed([&] { calls += 10; }, 0);
    }, .12f);
    town.frames(2);
    EXPECT_EQ(calls, 0);
    town.frames(2);
    EXPECT_EQ(calls, 1);
    town.frames(2);
    EXPECT_EQ(calls, 11);
    Time::setScale(1);
}
