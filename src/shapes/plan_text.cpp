/*
 * Reads the plans of the town from text into lists of lines, kept by plan name. A text is cut into
 * lines and these into words; the first word of a line says whether a name and how many numbers
 * follow, and what is left over is read as options. A fault on any level is caught in
 * PlanTexts::read and thrown again with file and line number. PlanTexts::all loads every plan file
 * at the first call and keeps the result until resources are released.
 */
#include "shapes/plan_text.hpp"

#include "platform/resources.hpp"
#include "platform/whole_text.hpp"

#include <charconv>
#include <filesystem>
#include <set>

using Fault = std::runtime_error;

namespace {

struct Word {
    size_t fewest, most;               ///< numbers after it
    bool   named;
};
// What has to follow the first word of a line: "put" wants a name and then 2 to 4 numbers, "level"
// no name and 5 or 6 numbers.
const std::map<std::string, Word, std::less<>> words = {
    {"ground", {5, 5, false}}, {"slope", {6, 6, false}}, {"box", {6, 6, false}},     {"floor", {5, 5, false}},   {"wall", {6, 6, false}},
    {"roof", {6, 6, false}},   {"stairs", {6, 6, false}}, {"picture", {6, 6, true}}, {"awning", {5, 5, false}},  {"wire", {7, 7, false}},
    {"beam", {7, 7, false}},   {"hills", {7, 7, false}},  {"level", {5, 6, false}},  {"country", {5, 5, false}},
    {"wood", {4, 4, true}},    {"fence", {7, 7, false}}, {"guard", {7, 7, false}},
    {"put", {2, 4, true}},     {"use", {2, 4, true}},    {"point", {2, 4, true}},    {"lamp", {4, 4, false}},    {"solid", {6, 6, false}},
};
// Each of these takes one number. A PlanLine holds its options as views, so they must point at the
// entries of this set, which stay, and not at the word just read, which goes.
const std::set<std::string, std::less<>> options = {"thick", "over", "scale", "step", "soft", "high", "rail", "skirt", "lean", "leans"};
// These stand alone, without a number.
const std::set<std::string, std::less<>> flags = {"bare",  "near",  "inside", "gable", "hip",  "shed", "north", "east",
                                                  "south", "west",  "lying",  "free", "apart", "far", "vary", "groves", "swept"};
const std::map<std::string, Layer, std::less<>> paints = {
    {"tile", Layer::Tile},   {"brick", Layer::Brick},   {"boards", Layer::Boards}, {"plaster", Layer::Plaster}, {"asphalt", Layer::Asphalt},
    {"grass", Layer::Grass}, {"paving", Layer::Paving}, {"plank", Layer::Plank},   {"ripples", Layer::Ripples}, {"plain", Layer::Plain},
    {"water", Layer::Water}, {"lamp", Layer::Lamp},
};

/// The words of one line, parted by blanks; what stands in quotes is one word.
class Line {
public:
    // The words are views into the text, which must outlive the line.
    explicit Line(std::string_view text) {
        for (size_t at = 0; (at = text.find_first_not_of(" \t\r", at)) != text.npos;) {
            bool   quoted = text[at] == '"';
            // "quoted" counts as 1 to step over the quotes: for "a b" in quotes at 0, end is 4 and
            // the word is the 3 characters from 1. An unclosed quote runs to the end of the line.
            size_t end = std::min(quoted ? text.find('"', at + 1) : text.find_first_of(" \t\r", at), text.size());
            words_.push_back(text.substr(at + quoted, end - at - quoted));
            at = end + quoted;
            if (at >= text.size()) break;
        }
    }
    bool        more() const { return next_ < words_.size(); }
    std::string next() {
        if (!more()) throw Fault("the line ends too early");
        return std::string(words_[next_++]);
    }
    // Looks at the next word without taking it. The whole word must be a number, so "3m" is none,
    // and neither is "+3", as from_chars knows no plus sign.
    bool isNumber(float& into) const {
        if (!more()) return false;
        std::string_view word = words_[next_];
        auto [end, fault] = std::from_chars(word.data(), word.data() + word.size(), into);
        return fault == std::errc{} && end == word.data() + word.size();
    }
    // Moves on only when it succeeds, so an optional number can be tried and the word is still
    // there for whoever comes next.
    bool number(float& into) { return isNumber(into) && ++next_; }
    float number() {
        float n;
        if (!number(n)) throw Fault(more() ? "\"" + std::string(words_[next_]) + "\" is no number" : "a number is missing at the end");
        return n;
    }

private:
    std::vector<std::string_view> words_;
    size_t                        next_ = 0;
};

void readOption(PlanLine& it, Line& line) {
    std::string word = line.next();
    if (word[0] == '#') it.tints.push_back({Colour::hex(word.c_str())});
    else if (word[0] == '$' && word.size() == 2 && word[1] > '0' && word[1] <= '9') it.tints.push_back({{}, word[1] - '0'});
    else if (auto paint = paints.find(word); paint != paints.end()) {
        it.paint = paint->second;
        // The number after a paint is optional; if another word follows, it is left for the next
        // option.
        line.number(it.finer);
    } else if (word == "door") {
        float at = line.number(), width = line.number();
        it.openings.push_back({at, width, 0, line.number()});
    } else if (word == "window") {
        // Variables declared in one statement are set from left to right, so their order here is
        // the order of the numbers in the text.
        float at = line.number(), width = line.number(), low = line.number(), high = line.number(), kind = 0;
        line.number(kind);
        // The kind is 0 when left out and wraps at 9, so 10 is the same as 1.
        it.openings.push_back({at, width, low, high, static_cast<int>(kind) % 9});
    } else if (word == "windows") {                      // a row of them
        // "windows 3 1 2 .8 1 2" puts three windows at 1, 3 and 5, each .8 wide and from 1 to 2
        // high.
        float count = line.number(), at = line.number(), step = line.number(), width = line.number(), low = line.number(), high = line.number(), kind = 0;
        line.number(kind);
        for (float i = 0; i < count; i++) it.openings.push_back({at + i * step, width, low, high, static_cast<int>(kind) % 9});
    } else if (word == "row") {
        int   count = static_cast<int>(line.number());
        // The text gives x, z and then perhaps y, while the vector wants y in the middle: "row 4 2
        // 0 1" becomes 4 times (2, 1, 0).
        float x = line.number(), z = line.number(), y = 0;
        line.number(y);
        it.rows.push_back({count, {x, y, z}});
    } else if (word == "as") it.label = line.next();
    else if (word == "hung") it.name = line.next();
    else if (word == "with") it.components.push_back(line.next());
    else if (auto flag = flags.find(word); flag != flags.end()) it.flags.push_back(*flag);
    else if (auto option = options.find(word); option != options.end()) it.options.emplace_back(*option, line.number());
    else throw Fault("\"" + word + "\" is unknown");
}

PlanLine readLine(Line& line) {
    PlanLine it;
    it.word = line.next();
    auto known = words.find(it.word);
    if (known == words.end()) throw Fault("\"" + it.word + "\" is unknown");
    if (known->second.named) it.name = line.next();
    // The count is checked before a number is taken, so one too many stays in the line and is
    // refused by readOption as unknown.
    for (float n; it.numbers.size() < known->second.most && line.number(n);) it.numbers.push_back(n);
    if (it.numbers.size() < known->second.fewest) throw Fault("\"" + it.word + "\" needs " + std::to_string(known->second.fewest) + " numbers");
    while (line.more()) readOption(it, line);
    return it;
}

} // namespace

