/*
 * Gives umbrellas to people in the rain and takes them away again. Each step looks at a few of
 * everybody in turn, and lookAfter compares what needsOne says with the list of umbrellas handed
 * out. That list is the only record of which umbrella belongs to whom, so an umbrella and its
 * entry have to go together.
 */
#include "npc/umbrellas.hpp"

#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/how_held.hpp"
#include "people/character_status.hpp"
#include "people/everybody.hpp"
#include "platform/picture.hpp"
#include "platform/roof.hpp"
#include "shapes/things.hpp"
#include "talk/sayings.hpp"
#include "town/town_player.hpp"
#include "vehicles/riding_abilities.hpp"

#include <algorithm>

static const Register<Umbrellas> type("Umbrellas");

/// A hand that holds something else stays wet, and so does a bear: no umbrella goes over those ears.
static bool needsOne(const CharacterStatus& who, const Ref<Object>& umbrella) {
    constexpr float near = 48, head = 2;               // metres; of somebody of full size
    const Object& body = *who.object();
    Vec3          at = body.position();
    if (!Sayings::isWeather("rain") || !body.active() || body.tag() != "Character 1" || TownPlayer::Steers(body) || distance(at, TownPlayer::now().cPos) > near) return false;
    if (who.isTeddy || who.HP <= 0 || does<Ride>(body) || does<Sleep>(body) || !body.get<CharacterAI>() || !who.HandRtrm) return false;
    // The own umbrella is left out, or it would count as something else in the hand and be put
    // away at the next turn.
    for (auto& held : who.HandRtrm->allInChildren<ItemEquipPosemode>(true))
        if (held->object() != umbrella) return false;
    if (who.HandRtrm->inChildren<ItemEquipGame>(true)) return false;
    // Looks from above the head, two metres up at full size; somebody of scale 0.5 is checked from
    // one metre.
    return !underRoof(at + Up * (head * body.scale().y), Ref<Object>(const_cast<Object*>(&body)));
}

static Ref<Object> open(const CharacterStatus& who) {
    static const char* const colours[] = {"", "Red", "Yellow", "Green", "Blue", "Pink", "White"};
    auto umbrella = who.object()->get<CharacterAI>()->MakeObjHandR("Umbrella");
    if (umbrella) HowHeld::as(*umbrella, "", "kasa Umbrella");
    // The id decides, so somebody has the same colour each time: id 9 leaves 2 of 7, which is
    // "Yellow". The empty name keeps the umbrella as it was made.
    std::string colour = colours[who.object()->id() % std::size(colours)];
    auto cloth = umbrella && !colour.empty() ? umbrella->inChildren<Shape>(true) : Ref<Shape>();
    if (auto dyed = cloth ? Things::find("Town/Umbrella" + colour) : nullptr) cloth->mesh = dyed->near, cloth->farMesh = dyed->far;
    return umbrella;
}

void Umbrellas::lookAfter(CharacterStatus& who) {
    auto mine = std::ranges::find_if(held_, [&](auto& one) { return one.who == &who; });
    bool holds = mine != held_.end(), needs = needsOne(who, holds ? mine->umbrella : Ref<Object>());
    // If the umbrella has vanished by other means, this does not hold: the entry is dropped below,
    // and a new umbrella comes at the next turn.
    if (holds && mine->umbrella && needs) return;
    if (holds) {
        if (mine->umbrella) mine->umbrella->destroy();
        held_.erase(mine);
    } else if (needs) held_.push_back({&who, open(who)});
}

/// All have their turn twice a second.
void Umbrellas::onStep() {
    constexpr size_t turns = 30;                       // frames
    auto& all = everybody();
    // While umbrellas are still out it goes on after the rain, or nobody would put them away.
    if (all.empty() || !TownPlayer::here() || (held_.empty() && !Sayings::isWeather("rain"))) return;
    std::erase_if(held_, [](auto& one) { return !one.who; });
    // With 100 people this is four a step, so all are reached within 25 steps. The modulo is taken
    // at use, so next_ stays valid when the number of people changes.
    for (size_t i = 0; i <= all.size() / turns; i++)
        if (auto who = all[next_++ % all.size()]) lookAfter(*who);
}
