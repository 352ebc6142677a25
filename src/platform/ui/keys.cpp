/*
 * Translates keys into the buttons and axes of a table that is read once. `down` and `up` keep the
 * set of held keys and note each change in `came` or `went`, which the questions then look up.
 * `nextFrame` empties those two, so it belongs after a frame's questions and before the next
 * frame's keys.
 */
#include "platform/ui/keys.hpp"

#include "platform/content/records.hpp"
#include "platform/ui/rows.hpp"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace {

struct Meaning {
    std::string name;
    float       push = 0;                      ///< 0: a button
    std::string where;                         ///< file and row
};

std::map<std::string, std::vector<Meaning>> readMeanings() {
    std::map<std::string, std::vector<Meaning>> meanings;
    eachRow(CONTENT_FOLDER "/interface/keys.txt", [&](std::istringstream& in, const std::string& where) {
        std::string key;
        Meaning meaning;
        // The third word may be missing; `push` then stays 0 and the row means a button.
        if (!(in >> key >> meaning.name)) throw std::runtime_error(where + ": a key and a name are wanted");
        in >> meaning.push;
        meaning.where = where;
        // Words end at spaces, so a name with a space is written with an underscore: "page_up"
        // becomes "page up".
        for (auto* name : {&key, &meaning.name}) std::replace(name->begin(), name->end(), '_', ' ');
        // A key may stand in several rows and then means all of them.
        meanings[key].push_back(meaning);
    });
    return meanings;
}

const auto& meanings() {
    static const auto all = readMeanings();
    return all;
}
const ReadAtStart table([] { meanings(); });

const std::vector<Meaning>& meaningsOf(const std::string& key) {
    static const std::vector<Meaning> none;
    auto known = meanings().find(key);
    return known == meanings().end() ? none : known->second;
}

}

void KeyBoard::check(bool (*isThere)(const std::string& key)) {
    // `does[0]` exists, because an entry is made only to add a meaning to it.
    for (auto& [key, does] : meanings())
        if (!isThere(key)) throw std::runtime_error(does[0].where + ": no keyboard has \"" + key + '"');
}

void KeyBoard::down(const std::string& key) {
    if (downNow.insert(key).second)            // a held key repeats itself
        came.insert(key);
}

void KeyBoard::up(const std::string& key) {
    // A key that was not known to be down does not count as released.
    if (downNow.erase(key)) went.insert(key);
}

void KeyBoard::nextFrame() {
    came.clear();
    went.clear();
}

bool KeyBoard::any(const Keys& keys, const std::string& button) {
    for (const std::string& key : keys)
        for (const Meaning& meaning : meaningsOf(key))
            if (meaning.push == 0 && meaning.name == button) return true;
    return false;
}

float KeyBoard::push(const std::string& axis) const {
    // Opposite keys cancel out, and two keys for the same direction push no harder than one.
    float push = 0;
    for (const std::string& key : downNow)
        for (const Meaning& meaning : meaningsOf(key))
            if (meaning.name == axis) push += meaning.push;
    return std::clamp(push, -1.f, 1.f);
}
