#pragma once
#include "events/event_guest.hpp"
#include "events/open_hours.hpp"
#include "platform/component.hpp"
#include "town/chara_place.hpp"

#include <set>

/// Something that happens at one place of the town at its hours: a notice, guests who come while the player is near, and
/// trophies for whoever gets the better of them. What happens stands in content/scenes/events, a file an event.
class TimedEvent : public Component {
public:
    OpenHours   Hours;
    Vec3        PlaceFrom, PlaceTo;                    ///< the box in which the player is near
    CharaPlace  Place = CharaPlace::None, NotPlace = CharaPlace::None;         ///< or the part of town instead
    std::string Notice;                                ///< none: one finds it by chance
    TrophyID    Trophy = TrophyID::None;               ///< what one wins here otherwise than by knocking guests out
    bool        IsFight = false;                       ///< left out while enemies are off
    float       Pause = 0.1f;                          ///< seconds from guest to guest
    std::vector<EventGuest>  Cast;

    bool Started = false, Noticed = false;
    std::vector<Ref<Object>> Guests;                   ///< in the cast's order; none: gone

    explicit TimedEvent(int slot = 1) : slot_(slot) {}                 ///< of the two frame slots in which it looks after them

    bool isOn() const;                                 ///< these are its hours
    virtual void CharacterBeginCheck();                ///< called once in a while
    virtual void CharacterHide();

    void onWake() override;
    void onStep() override;                            ///< only while the guests are there

protected:
    bool playerIsNear() const;
    bool isBeaten(TrophyID trophy) const;
    Ref<Object> guest(const std::string& who) const;   ///< the first with that body, if it is there

    virtual void open() {}                             ///< the place is made ready
    virtual void close() {}
    virtual bool stays(const Object&) const { return false; }          ///< though its time is over
    virtual void onWon() {}

private:
    bool    allWon() const;
    void    announce();
    void    award();
    Routine CharacterShow();
    Routine makeUp(TrophyID trophy);

    std::set<TrophyID> beaten_;                        // who has had enough this time
    int           slot_, turn_ = 0;
    RoutineHandle coming_;
};
