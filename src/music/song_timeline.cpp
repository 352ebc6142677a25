/*
 * Turns the tables of the shows folder into cues that LiveMusicManager runs on the beat. Each row
 * goes through cueOf, which reads the time, the line, the mouth shapes and a list of actions.
 * actionOf checks the words of an action and returns a function that holds the values read and
 * waits for a show, so a misspelt word throws on reading and not in the middle of a song.
 * SongTimeline::of keeps one timeline for each song name.
 */
#include "music/song_timeline.hpp"

#include "music/live_music_manager.hpp"
#include "platform/content/data_file.hpp"
#include "platform/content/records.hpp"
#include "platform/registry.hpp"

#include <filesystem>
#include <map>
#include <sstream>

using Words = std::vector<std::string>;
using Does = std::function<void(LiveMusicManager&)>;

static float number(const std::string& word) {
    size_t read = 0;
    float  value = std::stof(word, &read);
    // stof stops at the first character it cannot use: of "1.2x" it reads three out of four, which
    // is refused here.
    if (read != word.size()) throw std::invalid_argument("'" + word + "' is no number");
    return value;
}

static int lamp(const std::string& word) {
    // The third material has no number here; the action "subs" switches it.
    if (word != "0" && word != "1") throw std::invalid_argument("there is no light '" + word + "'");
    return word[0] - '0';
}

/// "1.2x" is so many times the singer's speed.
static std::function<float(const LiveMusicManager&)> speed(const std::string& word) {
    if (!word.ends_with('x')) return [value = number(word)](auto&) { return value; };
    // Multiplied when the cue runs, not on reading: after "vocalist 0.9", "band 1.2x" gives 1.08.
    // Actions run from left to right, so the singer's speed has to stand before those that build
    // on it.
    return [factor = number(word.substr(0, word.size() - 1))](auto& show) { return factor * show.VocalSpeed(); };
}

template<class T> static T choice(const std::string& word, const std::map<std::string, T>& choices) {
    auto found = choices.find(word);
    if (found == choices.end()) throw std::invalid_argument("nobody knows '" + word + "'");
    return found->second;
}

using Show = LiveMusicManager;
using OneLamp = void (Show::*)(int);

// The player is a template argument because Action::read is a plain function pointer, which a
// lambda with captures does not fit.
template<Show::Player who> static Does player(const Words& w) {
    return [value = speed(w[0])](Show& show) { show.SetPlayerSpeed(who, value(show)); };
}

// actionOf compares the number of words with wants before it calls read, so a reader may index up
// to wants - 1 unchecked.
struct Action {
    size_t wants;                                      ///< words behind its name
    Does (*read)(const Words& words);
};
static const std::map<std::string, Action> actions{
    {"song", {2, [](const Words& w) -> Does { return [tempo = number(w[0]), beats = number(w[1])](Show& show) { show.SetMeter(tempo, static_cast<int>(beats)); }; }}},
    {"title", {1, [](const Words& w) -> Does { return [key = w[0]](Show& show) { show.ShowTitle(key); }; }}},
    {"clear", {0, [](const Words&) -> Does { return [](Show& show) { show.ShowLine(""); }; }}},
    {"colour", {4, [](const Words& w) -> Does {
         return [i = lamp(w[0]), r = number(w[1]), g = number(w[2]), b = number(w[3])](Show& show) { show.SetStageLightColor(i, r, g, b); };
     }}},
    {"cone", {2, [](const Words& w) -> Does {
         auto set = choice<OneLamp>(w[1], {{"narrow", &Show::SetStageConeNarrow}, {"mid", &Show::SetStageConeMid}, {"wide", &Show::SetStageConeWide}});
         return [i = lamp(w[0]), set](Show& show) { (show.*set)(i); };
     }}},
    {"texture", {2, [](const Words& w) -> Does {
         auto set = choice<OneLamp>(w[1], {{"full", &Show::SetStageTexFull}, {"dim", &Show::SetStageTexDim}});
         return [i = lamp(w[0]), set](Show& show) { (show.*set)(i); };
     }}},
    {"divide", {2, [](const Words& w) -> Does {
         auto set = choice<OneLamp>(w[1], {{"on", &Show::SetStageDivideOn}, {"off", &Show::SetStageDivideOff}});
         return [i = lamp(w[0]), set](Show& show) { (show.*set)(i); };
     }}},
    {"subs", {1, [](const Words& w) -> Does {
         return [on = choice<bool>(w[0], {{"on", true}, {"off", false}})](Show& show) { show.SetStageLightSubs(on); };
     }}},
    {"vocalist", {1, [](const Words& w) -> Does { return [value = number(w[0])](Show& show) { show.SetVocalSpeed(value); }; }}},
    {"guitar", {1, player<Show::Guitar>}}, {"bass", {1, player<Show::Bass>}}, {"synthe", {1, player<Show::Synthe>}}, {"drums", {1, player<Show::Drum>}},
    {"band", {1, [](const Words& w) -> Does { return [value = speed(w[0])](Show& show) { show.SetBandSpeed(value(show)); }; }}},
    {"audience", {1, [](const Words& w) -> Does { return [value = speed(w[0])](Show& show) { show.SetAudienceSpeed(value(show)); }; }}},
};

