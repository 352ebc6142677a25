#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

/// A word of a table that is one of these, or none; throws else.
const std::string& oneOf(const std::string& word, const std::vector<std::string>& known);

/// A tab-separated file: a line that names the columns, then one for each thing. Empty lines and those that begin with # say
/// nothing. All rows have as many cells as there are columns.
struct Table {
    std::string                           name, templatePath;
    std::vector<std::string>              columns;
    struct Row {
        int                      line;
        std::vector<std::string> cells;
    };
    std::vector<Row> rows;

    static Table plain(const std::filesystem::path& file);
    /// Its first line names the template of its rows. Kept once read.
    static std::shared_ptr<const Table> read(const std::filesystem::path& file);

    /// Gives the cells of each row. Whatever is thrown over them ends with file and row, as do first `keys` cells that came before.
    void   each(int keys, const std::function<void(const std::vector<std::string>&)>& read) const;
    size_t column(const std::string& name) const;      ///< throws without one
    [[noreturn]] void fail(const Row& row, const std::string& reason) const;
};
