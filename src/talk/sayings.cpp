/*
 * Chooses what somebody says in passing, and turns greetings to the hour. The table of sayings is
 * read once, with its places and speakers checked against the known names, and next then goes
 * through all its rows for each request. A row has to suit speaker, hour, weather and place, and
 * must not have been heard nearby of late. Rows bound to a place win over those that fit anywhere.
 * The speaker's place comes from its own list if it has one, otherwise from where it stands.
 */
#include "talk/sayings.hpp"

#include "core/localize.hpp"
#include "core/string_split.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/voices.hpp"
#include "platform/content/records.hpp"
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

// Cells hold several names parted by "|"; an empty cell gives an empty list, which the rows take
// to mean no restriction.
Words listIn(const std::string& cell) { return cell.empty() ? Words() : StringSplit::Split(cell, "|"); }

/// Where those stand whom no table places.
constexpr std::pair<CharaPlace, const char*> parts[] = {
    {CharaPlace::SchoolIn, "school corridor"}, {CharaPlace::SchoolOut, "yard"},      {CharaPlace::SchoolGround, "yard"}, {CharaPlace::SchoolBaseBall, "yard"},
    {CharaPlace::SchoolGym, "gym"},            {CharaPlace::Yuenchi, "rides"},       {CharaPlace::Shiro, "castle"},      {CharaPlace::Hospital, "hospital"},
    {CharaPlace::Mizuumi, "lake"},             {CharaPlace::Convenience, "shops"},   {CharaPlace::Farm, "farm"},         {CharaPlace::Palace, "palace"},
    {CharaPlace::Zeimusyo, "tax office"},      {CharaPlace::Zeimusyo4F, "tax office"}};
constexpr const char *inClass = "class", *atLunch = "lunch";

struct Street {
    std::string name;
    Vec3        low, high;
};

// Each row gives a name and two corners, as x and z of the low one, then x and z of the high one.
// The low corner must be smaller on both axes, or no position lies within.
const std::vector<Street>& streets() {
    static const auto all = [] {
        std::vector<Street> read;
        Table::plain(CONTENT_FOLDER "/Text/Streets.tsv").each(0, [&](auto& row) { read.push_back({row[0], {toFloat(row[1]), 0, toFloat(row[2])}, {toFloat(row[3]), 0, toFloat(row[4])}}); });
        return read;
    }();
    return all;
}

/// The first one that holds it counts; none out in the country.
Words streetAt(Vec3 position) {
    // Height does not count, and a position exactly on an edge is outside. Where streets overlap,
    // the order of the rows decides.
    for (auto& [name, low, high] : streets())
        if (position.x > low.x && position.z > low.z && position.x < high.x && position.z < high.z) return {name};
    return {};
}

/// All that a row may name: those, the streets, and where bystanders stand.
Words allPlaces() {
    Words all{inClass, atLunch};
    for (auto& [part, place] : parts) all.push_back(place);
    for (auto& street : streets()) all.push_back(street.name);
    auto bystanders = Table::read(CONTENT_FOLDER "/town/bystanders.tsv");
    for (auto& row : bystanders->rows)
        for (auto& place : listIn(row.cells[bystanders->column("Bystander.Where")])) all.push_back(place);
    // unique removes only equal neighbours, so the names have to be sorted first.
    std::ranges::sort(all);
    all.erase(std::unique(all.begin(), all.end()), all.end());
    return all;
}

const std::vector<Saying>& all() {
    static const auto sayings = [] {
        std::vector<Saying> read;
        const Words places = allPlaces();
        Table::plain(CONTENT_FOLDER "/Text/Sayings.tsv").each(0, [&](auto& row) {
            // The cells are place, hours, weather, speakers and then three texts, which is not the
            // order of the members. The hours stay empty here and are filled in below, once they
            // have been read.
            Saying one{listIn(row[0]), listIn(row[3]), {}, oneOf(row[2], Sayings::Weathers), {row[4], row[5], row[6]}};
            for (auto& place : one.places) oneOf(place, places);
            for (auto& speaker : one.speakers) oneOf(speaker, allVoices());
            auto hours = row[1].empty() ? HoursOfDay() : HoursOfDay::read(row[1].c_str());
            // An empty cell means the default hours; one that cannot be read stops the loading
            // with its text in the message.
            if (!hours) throw std::invalid_argument("\"" + row[1] + "\" is no time like 17:30-20:30");
            one.hours = *hours;
            read.push_back(one);
        });
        return read;
    }();
    return sayings;
}
// Reads the table at the start, so that a wrong name in it shows up then and not when somebody
// first opens their mouth.
const ReadAtStart table([] { all(); });