// If an option is given twice, the first one counts.
float PlanLine::option(const std::string& name, float otherwise) const {
    auto found = std::ranges::find(options, name, &std::pair<std::string_view, float>::first);
    return found == options.end() ? otherwise : found->second;
}

void PlanTexts::read(const std::string& file, std::string_view text) {
    std::vector<PlanLine>* plan = nullptr;
    int                    number = 0;
    // All lines of a file share this one copy of its name.
    auto                   source = std::make_shared<const std::string>(file);
    try {
        for (std::string_view left = text; !left.empty();) {
            number++;
            auto words = left.substr(0, left.find('\n'));
            // The last line may have no line break; the smaller value then keeps the cut inside
            // the text. It must come before the comment is taken off, as it needs the full length.
            left.remove_prefix(std::min(words.size() + 1, left.size()));
            words = words.substr(0, words.find("//"));
            Line line(words);
            if (!line.more()) continue;
            // The word has to stand at the very start; an indented "plan" goes to readLine, which
            // does not know it.
            if (words.starts_with("plan ")) {
                line.next();
                std::string name = line.next();
                auto [place, fresh] = plans_.insert({name, {}});
                if (!fresh) throw Fault("there are two plans \"" + name + "\"");
                if (plan) plan->shrink_to_fit();
                plan = &place->second;
            } else {
                if (!plan) throw Fault("a \"plan\" line must come first");
                plan->push_back(readLine(line));
                plan->back().file = source;
                plan->back().line = number;
            }
        }
    } catch (const std::exception& fault) {
        // The number was raised before the line was read, so it counts from 1 and names the line
        // at fault.
        throw Fault(file + ":" + std::to_string(number) + ": " + fault.what());
    }
}

/// Once the town stands, nobody needs them before the next one is built.
const PlanTexts& PlanTexts::all() {
    static std::unique_ptr<PlanTexts> texts;
    // A static is set once, so the release is registered a single time however often the texts are
    // built anew. References handed out earlier end with that release.
    static const bool joined = (Resources::onRelease([] { texts.reset(); }), true);
    (void)joined;
    if (texts) return *texts;
    auto                  made = std::make_unique<PlanTexts>();
    // The folder is walked in no fixed order; the set sorts the paths, so files are read in the
    // same order each time.
    std::set<std::string> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator(CONTENT_FOLDER "/town"))
        if (entry.path().extension() == ".plan") files.insert(entry.path().string());
    for (auto& file : files) made->read(file, wholeText(file));
    // Kept only when all files are read: after a fault nothing is stored and the next call tries
    // again.
    texts = std::move(made);
    return *texts;
}

const std::vector<PlanLine>& PlanTexts::find(const std::string& name) const {
    auto found = plans_.find(name);
    if (found == plans_.end()) throw Fault("there is no plan \"" + name + "\"");
    return found->second;
}
