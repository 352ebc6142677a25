/*
 * Derives the roles somebody talks in from their description, age and schooling, and offers the
 * list of roles and a greeting by personality. giveVoice adds to the ChatEvent it is handed, and
 * trades come before old age because being at work decides whether somebody talks as a
 * grandparent.
 */
#include "people/voices.hpp"

#include "platform/contains.hpp"
#include "talk/chat_event.hpp"

namespace {
/// What somebody is called, and as whom they talk then.
struct Voice { std::string called, as; };
// The words to find must be in small letters, as giveVoice lowers the description before it
// searches.
const std::vector<Voice> trades{
    {"teacher", "teacher"}, {"nurse", "nurse"}, {"police", "police officer"}, {"tax office", "tax officer"}, {"cook", "cook"}, {"gardener", "gardener"},
    {"caretaker", "caretaker"}, {"lifeguard", "lifeguard"}, {"samurai", "samurai"}, {"palace guard", "palace guard"}, {"singer", "singer"},
    {"guitarist", "guitarist"}, {"drummer", "drummer"}, {"seller", "seller"}, {"chef", "chef"}, {"clerk", "clerk"}, {"librarian", "librarian"},
    {"doctor", "doctor"}, {"priest", "priest"}, {"shrine maiden", "priest"}, {"sister at the chapel", "sister"}, {"principal", "teacher"}, {"fire captain", "firefighter"},
    {"of the palace", "host"}, {"castle retainer", "host"}};
const std::vector<Voice> leisure{{"tourist", "tourist"}, {"fan", "fan"}, {"office worker", "office worker"}, {"mother", "parent"}, {"father", "parent"}};
}

// Built on the first call and kept, so the reference stays valid. Roles shared by several entries,
// such as priest or parent, appear more than once.
const std::vector<std::string>& allVoices() {
    static const auto all = [] {
        std::vector<std::string> voices{"pupil", "small child", "young", "grandparent"};
        for (auto* some : {&trades, &leisure})
            for (auto& one : *some) voices.push_back(one.as);
        return voices;
    }();
    return all;
}

void giveVoice(ChatEvent& speech, std::string called, int age, bool pupil) {
    // tolower needs a value that fits an unsigned char; bytes of Japanese text could be negative
    // as plain char.
    std::ranges::transform(called, called.begin(), [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    pupil |= called.starts_with("school");
    if (pupil) speech.Roles.add("pupil");
    if (age < 12) speech.Roles.add("small child");
    else if (age < 30) speech.Roles.add("young");
    // Several trades may match, and each adds its role.
    if (!pupil)
        for (auto& trade : trades)
            if (contains(called, trade.called)) {
                speech.Roles.add(trade.as);
                speech.AtWork = true;
            }
    // Matched at the start only: "grandmother" is no "mother", and "infant" no "fan".
    for (auto& one : leisure)
        if (called.starts_with(one.called)) speech.Roles.add(one.as);
    // A principal of 62 talks as a teacher and not as a grandparent.
    if (age >= 60 && !speech.AtWork) speech.Roles.add("grandparent");
    // Looks for the word itself, not the role: a principal has the teacher's role but does not
    // count here.
    speech.ForCatAtSchool = speech.ForChildAtSchool = pupil || contains(called, "teacher");
}

/// From gloomy to quarrelsome.
std::string greetingOf(Personality who) {
    // Indexed by the order of Personality, so a new value there needs an entry at the same place
    // here.
    constexpr const char* greetings[] = {"...?", "こんにちは。", "Hi.", "Hello!", "Hello!", "何か用？"};
    return greetings[static_cast<int>(who)];
}
