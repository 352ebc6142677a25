#pragma once
#include "waves.hpp"

/// Writes one side, or left and right, as Ogg Vorbis.
void writeOgg(const std::filesystem::path& file, const std::vector<Samples>& sides);
