#pragma once
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

class Object;

/// How a kind of vehicle drives and sounds, as its file in content/vehicles/ says.
class Handling {
public:
    static const Handling* of(const std::string& thing);       ///< none if no file names it; not thread safe

    /// Sets the fields of all components that the file names. A fault throws with file, line and reason.
    void apply(Object& vehicle) const;
    /// Whoever tunes it sees it in the next second: the driven car asks now and then.
    static void refresh(Object& vehicle, const std::string& thing);

private:
    struct Line {
        int         number;
        std::string component, field, value;
    };
    void read();

    std::filesystem::path           path_;
    std::filesystem::file_time_type written_;
    std::vector<std::string>        things_;
    std::vector<Line>               lines_;
    friend struct HandlingFiles;
};
