#pragma once
#include <nlohmann/json.hpp>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

using Json = nlohmann::ordered_json;

/// A data file, read strictly: a name given twice stops the load, as does anything malformed. Kept once read.
struct DataFile {
    std::string name;                          ///< below content/, for complaints
    Json        json;

    static std::shared_ptr<const DataFile> read(const std::filesystem::path& file);
};

/// A table: the first line names the template of its rows, the second the columns, each further line is a thing.
struct Table {
    std::string                           name, templatePath;
    std::vector<std::string>              columns;
    struct Row {
        int                      line;
        std::vector<std::string> cells;
    };
    std::vector<Row> rows;

    static std::shared_ptr<const Table> read(const std::filesystem::path& file);
};
