#include "npc/action_side.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/ability.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "town/town_player.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// Free seats, beds and vehicles nearby, and the abilities to use them.

constexpr size_t MostFound = 100;
constexpr float  Storey = 1.5f;                        // metres of height that it climbs for a seat or a bed

/// The candidate nearest to the player; the first of equals.
template<class T, class Fits>
static Ref<T> nearest(std::vector<Ref<Collider>>& found, Conduct& who, Vec3 centre, float radius, uint32_t layers, Fits fits) {
    found.resize(MostFound);
    int    count = Physics::overlap(centre, radius, found, layers, Triggers::Count, who.object());
    Ref<T> best;
    float  least = 0;
    for (int i = 0; i < count; i++) {
        auto one = found[static_cast<size_t>(i)]->object()->get<T>();
        if (!one || !fits(*one)) continue;
        float away = TownPlayer::here() ? TownPlayer::now().GetDistancePlayer(one->object()->position()) : 0;
        if (best && away >= least) continue;
        best = one;
        least = away;
    }
    return best;
}

bool isPlayersDesk(const SitObject& seat) {
    auto player = TownPlayer::here() ? TownPlayer::now().m_CharacterStatus : nullptr;
    return player && player->MySeat == &seat;
}

Ref<SitObject> Sitter::SitSearchCol(Vec3 point, float radius, const std::string& layer) {
    return nearest<SitObject>(HitColliders, *this, point + Up, radius, layerMask({layer.c_str()}), [&](SitObject& seat) {
        return seat.CanSit() && !isPlayersDesk(seat) && std::abs(seat.object()->position().y - object()->position().y) <= Storey;
    });
}

Ref<SleepObject> Sitter::SleepSearchCol(Vec3 point, float radius) {
    return nearest<SleepObject>(HitColliders, *this, point + Up * 0.1f, radius, layerMask({"Sit"}), [&](SleepObject& bed) {
        return bed.CanSleep(*object()) && std::abs(bed.object()->position().y - object()->position().y) <= Storey;
    });
}

Ref<VehicleBaseController> Companion::SearchVehicleCol(Vec3 point, float radius) {
    return nearest<VehicleBaseController>(HitColliders, *this, point + Up * 0.1f, radius, QueryLayers,
                                          [](VehicleBaseController& one) { return !one.RidingCharacter; });
}

// ---- Abilities that it gets when it needs them ----

void Sitter::AddSitAbility() {
    AddAbility(m_RigidbodyCC, "Sit", "Sit", AbilityStartType::Manual, AbilityStopType::Manual);
    m_Sit = object()->get<Sit>();
    if (m_IsRendered) m_IsRendered->SetSit(m_Sit);
}

// ---- Off its path ----

void Wayfarer::NavMeshOFF() {
    if (m_Agent) {
        if (m_Agent->hasPath()) m_Agent->setStopped(true);
        m_Agent->setEnabled(false);
    }
    if (m_IsRendered) m_IsRendered->isNavMesh = false;
}

void Wayfarer::NavMeshWarp() {
    if (m_Agent && m_Agent->enabled()) m_Agent->warp(object()->position());
}
