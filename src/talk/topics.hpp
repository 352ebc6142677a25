#pragma once
#include "platform/list.hpp"

#include <string>

class CharacterStatus;

/// What one can say to somebody, and what they answer: content/Text/Topics.tsv and Replies.tsv.
namespace topics {

/// Two kind ones, a third or a small request, and two cheeky ones. All are keys.
List<std::string> offered();

/// `who` answers `player` by personality, mood and liking; both like each other more or less for it.
void answer(CharacterStatus& who, CharacterStatus& player, const std::string& topic);

}
