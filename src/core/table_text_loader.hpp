#pragma once
#include <optional>
#include <string>
#include <vector>

/// Turns text resources into rows of fields.
struct TableTextLoader {
    using Row = std::vector<std::string>;
    using Table = std::vector<Row>;

    static Table SharedRows;                                   ///< the names of all characters, row = roster id - 1

    /// `","` inside a line stands for a full-width comma. Splits `text` if it is given, else the resource.
    static std::optional<Table> LoadCommaRows(const std::string& path, const std::string* text = nullptr);
    static std::optional<Table> LoadTabRows(const std::string& path, const std::string* text = nullptr);
    /// The rows below the heading, each at least as wide as it.
    static std::optional<Table> LoadRecords(const std::string& path);
    static void                 LoadTabRowsShared(const std::string& path);
};
