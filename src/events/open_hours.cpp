/*
 * Reads a span of hours from data and tells whether the town's clock is inside it; empty text
 * means always on.
 */
#include "events/open_hours.hpp"

void FieldKind<OpenHours>::read(OpenHours& to, FieldReader& from) {
    to.text_ = from.text();
    auto span = HoursOfDay::read(to.text_.c_str());
    if (!span && !to.text_.empty()) from.fail("hours are like 18:00-21:00");
    to.span_ = span.value_or(HoursOfDay());
}

bool OpenHours::areNow() const {
    float now = TownHours::now().GameTime;
    return text_.empty() || (now != span_.from && span_.holds(now));   // not yet on the stroke
}
