#pragma once
#include <cstdlib>

#include "platform/files.hpp"
#include "platform/secrets.hpp"

/// An empty save folder of the test's own, gone with it. Secrets stay in the test too.
struct SaveFolder {
    SaveFolder() {
        const std::filesystem::path memory = "/dev/shm";   // where flushing costs nothing
        std::string place = ((exists(memory) ? memory : std::filesystem::temp_directory_path()) / "hollowmere-XXXXXX").string();
        if (!mkdtemp(place.data())) throw std::runtime_error("No room for tests in " + place);
        files::setFolder(place);
        secrets::startWith(false);
    }
    SaveFolder(const SaveFolder&) = delete;
    ~SaveFolder() {
        std::error_code none;
        std::filesystem::remove_all(files::folder(), none);
    }
};
