#pragma once
#include <string>

class Object;
class SystemManager;
enum class ActionSwitchType;
enum class SentakuKind;

// What the Action button does at a switch, a door or a ride: `TownPrompts` says at which.

bool        worksAtSwitch(ActionSwitchType kind, const Object& thing);          ///< whether it has all that this needs
std::string wordsAtSwitch(ActionSwitchType kind, const Object& thing);
std::string wordsToGetOff(ActionSwitchType kind);      ///< the key of what one reads while on it
void        pressedAtSwitch(SystemManager& town);
/// What an option does that was chosen there: from 1, as the choice lists them. Other choices do nothing here.
void        chosenAtSwitch(SystemManager& town, SentakuKind kind, int option);
void        playSwitchSound(const std::string& name);
