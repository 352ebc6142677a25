#pragma once
#include "platform/files.hpp"

#include <filesystem>
#include <fstream>

/// A copy of the content, to write in while others read the town's. All paths are relative: it is enough to go there.
/// Stands after the test's world, which has the folder beside it.
class OwnContent {
public:
    OwnContent() {
        create_directory(place);
        copy(home / CONTENT_FOLDER, place / CONTENT_FOLDER, std::filesystem::copy_options::recursive);
        create_directory_symlink(home / "build", place / "build");
        current_path(place);
    }
    OwnContent(const OwnContent&) = delete;
    ~OwnContent() {
        current_path(home);
        remove_all(place);
    }
    static std::filesystem::path write(const std::string& name, const std::string& text) {
        auto file = std::filesystem::path(CONTENT_FOLDER) / name;
        create_directories(file.parent_path());            // git keeps no empty folders
        std::ofstream(file) << text;
        return file;
    }

private:
    const std::filesystem::path home = std::filesystem::current_path(), place = files::folder().string() + "-content";
};
