#pragma once
#include "platform/maths.hpp"

#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

struct Table;

/// Where something lies below what holds it. Centimetres and degrees, as rules have them.
struct Fit {
    std::string by;                                    ///< which place of the body, or which point of the thing in the hand
    Vec3        at, turn, size{1, 1, 1};
};

/// Ordered rules of a table: its first columns name cases, the last ones say what happens to things there.
/// A case is met when any word known of it fits; several are parted by "|", `*` stands for any letters, a first `!` for
/// none of them, and an empty cell for all. Later rules go on from what earlier ones said: `1 2 3` sets, `+1 2 3` adds
/// and `*1 2 3` multiplies; one number is meant for all three. content/looks/README.md has examples.
///
/// A changed table counts from the next question on, while the game runs.
class FittingRules {
public:
    explicit FittingRules(std::string table) : table_(std::move(table)) {}

    using Words = std::vector<std::string>;
    using Case = std::initializer_list<std::pair<std::string_view, Words>>;    ///< what is known, by column
    Fit fit(Case known);

private:
    struct Write {
        char kind = 0;                                 ///< '=', '+' or '*'; 0 for nothing
        Vec3 by;
        void on(Vec3& value) const;
    };
    struct Rule {
        std::vector<Words> cases;                      ///< by column
        std::string        by;
        Write              at, turn, size;
    };

    void read();
    void take(const Table& table);
    static Write written(const std::string& cell);
    static bool  meets(const Words& wanted, const Words& known);

    std::string              table_;
    std::vector<std::string> columns_;
    std::vector<Rule>        rules_;
    std::filesystem::file_time_type changed_{};
};
