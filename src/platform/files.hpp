#pragma once
#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The one folder that holds all saves. Only plain file names reach it: a name with a slash,
/// a leading dot or a control character throws, so no outside text can steer a path.
/// Contents are bytes. What cannot be done throws a readable text.
///
/// What was written also lies in `copies/`, twice, and only there it counts: a start puts right whatever is not as it was
/// left, and where the disk has no room for that, reading gives what was left all the same. All is for its owner's eyes only.
/// Whoever brings older files back by hand brings their `copies` too, or removes it.
namespace files {

/// For tests and phones; otherwise "hollowmere" among the user's data. The next use is a start.
void                  setFolder(std::filesystem::path folder);
std::filesystem::path folder();
/// For what can be made again at any time; empty if there is none.
std::filesystem::path cacheFolder();
/// The same, as the game comes with it: for reading only.
std::filesystem::path cacheFromBuilding();

bool                       exists(std::string_view name);
std::string                read(std::string_view name);
std::optional<std::string> readIfThere(std::string_view name);
/// Happens whole or not at all, even when the program is killed or the power goes.
/// A full disk throws a text with "Disk full" in it.
void        write(std::string_view name, std::string bytes);
/// Harmless when there is no such file.
void        remove(std::string_view name);
/// No copy holds any longer what the file held before.
void        forgetFormer(std::string_view name);
/// Keeps a damaged file for whoever may mend it; gives the copy's name. The file itself stays.
std::string keepCopy(std::string_view name);

/// What is written and removed while this stands happens with `keep`, all of it at once, or never.
/// Reading sees it before. One at a time.
class Together {
public:
    explicit Together(std::string name);               ///< what belongs together under one name shares one copy
    Together(const Together&) = delete;
    ~Together();
    void keep();

private:
    std::string name;
};

/// What was damaged or gone and is as it was left again.
struct Mended {
    std::vector<std::string>              names;
    std::chrono::system_clock::time_point saved;       ///< when anything was written last
};
/// Compares all files with their copies; tells also of what the start has mended, once.
Mended mend();

/// False while another game has this folder open: what either saves takes the place of what the other did.
bool isOurs();

}
