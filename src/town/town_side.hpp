#pragma once
#include "platform/ref.hpp"

class Component;
class SystemManager;

/// What each side of the central manager gives to others: whoever wants only the messages includes
/// `town/town_messages.hpp` and asks `TownMessages::here()`.
template<class Side> class TownSide {
public:
    static Ref<Side> here();                           ///< none before and after the main scene
    static Side& now();                                ///< throws where none runs
    Component&   hub();                                ///< the manager itself, for what runs later

protected:
    SystemManager& town();                             ///< for source files that include the whole manager
};
