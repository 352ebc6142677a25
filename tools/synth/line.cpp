#include "line.hpp"

#include <cmath>
#include <stdexcept>

Line::Line(std::string place, std::string_view text, std::string_view signs) : place(std::move(place)) {
    bool inside = false;
    for (char c : text) {
        bool sign = signs.find(c) != signs.npos, blank = c == ' ' || c == '\t' || c == '\r';
        if (!blank && (sign || !inside)) words.emplace_back();
        if (!blank) words.back() += c;
        inside = !blank && !sign;
    }
}

static std::optional<double> numberIn(const std::string& text) {
    if (auto key = keyOf(text)) return hertzOf(*key);
    // Digits and one point only: the library would also take "nan", "inf" and "0x10".
    if (text.find_first_not_of("0123456789.") != text.npos || text.find_first_of("0123456789") == text.npos ||
        text.find('.') != text.rfind('.'))
        return {};
    return std::stod(text);
}

bool Line::comes(std::string_view word, size_t ahead) const {
    return at + ahead < words.size() && words[at + ahead] == word;
}

bool Line::take(std::string_view word) {
    bool found = comes(word);
    at += found;
    return found;
}

std::string Line::next(const char* wanted) {
    if (!more()) fail(std::string("the line ends where ") + wanted + " should stand");
    return words[at++];
}

bool Line::numberComes() const {
    return more() && numberIn(words[at]);
}

double Line::number(const char* wanted) {
    std::string word = next(wanted);
    if (auto value = numberIn(word)) return *value;
    fail("'" + word + "' stands where " + wanted + " should");
}

int Line::count(const char* wanted) {
    double value = number(wanted);
    if (value < 1 || value > 1e6 || value != std::floor(value)) fail(std::string(wanted) + " must be a whole number from 1");
    return int(value);
}

int Line::key(const char* wanted) {
    std::string word = next(wanted);
    if (auto key = keyOf(word)) return *key;
    fail("'" + word + "' stands where " + wanted + " should");
}

void Line::finish() const {
    if (more()) fail("'" + words[at] + "' means nothing here");
}

void Line::fail(const std::string& why) const {
    throw std::runtime_error(place + ": " + why);
}

std::optional<int> keyOf(std::string_view note) {
    static constexpr std::string_view steps = "C D EF G A B";
    if (note.size() < 2 || note.size() > 3 || note[0] == ' ' || note.back() < '0' || note.back() > '9')
        return {};
    size_t step = steps.find(note[0]);
    char   sign = note.size() == 3 ? note[1] : ' ';
    if (step == steps.npos || (sign != ' ' && sign != '#' && sign != 'b'))
        return {};
    return int(step) + (sign == '#') - (sign == 'b') + 12 * (note.back() - '0');
}

double hertzOf(int key) {
    return 440 * std::exp2((key - 57) / 12.);
}
