#pragma once
#include "platform/ui/stamp.hpp"
#include <string_view>

/// Letters of any language in one line, unhinted, so that a text has the same width at every size.
namespace letters {

/// Chinese shapes for the characters that Japanese draws differently.
void setChinese(bool on);
bool chinese();

/// Takes the next character off the text. Broken bytes read as U+FFFD.
char32_t next(std::string_view& text);
int      count(std::string_view text);

float advance(char32_t letter, bool bold);                 ///< for size 1
float width(std::string_view text, float size, bool bold);

/// Around the pen on the baseline. `shift` moves the letter right by a part of a pixel.
Stamp draw(char32_t letter, float pixels, bool bold, float shift);

}
