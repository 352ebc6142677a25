/*
 * Turns a word from the goods table into the function that runs when the thing is used. The reader
 * looks the word up once and stores a plain function pointer, so using a thing needs no further
 * search.
 */
#include "inventory/deeds.hpp"

#include "core/localize.hpp"
#include "events/festival.hpp"
#include "inventory/goods.hpp"
#include "inventory/rounds.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "player/controller_handler.hpp"
#include "talk/chat_event.hpp"

#include <map>

namespace {
// The charm is a template argument, so each instance is a plain function that fits Deed without
// captured data.
template<CharmType Charm> bool charm(CharacterStatus& who, const Good& good) {
    who.TimeCharmStart(Charm, good.amount);
    return true;
}

/// Everybody near likes whoever drinks it. The player at least likes themselves.
bool befriend(CharacterStatus& who, const Good&) {
    auto mind = who.m_CharacterAI;
    auto input = who.object()->get<ControllerHandler>();
    // A player character whose ControllerHandler is missing or disabled does not count as played
    // and takes the other branch.
    bool played = mind && mind->isPlayerChara && input && input->enabled();
    if (played && who.m_ChatEvent) who.m_ChatEvent->Chat(Localize::FindChat("I like myself!!"), 4, -1, 0, true);
    else if (mind) mind->LikeUpInstantInvoke();
    who.SetShapeSmile();
    return true;
}

bool confuse(CharacterStatus& who, const Good&) {
    if (who.m_CharacterAI) who.m_CharacterAI->ConfusionStartInvoke(0.5f);
    return true;
}

template<class Place> bool fireworks(CharacterStatus&, const Good&) {
    if (auto place = Place::Instance) place->StartFireWorks();
    // False just when the place has no living instance.
    return Place::Instance.alive();
}

const std::map<std::string, Deed> deeds{
    {"RecoverUp", charm<CharmType::RecoverUp>},
    {"DamageDown", charm<CharmType::DamageDown>},
    {"LikabilityUp", charm<CharmType::LikabilityUp>},
    {"Befriends", befriend},
    {"Confuses", confuse},
    {"Loads", loadRounds},
    {"LightsUpThePark", fireworks<YuenchiCastleFireworksManager>},
    {"LightsUpTheShrine", fireworks<MatsuriManager>},
};
}

void FieldKind<Deed>::read(Deed& to, FieldReader& from) {
    auto deed = deeds.find(from.text());
    // An unknown word leaves the target as it was and lists the known words in the map's sorted
    // order.
    if (deed != deeds.end()) return (void)(to = deed->second);
    std::string known;
    for (auto& [word, function] : deeds) known += " " + word;
    from.fail("nothing does \"" + from.text() + "\"; there are" + known);
}
