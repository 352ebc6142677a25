/*
 * Copies a file's bytes unchanged, line ends included, into one string.
 */
#include "platform/whole_text.hpp"

#include <fstream>
#include <sstream>

std::string wholeText(const std::filesystem::path& file) {
    std::ostringstream text;
    text << std::ifstream(file, std::ios::binary).rdbuf();
    return std::move(text).str();
}
