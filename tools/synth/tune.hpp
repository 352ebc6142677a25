#pragma once
#include "texts.hpp"

class Line;

/// A tune's lines as notes in seconds.
Sound readTune(Line& header, std::vector<Line>& body, const std::map<std::string, Instrument>& instruments);
