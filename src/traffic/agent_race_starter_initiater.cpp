/*
 * Waits through a change of scene until a race course and the player both exist, then hands over
 * its settings, seats the player and removes itself. AssignVars fills it beforehand; onStep tries
 * again at every step until all it needs is there, and then acts once.
 */
#include "traffic/agent_race_starter_initiater.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/scenes.hpp"
#include "platform/world.hpp"
#include "town/town_player.hpp"
#include "traffic/agent_race_starter.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<AgentRaceStarterInitiater> type("AgentRaceStarterInitiater", [](Fields<AgentRaceStarterInitiater>& it) {
    it.field("racerCarType", &AgentRaceStarterInitiater::racerCarType);
    it.field("playerCarType", &AgentRaceStarterInitiater::playerCarType);
    it.field("lapCount", &AgentRaceStarterInitiater::lapCount);
    it.field("racerCount", &AgentRaceStarterInitiater::racerCount);
    it.field("withPolice", &AgentRaceStarterInitiater::withPolice);
});

void AgentRaceStarterInitiater::AssignVars(int racerCar, int playerCar, int laps, int racers, bool police) {
    racerCarType = racerCar;
    playerCarType = playerCar;
    lapCount = laps;
    racerCount = racers;
    withPolice = police;
    // Otherwise it would go down with the scene that made it, before there is a course to set up.
    Scenes::keep(object());
}

void AgentRaceStarterInitiater::onStep() {
    auto& race = AgentRaceStarter::Instance;
    auto town = TownPlayer::here();
    // ready() holds once the start box is alive; until then nothing is written and the next step
    // asks again.
    if (!race || !race->ready() || !town || !town->m_CharacterController) return;
    race->racerCarType = racerCarType;
    race->racerCount = racerCount;
    race->lapCount = lapCount;
    race->withPolice = withPolice;
    SeatPlayer(*race);
    // Goes even if no car was found: the race keeps the settings, and the player stays on foot.
    object()->destroy();
}

void AgentRaceStarterInitiater::SeatPlayer(AgentRaceStarter& race) const {
    auto& feet = *TownPlayer::now().m_CharacterController;
    auto  drives = feet.object()->get<DriveOmbraVehicle>();
    auto  car = drives ? race.CarInTheBox(playerCarType) : Ref<Object>();
    if (!car) return;
    // Two metres to the right of the car's middle. The ability gets its vehicle before it is
    // started, as it has to know which one to board.
    feet.SetPosition(car->position() + car->right() * 2);
    drives->m_VehicleController = car->get<VehicleController>();
    feet.TryStartAbility(drives);
}
