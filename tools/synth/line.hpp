#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The words of one line, taken one after another.
/// What does not belong there stops the reading with file, line and reason.
class Line {
public:
    /// Each of `signs` stands as a word of its own, also inside others: "1100@.06" is three words.
    Line(std::string place, std::string_view text, std::string_view signs = "");

    bool        more() const { return at < words.size(); }
    bool        comes(std::string_view word, size_t ahead = 0) const;
    bool        take(std::string_view word);        ///< whether it came next; then it is gone
    std::string next(const char* wanted);
    bool        numberComes() const;
    double      number(const char* wanted);         ///< plain, or the frequency of a note
    int         count(const char* wanted);          ///< a whole number from 1
    int         key(const char* wanted);            ///< a note, in semitones above C0
    void        finish() const;                     ///< fails if anything is left

    [[noreturn]] void fail(const std::string& why) const;

private:
    std::string              place;                 // "effects.txt, line 12"
    std::vector<std::string> words;
    size_t                   at = 0;
};

std::optional<int> keyOf(std::string_view note);    ///< "F#4" in semitones above C0
double             hertzOf(int key);
