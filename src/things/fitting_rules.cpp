/*
 * Works out where a thing lies by running through a table's rules in order. fit() has read()
 * reload the table if its file has a new time, then applies what each rule says whose cases are
 * met. take() parses a whole table before it replaces the rules, so a bad edit leaves the old ones
 * in force.
 */
#include "things/fitting_rules.hpp"

#include "core/string_split.hpp"
#include "platform/content/table.hpp"
#include "platform/log.hpp"

#include <algorithm>
#include <sstream>
#include <stdexcept>

// What stands before the star must open the word; the rest of the pattern is then tried at each
// later position, the end included, so `Desk*` also fits "Desk".
static bool matches(std::string_view pattern, std::string_view word) {
    size_t star = pattern.find('*');
    if (star == pattern.npos) return pattern == word;
    if (!word.starts_with(pattern.substr(0, star))) return false;
    for (size_t from = star; from <= word.size(); from++)
        if (matches(pattern.substr(star + 1), word.substr(from))) return true;
    return false;
}

bool FittingRules::meets(const Words& wanted, const Words& known) {
    if (wanted.empty()) return true;
    // The first word decides for the whole cell: `!Cat|Dog` is met by neither "Cat" nor "Dog", but
    // is met when nothing is known.
    bool none = wanted[0].starts_with('!');
    for (auto& one : wanted)
        for (auto& word : known)
            if (matches(std::string_view(one).substr(one.starts_with('!') ? 1 : 0), word)) return !none;
    return none;
}

void FittingRules::Write::on(Vec3& value) const {
    if (kind == '=') value = by;
    else if (kind == '+') value += by;
    else if (kind == '*') value = value * by;
}

FittingRules::Write FittingRules::written(const std::string& cell) {
    if (cell.empty()) return {};
    bool  marked = cell[0] == '+' || cell[0] == '*';
    Write write{marked ? cell[0] : '=', {}};
    std::istringstream numbers(cell.substr(marked));
    std::vector<float> all;
    for (float number; numbers >> number;) all.push_back(number);
    // `+5` becomes '+' with (5, 5, 5), and `1 2` is refused. The test for the end catches `1, 2,
    // 3`, where reading stops at the comma and would pass for a single number.
    if (!numbers.eof() || (all.size() != 1 && all.size() != 3)) throw std::invalid_argument("\"" + cell + "\" is neither one number nor three");
    write.by = all.size() == 1 ? Ones * all[0] : Vec3{all[0], all[1], all[2]};
    return write;
}

void FittingRules::read() {
    std::filesystem::path path = CONTENT_FOLDER "/" + table_ + ".tsv";
    std::error_code none;
    auto changed = std::filesystem::last_write_time(path, none);
    if (changed == changed_) return;
    // Noted before reading, so that a broken table is logged once for each change and not at each
    // question.
    changed_ = changed;

    try {
        take(Table::plain(path));
    } catch (const std::runtime_error& problem) {
        if (rules_.empty()) throw;
        logError(problem.what());                      // somebody is tuning: the old rules hold on
    }
}

void FittingRules::take(const Table& table) {
    std::vector<Rule> rules;
    for (auto& row : table.rows) {
        Rule rule;
        for (size_t i = 0; i < row.cells.size(); i++) try {
            auto& column = table.columns[i];
            auto& cell = row.cells[i];
            if (column == "by") rule.by = cell;
            else if (column == "at") rule.at = written(cell);
            else if (column == "turn") rule.turn = written(cell);
            else if (column == "size") rule.size = written(cell);
            else rule.cases.push_back(cell.empty() ? Words() : StringSplit::Split(cell, "|"));
        } catch (const std::invalid_argument& problem) {
            // Caught here, where the row is known; read() handles runtime_error, and
            // std::invalid_argument is none.
            table.fail(row, problem.what());
        }
        rules.push_back(std::move(rule));
    }
    if (rules.empty()) throw std::runtime_error(table.name + " has no rules");
    rules_ = std::move(rules);
    columns_ = table.columns;
}

Fit FittingRules::fit(Case known) {
    read();
    std::vector<const Words*> facts;                   // in the order of the table's columns
    static const Words nothing;
    // Skips the same four columns as take(), so facts[i] and rule.cases[i] belong to one column. A
    // column the caller says nothing about meets only empty and `!` cells.
    for (auto& column : columns_) {
        if (column == "by" || column == "at" || column == "turn" || column == "size") continue;
        auto fact = std::find_if(known.begin(), known.end(), [&](auto& one) { return one.first == column; });
        facts.push_back(fact == known.end() ? &nothing : &fact->second);
    }
    Fit fit;
    for (auto& rule : rules_) {
        bool met = true;
        for (size_t i = 0; met && i < facts.size(); i++) met = meets(rule.cases[i], *facts[i]);
        if (!met) continue;
        if (!rule.by.empty()) fit.by = rule.by;
        rule.at.on(fit.at);
        rule.turn.on(fit.turn);
        // Size starts at 1, so `2` and then `*1 2 1` end at (2, 4, 2).
        rule.size.on(fit.size);
    }
    return fit;
}
