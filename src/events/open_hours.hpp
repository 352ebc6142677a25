#pragma once
#include "platform/registry.hpp"
#include "town/town_hours.hpp"

#include <string>

/// When something is on, as data say it: "18:00-21:00" or "20:00-3:00", none for always. Anything else stops the start.
class OpenHours {
public:
    bool areNow() const;
    const std::string& text() const { return text_; }

private:
    friend struct FieldKind<OpenHours>;
    std::string text_;
    HoursOfDay  span_;
};
template<> struct FieldKind<OpenHours> {
    static void read(OpenHours& to, FieldReader& from);
    static void copy(OpenHours& to, const OpenHours& original, const CopyMap&) { to = original; }
};
