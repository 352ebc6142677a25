#include "talk/sayings.hpp"

#include "core/localize.hpp"
#include "core/string_split.hpp"
#include "core/table_text_loader.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "town/body_kinds.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_talk.hpp"
#include "ui/canvas_weather_manager.hpp"

#include <algorithm>

namespace {
using Words = std::vector<std::string>;

struct Saying {
    Words       places, speakers;                      // none: everywhere, everybody
    HoursOfDay  hours;
    std::string weather;
    Words       text;                                  // by language
};

Words listIn(const std::string& cell) { return cell.empty() ? Words() : StringSplit::Split(cell, "|"); }

const std::vector<Saying>& all() {
    static const auto sayings = [] {
        std::vector<Saying> read;
        auto table = TableTextLoader::LoadRecords("Text/Sayings").value();
        for (auto& row : table) {
            Saying one{listIn(row[0]), listIn(row[3]), {}, row[2], {row[4], row[5], row[6]}};
            auto hours = row[1].empty() ? HoursOfDay() : HoursOfDay::read(row[1].c_str());
            if (!hours)
                throw std::runtime_error("content/Text/Sayings.tsv: \"" + row[1] + "\" is no time like 17:30-20:30, at \"" + row[4] + '"');
            one.hours = *hours;
            read.push_back(one);
        }
        return read;
    }();
    return sayings;
}

bool share(const Words& some, const Words& others) {
    return std::ranges::any_of(some, [&](auto& one) { return std::ranges::find(others, one) != others.end(); });
}

struct Street {
    std::string name;
    Vec3        low, high;
};

/// The first one that holds it counts; none out in the country.
Words streetAt(Vec3 position) {
    static const auto streets = [] {
        std::vector<Street> read;
        auto table = TableTextLoader::LoadRecords("Text/Streets").value();
        for (auto& row : table) read.push_back({row[0], {std::stof(row[1]), 0, std::stof(row[2])}, {std::stof(row[3]), 0, std::stof(row[4])}});
        return read;
    }();
    for (auto& [name, low, high] : streets)
        if (position.x > low.x && position.z > low.z && position.x < high.x && position.z < high.z) return {name};
    return {};
}

/// For whom no table says where they are.
Words placeOf(const ChatEvent& speaker) {
    if (!speaker.Where.empty()) return speaker.Where.items();
    if (!TownPlaces::here()) return {};
    switch (TownPlaces::now().NowPlace(speaker.object()->position(), true, false)) {
    case CharaPlace::SchoolIn: return {does<Sit>(*speaker.object()) ? "class" : "school corridor"};
    case CharaPlace::SchoolOut: case CharaPlace::SchoolGround: case CharaPlace::SchoolBaseBall: return {"yard"};
    case CharaPlace::SchoolGym: return {"gym"};
    case CharaPlace::Yuenchi: return {"rides"};
    case CharaPlace::Shiro: return {"castle"};
    case CharaPlace::Hospital: return {"hospital"};
    case CharaPlace::Mizuumi: return {"lake"};
    case CharaPlace::Convenience: return {"shops"};
    case CharaPlace::Farm: return {"farm"};
    case CharaPlace::Palace: return {"palace"};
    case CharaPlace::Zeimusyo: case CharaPlace::Zeimusyo4F: return {"tax office"};
    default: return streetAt(speaker.object()->position());
    }
}
}

std::string Sayings::next(const ChatEvent& speaker) {
    auto talk = TownTalk::here();
    if (!talk || !TownHours::here()) return "";
    auto  place = placeOf(speaker);
    float time = TownHours::now().GameTime;
    Words roles = speaker.Roles.items();
    if (BodyKinds::isChild(speaker.object())) roles.push_back("small child");           // whom one plays is in no trade
    bool  anybody = !speaker.AtWork && !share({"small child"}, roles);                 // who is at work or six has words of their own
    Words fitting, anywhere;
    for (auto& one : all()) {
        bool mine = one.speakers.empty() ? anybody : share(one.speakers, roles);
        if (!mine || !one.hours.holds(time) || !isWeather(one.weather) || (!one.places.empty() && !share(one.places, place))) continue;
        auto& text = one.text[static_cast<size_t>(Localize::CurrentLanguageKey)];
        if (!talk->WasSaid(text, speaker.object()->position())) (one.places.empty() ? anywhere : fitting).push_back(text);
    }
    auto& choice = fitting.empty() ? anywhere : fitting;
    return choice.empty() ? "" : choice[static_cast<size_t>(Chance::range(0, static_cast<int>(choice.size())))];
}

/// In the morning, by day and in the evening.
static const std::string hellos[][3] = {
    {"おはよう。", "こんにちは。", "こんばんは。"},
    {"おはようございます。", "こんにちは。", "こんばんは。"},
    {"おはよう！", "Hello!", "こんばんは！"},
    {"Good morning, everyone!", "Hello, everyone!", "Hello, everyone!"},
};

bool Sayings::isHello(const std::string& greeting) {
    return std::ranges::any_of(hellos, [&](auto& hello) { return std::ranges::find(hello, greeting) != std::end(hello); });
}

std::string Sayings::byHour(const std::string& greeting) {
    constexpr float night = 4 * 3600, late = 10.5f * 3600, evening = 18 * 3600;
    if (!TownHours::here()) return greeting;
    float time = TownHours::now().GameTime;
    int   part = time < night || time >= evening ? 2 : time < late ? 0 : 1;
    for (auto& hello : hellos)
        if (std::ranges::find(hello, greeting) != std::end(hello)) return hello[part];
    return greeting;
}

bool Sayings::isWeather(const std::string& weather) {
    if (weather.empty()) return true;
    auto sky = CanvasWeatherManager::Instance;
    bool rain = sky && sky->RainObj, snow = sky && sky->SnowObj;
    if (weather == "dry") return !rain && !snow;
    if (weather == "rain") return rain;
    if (weather == "snow") return snow;
    if (weather == "fog") return sky && (sky->FogDistance > 0 || sky->RealFogDistance > 0);
    return weather == "rainbow" && sky && sky->RainbowObj;
}
