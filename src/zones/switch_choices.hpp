#pragma once

class SystemManager;
enum class SentakuKind;

/// What an option does that was chosen at a switch: from 1, as the choice lists them. Other choices do nothing here.
void chosenAtSwitch(SystemManager& town, SentakuKind kind, int option);
