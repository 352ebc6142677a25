/*
 * Reads JSON files and tab-separated tables below the content folder and turns their faults into
 * exceptions that name the file, and for rows the line. Both read functions go through keep, so a
 * path is parsed once and then shared as a constant; Table::plain reads anew each time. readRows
 * makes all rows as wide as the header, and each and column rely on that.
 */
#include "platform/content/data_file.hpp"

#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>

static std::string nameOf(const std::filesystem::path& file) {
    return std::filesystem::relative(file, CONTENT_FOLDER).string();
}

static std::string contentsOf(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error(nameOf(file) + " cannot be read");
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

// The library drops a name given twice without a word, so they are counted while it reads.
static Json parseStrictly(const std::string& text, const std::string& name) {
    // One set of names for each object that is open at the moment, the innermost last. So {"a":
    // {"a": 1}} passes, while {"a": 1, "a": 2} throws.
    std::vector<std::set<std::string>> open;
    auto watch = [&](int, Json::parse_event_t event, Json& parsed) {
        if (event == Json::parse_event_t::object_start) open.emplace_back();
        if (event == Json::parse_event_t::object_end) open.pop_back();
        if (event == Json::parse_event_t::key && !open.back().insert(parsed.get<std::string>()).second)
            throw std::runtime_error(name + ": " + parsed.dump() + " is given twice");
        return true;
    };
    try {
        // The last two arguments let malformed text throw and allow comments in the files. Only
        // parse errors are caught below; the complaint about a name given twice has its file
        // already.
        return Json::parse(text, watch, true, true);
    } catch (const Json::parse_error& failure) {
        throw std::runtime_error(name + ": " + failure.what());
    }
}

template<class Kept, class Make> static std::shared_ptr<const Kept> keep(const std::filesystem::path& file, Make make) {
    // Each kept type has a map of its own. The key is the path as it was spelled, so two spellings
    // of one file are read twice. When make throws, the entry stays null and the next call tries
    // again.
    static std::map<std::string, std::shared_ptr<const Kept>> all;
    auto& one = all[file.string()];
    if (!one) one = std::make_shared<const Kept>(make());
    return one;
}

std::shared_ptr<const DataFile> DataFile::read(const std::filesystem::path& file) {
    return keep<DataFile>(file, [&] { return DataFile{nameOf(file), parseStrictly(contentsOf(file), nameOf(file))}; });
}

const std::string& oneOf(const std::string& word, const std::vector<std::string>& known) {
    // An empty word counts as none and passes. The result is the caller's own string, not the one
    // in the list, so it lives only as long as that.
    if (word.empty() || std::find(known.begin(), known.end(), word) != known.end()) return word;
    std::string all;
    for (auto& one : known) all += (all.empty() ? "" : ", ") + one;
    throw std::invalid_argument("\"" + word + "\" is none of " + all);
}

static std::vector<std::string> cellsOf(const std::string& line) {
    std::vector<std::string> cells;
    // getline reports no empty cell after the last tab. With one more tab "a" followed by a tab
    // gives two cells, "a" and an empty one, as it should.
    std::istringstream       rest(line + "\t");
    for (std::string cell; std::getline(rest, cell, '\t');) cells.push_back(cell);
    return cells;
}

// number is the line on which the column names stand: 1 in a plain table, 2 below a template's
// path. It goes up for skipped lines too, so that a row's line is the one an editor shows.
static void readRows(Table& table, std::istream& lines, int number) {
    std::string line;
    std::getline(lines, line);
    table.columns = cellsOf(line);
    if (std::set(table.columns.begin(), table.columns.end()).size() != table.columns.size())
        throw std::runtime_error(table.name + ": a column is given twice");
    while (std::getline(lines, line)) {
        number++;
        if (line.empty() || line[0] == '#') continue;
        Table::Row row{number, cellsOf(line)};
        if (row.cells.size() > table.columns.size()) table.fail(row, "more cells than columns");
        // Cells left out at the end become empty ones, so any column's index is good for any row.
        row.cells.resize(table.columns.size());
        table.rows.push_back(std::move(row));
    }
}

Table Table::plain(const std::filesystem::path& file) {
    Table table;
    table.name = nameOf(file);
    std::istringstream lines(contentsOf(file));
    readRows(table, lines, 1);
    return table;
}

std::shared_ptr<const Table> Table::read(const std::filesystem::path& file) {
    return keep<Table>(file, [&] {
        Table table;
        table.name = nameOf(file);
        std::istringstream lines(contentsOf(file));
        std::getline(lines, table.templatePath);
        readRows(table, lines, 2);
        return table;
    });
}

void Table::each(int keys, const std::function<void(const std::vector<std::string>&)>& read) const {
    std::set<std::vector<std::string>> known;
    for (auto& row : rows) try {
        // There must be at least as many columns as keys. With two keys "a, b" and "a, c" may both
        // stand, a second "a, b" throws; with 0 keys nothing is compared. Empty cells count as
        // values like others.
        std::vector<std::string> key(row.cells.begin(), row.cells.begin() + keys);
        if (keys > 0 && !known.insert(key).second) throw std::runtime_error("\"" + key.back() + "\" is there twice");
        read(row.cells);
    } catch (const std::exception& fault) {
        std::string reason = fault.what();
        // A reason that begins with the table's name has its place already and would get it twice.
        if (reason.starts_with(name)) throw;
        fail(row, reason);
    }
}

size_t Table::column(const std::string& wanted) const {
    auto found = std::find(columns.begin(), columns.end(), wanted);
    if (found == columns.end()) throw std::runtime_error(name + ": there is no column " + wanted);
    return static_cast<size_t>(found - columns.begin());
}

void Table::fail(const Row& row, const std::string& reason) const { throw std::runtime_error(name + ":" + std::to_string(row.line) + ": " + reason); }
