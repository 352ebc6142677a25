#pragma once

class SystemManager;

/// What each side of the central manager gives to others: whoever wants only the messages includes
/// `player/town_messages.hpp` and asks `TownMessages::here()`.
template<class Side> class TownSide {
public:
    static Side* here();                               ///< none before and after the main scene
    static Side& now();                                ///< throws where none runs

protected:
    SystemManager& town();                             ///< the other sides; for source files that include the whole manager
    const SystemManager& town() const;
};
