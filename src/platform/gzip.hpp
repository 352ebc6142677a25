#pragma once
#include <string>
#include <string_view>

std::string gzip(std::string_view bytes);
/// Throws on damaged data, and as soon as more comes out than `most` bytes:
/// a few kilobytes from outside could otherwise fill the memory.
std::string gunzip(std::string_view packed, size_t most = 16 << 20);
