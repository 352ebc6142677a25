#pragma once
#include "platform/ref.hpp"

#include <string>
#include <vector>

class Object;

/// What all missions do alike. Texts are keys of the word table.
namespace mission {
void say(const std::string& key, float seconds, const std::string& after = "");
void sound(const char* name);
void count(const std::string& title, int done, int most);
void endCount();
void sendAway(std::vector<Ref<Object>>& all);          ///< and the list is empty

/// An arrow over the player that leads to the nearest of them who has not had enough.
class WayTo {
public:
    void show(const std::vector<Ref<Object>>& all);    ///< in every frame; none if there is nobody, or the nearest one stands beside the player
private:
    Ref<Object> arrow_;
};
}
