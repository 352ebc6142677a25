#pragma once
#include <filesystem>
#include <string>
#include <string_view>

/// The one folder that holds all saves. Only plain file names reach it: a name with a slash,
/// a leading dot or a control character throws, so no outside text can steer a path.
/// Contents are bytes. What cannot be done throws a readable text.
namespace files {

/// For tests and phones; otherwise "hollowmere" among the user's data.
void                  setFolder(std::filesystem::path folder);
std::filesystem::path folder();
/// For what can be made again at any time; empty if there is none.
std::filesystem::path cacheFolder();
/// The same, as the game comes with it: for reading only.
std::filesystem::path cacheFromBuilding();

bool        exists(std::string_view name);
std::string read(std::string_view name);
/// Happens whole or not at all, even when the program is killed or the power goes.
/// A full disk throws a text with "Disk full" in it.
void        write(std::string_view name, std::string_view bytes);
/// Harmless when there is no such file.
void        remove(std::string_view name);
/// Keeps a damaged file for whoever may mend it; gives the copy's name. The file itself stays.
std::string keepCopy(std::string_view name);

}
