#pragma once
#include "events/event_guest.hpp"
#include "platform/component.hpp"

/// Brings somebody who always has the same place in town, though no roster knows them.
class EventResident : public Component {
public:
    EventGuest               Guest;
    std::vector<std::string> Parts;                    ///< what they have besides a body, by its type
    Ref<Object>              Body;

    void onStart() override;

private:
    Routine live();
};