// An empty list shares nothing with any other, so where empty means everybody or everywhere the
// caller must test for it first.
bool share(const Words& some, const Words& others) {
    return std::ranges::any_of(some, [&](auto& one) { return std::ranges::find(others, one) != others.end(); });
}

/// For whom no table says where they are.
Words placeOf(const ChatEvent& speaker) {
    // A list of its own goes before the position, and may hold several places at once.
    if (!speaker.Where.empty()) return speaker.Where.items();
    if (!TownPlaces::here()) return {};
    auto part = std::ranges::find(parts, TownPlaces::now().NowPlace(speaker.object()->position(), true, false), &std::pair<CharaPlace, const char*>::first);
    if (part == std::end(parts)) return streetAt(speaker.object()->position());
    // Only who sits inside the school is in class or at lunch; who stands there is in the
    // corridor.
    if (part->first != CharaPlace::SchoolIn || !does<Sit>(*speaker.object())) return {part->second};
    // Somebody seated at 12:45 is at lunch, at 9:00 in class. The town's hours are used unasked
    // here because next has made sure of them.
    return {HoursOfDay::read("12:30-13:10")->holds(TownHours::now().GameTime) ? atLunch : inClass};
}
}

const std::vector<std::string> Sayings::Weathers{"dry", "rain", "snow", "fog", "rainbow"};

std::string Sayings::next(const ChatEvent& speaker) {
    auto talk = TownTalk::here();
    if (!talk || !TownHours::here()) return "";
    auto  place = placeOf(speaker);
    float time = TownHours::now().GameTime;
    Words roles = speaker.Roles.items();
    if (BodyKinds::isChild(speaker.object())) roles.push_back("small child");           // whom one plays is in no trade
    // Rows without speakers are for those who are neither at work nor small children; these two
    // get only rows that name one of their roles.
    bool  anybody = !speaker.AtWork && !share({"small child"}, roles);                 // who is at work or six has words of their own
    Words fitting, anywhere;
    for (auto& one : all()) {
        bool mine = one.speakers.empty() ? anybody : share(one.speakers, roles);
        if (!mine || !one.hours.holds(time) || !isWeather(one.weather) || (!one.places.empty() && !share(one.places, place))) continue;
        // The text is taken in the current language before the check, so what counts as already
        // said is the wording that would be heard.
        auto& text = one.text[static_cast<size_t>(Localize::CurrentLanguageKey)];
        if (!talk->WasSaid(text, speaker.object()->position())) (one.places.empty() ? anywhere : fitting).push_back(text);
    }
    // With two rows for this place and five for anywhere, one of the two is drawn. The five get
    // their turn only when no row for the place is left.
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

// Finds the row that holds the greeting and takes its word for the hour, so the manner of speaking
// stays: "おはようございます。" becomes "こんにちは。" at 14:00. "こんにちは。" stands in two rows and the first counts,
// so in the morning it becomes "おはよう。". A greeting found in no row comes back unchanged.
std::string Sayings::byHour(const std::string& greeting) {
    constexpr float night = 4 * 3600, late = 10.5f * 3600, evening = 18 * 3600;
    if (!TownHours::here()) return greeting;
    float time = TownHours::now().GameTime;
    // Times are in seconds of the day. Before 4:00 and from 18:00 it is evening, from 4:00
    // morning, from 10:30 day: 9:00 is 32400, less than 37800, and so gives part 0.
    int   part = time < night || time >= evening ? 2 : time < late ? 0 : 1;
    for (auto& hello : hellos)
        if (std::ranges::find(hello, greeting) != std::end(hello)) return hello[part];
    return greeting;
}

// Without a weather manager only "" and "dry" hold, as neither rain nor snow can be found. A word
// that is none of these never holds.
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
