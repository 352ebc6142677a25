#pragma once
#include "platform/content/table.hpp"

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
