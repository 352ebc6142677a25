#pragma once
#include "events/event_guest.hpp"
#include "npc/special_ai.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "town/town_hours.hpp"

/// Where one of those whom no timetable knows is about from hour to hour, and what they do there. content/town/bystanders.tsv
/// has them all; they are in the world only while the player is near.
class Bystander : public Component {
public:
    std::vector<int> Who;                              ///< of content/people/cast.tsv: one who is not about already
    float       Near = 50;                             ///< metres; in rooms less, as nobody sees them from further away
    bool        Sits = false;                          ///< on the seat that stands there
    std::string Says, Holds, HoldsLeft;                ///< a greeting of its own; things by their kinds
    List<std::string>        Where;                    ///< the place by which it finds what to say, of content/Text/Sayings.tsv
    std::vector<std::string> Does;                     ///< motions, one after the other, over and over
    List<Ref<Object>>        Walks;                    ///< round these places
    SpecialAITimetable       Day = SpecialAITimetable::None;           ///< or does what that timetable says
    Ref<Object> Body;                                  ///< none: they are somewhere else
    int         Is = 0;                                ///< which of them came last
    bool        Expected = true;                       ///< the player was away until now

    std::string hours() const { return hours_; }
    void        setHours(std::string hours);           ///< "07:30-17:00", also over midnight

    struct Hands { std::string right, left; };
    Hands       hands() const;                         ///< what is in them: its own things, or what its motions need
    bool        isDue() const;                         ///< it is their hour, their seat is dry, and whoever fell lies low for that day
    void        come(int who);
    void        go();
    void        carryOn();                             ///< after whatever kept them from it

private:
    EventGuest  guest() const;
    Routine     arrive();

    std::string hours_ = "00:00-24:00";
    HoursOfDay  span_{0, 24 * 3600};
    float       nextMotion_ = 0;
    int         turn_ = 0, fellOn_ = -1;
};

/// Lets the bystanders below it come and go, one after the other and not before the player's eyes.
class Bystanders : public Component {
public:
    void        Join(Ref<Bystander> one) { all_.push_back(one); }      ///< also later than those of the table
    static bool inSight(Vec3 at);                      ///< of the player, and near enough to be noticed

    void onStart() override;
    void onStep() override;

private:
    bool lookAfter(Bystander& one);                    ///< whether somebody came
    int  whoComes(const Bystander& place) const;       ///< 0: they are all about

    std::vector<Ref<Bystander>> all_;
    size_t next_ = 0;
    float  nextComes_ = 0;
};