static Does actionOf(const std::string& text) {
    std::istringstream in(text);
    std::string        name, word;
    Words              words;
    in >> name;
    while (in >> word) words.push_back(word);
    auto known = actions.find(name);
    if (known == actions.end()) throw std::invalid_argument("nobody knows '" + name + "'");
    if (words.size() != known->second.wants) throw std::invalid_argument("'" + name + "' wants " + std::to_string(known->second.wants) + " words");
    return known->second.read(words);
}

/// "sa ku ra no4": a sound lasts half a beat unless it says for how many quarters of one.
static std::vector<MouthKana> mouthOf(const std::string& text) {
    std::vector<MouthKana> mouth;
    std::istringstream     in(text);
    for (std::string word; in >> word;) {
        size_t digits = std::min(word.find_first_of("0123456789"), word.size());
        // Each sound is repeated once for every quarter of a beat: "sa ku ra no4" gives 2 + 2 + 2
        // + 4 = 10 entries.
        int    lasts = digits == word.size() ? 2 : std::stoi(word.substr(digits));
        mouth.insert(mouth.end(), static_cast<size_t>(lasts), enumNamed<MouthKana>(word.substr(0, digits)));
    }
    return mouth;
}

static SongTimeline::Cue cueOf(const Words& cells) {
    SongTimeline::Cue cue;
    char dot = 0, end = 0;
    std::istringstream at(cells[0]);
    // "12.3.2" is bar 12, beat 3, quarter 2. Anything but blanks after the third number makes it
    // fail, as does a missing one.
    if (!(at >> cue.bar >> dot >> cue.beat >> dot >> cue.quarter) || at >> end) throw std::invalid_argument("'" + cells[0] + "' is no bar.beat.quarter");
    cue.line = cells[1];
    cue.mouth = mouthOf(cells[2]);
    std::istringstream all(cells[3]);
    for (std::string one; std::getline(all, one, ',');) cue.actions.push_back(actionOf(one));
    return cue;
}

const SongTimeline* SongTimeline::of(const std::string& song) {
    static std::map<std::string, std::unique_ptr<SongTimeline>> all;
    // The entry is made, empty, before the file is looked for, so a song without a table is looked
    // for on the disk only once. It is filled after the last row, so nobody gets half a timeline.
    auto [known, fresh] = all.try_emplace(song);
    std::filesystem::path file = std::string(CONTENT_FOLDER "/shows/") + song + ".tsv";
    if (!fresh || !std::filesystem::exists(file)) return known->second.get();
    auto timeline = std::make_unique<SongTimeline>();
    auto table = Table::read(file);
    table->each(0, [&](auto& row) { timeline->cues.push_back(cueOf(row)); });
    known->second = std::move(timeline);
    return known->second.get();
}

// Reads the tables at the start, so that a wrong word shows before anybody sings. The map of
// actions is built by then, as statics of one file are built from top to bottom.
static const ReadAtStart tables([] {
    for (auto& song : std::filesystem::directory_iterator(CONTENT_FOLDER "/shows"))
        if (song.path().extension() == ".tsv") SongTimeline::of(song.path().stem());
});
