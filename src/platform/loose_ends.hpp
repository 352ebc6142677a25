#pragma once
#include <string>

/// Names typed by hand connect clips, buttons and code. One that leads nowhere is told once; what waits for something
/// that is not built yet stands in `content/waiting.tsv` and is passed over.
void leadsNowhere(const std::string& kind, const std::string& name);
