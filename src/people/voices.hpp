#pragma once
#include "people/personality.hpp"

#include <string>
#include <vector>

class ChatEvent;

// As whom people talk in passing: content/Text/Sayings.tsv has lines for each of these.

const std::vector<std::string>& allVoices();

/// By school, age and trade, which stands in what they are called or do; and whether they are at work.
void giveVoice(ChatEvent& speech, std::string called, int age, bool pupil);

std::string greetingOf(Personality who);
