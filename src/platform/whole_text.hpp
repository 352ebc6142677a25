#pragma once
#include <filesystem>
#include <string>

/// All that a file holds; empty if it cannot be read.
std::string wholeText(const std::filesystem::path& file);
