/*
 * Sets, on waking, how much the character on the same object likes another.
 */
#include "inventory/likings.hpp"

#include "people/character_status.hpp"
#include "platform/object.hpp"

static const Register<LikeManager> all("LikeManager");
static const Register<LikeSet> one("LikeSet", [](Fields<LikeSet>& it) {
    it.field("TargetID", &LikeSet::TargetID);
    it.field("Like", &LikeSet::Like);
});

void LikeSet::onWake() {
    auto who = object()->get<CharacterStatus>();
    // A target outside the list is ignored; Like is cut to 16 bits.
    if (who && TargetID >= 0 && TargetID < static_cast<int>(who->Likability.size())) who->Likability[TargetID] = static_cast<int16_t>(Like);
}
