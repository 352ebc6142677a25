/*
 * Runs an obstacle course that sets itself up when the player enters the track and is put away
 * when she leaves. The manager compares her position with the track in each step, and Checked
 * carries the state: -1 while away, otherwise the index of the gate to reach next. The start area
 * offers a run and, once it is chosen, calls GameStart; the gates call CheckAdd, which moves
 * Checked on until the last gate ends the run. Bomb volleys depend on Checked too.
 */
#include "events/syogaibutu_manager.hpp"

#include "combat/projectile.hpp"
#include "core/localize.hpp"
#include "effects/object_pool.hpp"
#include "events/line_up.hpp"
#include "music/sound_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "talk/sentaku_kind.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "traffic/object_move_point.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

static const Register<SyogaibutuManager> type("SyogaibutuManager", [](Fields<SyogaibutuManager>& it) {
    it.field("StartTrigger", &SyogaibutuManager::StartTrigger);
    it.field("Bomb", &SyogaibutuManager::Bomb);
});
static const Register<SyogaibutuCheckPoint> gate("SyogaibutuCheckPoint");
static const Register<SegwaySentakuStart> begin("SegwaySentakuStart");

constexpr Bounds Track{{15, -50, 207}, {232, 100, 335}};

static void show(const std::vector<Ref<Object>>& things, bool on) {
    for (auto& one : things)
        if (one) one->setActive(on);
}

/// It slides to and fro across the track.
static void letWander(Object& mine) {
    // The turning points lie 2.5 m before and behind the mine, so one crossing is 5 m and takes a
    // little over three seconds.
    constexpr float reach = 2.5f, pace = 1.6f;         // metres; metres a second
    auto mover = mine.add<ObjectMovePoint>();
    for (float side : {reach, -reach}) {
        // They hang from the mine's parent, because as children of the mine they would move along
        // with it and never be reached.
        mover->MovePoints.push_back(makeObject("Turning point", mine.parent()));
        mover->MovePoints.back()->setPosition(mine.position() + mine.forward() * side);
    }
    mover->speed = pace;
    mover->Loop = true;
}

/// What the run is made of stands where the town's plan says.
void SyogaibutuManager::onStart() {
    // Counts up from first and stops at the first number that is not found: with Run_Check_1,
    // Run_Check_2 and Run_Check_4 in the plan there are two gates. Without a thing to copy, the
    // point itself goes into the list.
    auto fill = [&](std::vector<Ref<Object>>& to, const std::string& points, int first, const char* thing) {
        for (int i = first; auto point = World::find(points + std::to_string(i)); i++) {
            auto original = thing ? Resources::object(thing) : nullptr;
            to.push_back(original ? copy(original, point->position(), point->rotation(), object()) : point);
        }
    };
    // Start and bomb points count from 0, so the index equals the number in the name. Gates count
    // from 1, so Run_Check_1 is CheckPoint[0].
    fill(StartPoint, "Run_Start_", 0, nullptr);
    fill(BombPoint, "Run_Bomb_", 0, nullptr);
    fill(Baria, "Run_Barrier_", 1, "Run/Barrier");
    fill(CheckPoint, "Run_Check_", 1, "Run/Gate");
    if (auto place = World::find("Run_Zone"); place && !StartTrigger) StartTrigger = copy(Resources::object("Run/Start"), place->position(), place->rotation(), object());
    Show(false);
}

/// Those that went off lie there again. Every other one wanders.
void SyogaibutuManager::LayMines() {
    constexpr float asked = 8;                         // seconds in which somebody may still ask what hit them
    for (auto& old : Jirai) {
        // Out of sight at once, though the object itself lasts a little longer.
        old->setActive(false);
        old->destroy(asked);
    }
    Jirai.clear();
    for (int i = 1; auto place = World::find("Run_Mine_" + std::to_string(i)); i++) {
        // The list keeps this holder and not the mine. The mine and its turning points hang below
        // it, so switching or removing the holder takes them all along.
        Jirai.push_back(makeObject("Mine", object()));
        auto mine = copy(Resources::object("Run/Mine"), place->position(), place->rotation(), Jirai.back());
        if (i % 2 == 0) letWander(*mine);
    }
}

// Puts the course back to its beginning, whether it is to be seen or not. The mines are laid
// before the lists are switched, so that the new ones are switched too. All gates go dark here;
// ShowCheckPoint lights the one that is due.
void SyogaibutuManager::Show(bool on) {
    if (on) LayMines();
    show(Baria, on);
    show(Jirai, on);
    show(CheckPoint, false);
    if (StartTrigger) StartTrigger->setActive(true);
    Checked = on ? 0 : -1;
    Goaled = false;
    SendClassBack();
}

void SyogaibutuManager::onStep() {
    constexpr float volley = 3;
    auto town = TownPlayer::here();
    if (!town || !town->m_Character) return;
    bool there = Track.holds(town->cPos);
    // Checked also remembers whether the course is set up, so Show runs when the player crosses
    // the border and not in each step.
    if (there != (Checked >= 0)) Show(there);
    if (!there) return;
    auto ride = town->m_Character->get<SegwayRide>();
    ShowCheckPoint(ride && ride->IsActive());
    bombTimer_ -= Time::step();
    // No bombs before the first gate or after the last. The timer runs down even before the first
    // gate, so passing that gate may set off a volley at once; the next ones follow three seconds
    // apart.
    if (Checked <= 0 || Goaled || bombTimer_ > 0) return;
    BombON();
    bombTimer_ = volley;
}

/// On foot nobody sees where to go next.
void SyogaibutuManager::ShowCheckPoint(bool riding) {
    // After the last gate Checked equals the number of gates, and there is none left to show.
    // Below zero it must not be called; onStep returns before that.
    if (Checked < static_cast<int>(CheckPoint.size()) && CheckPoint[static_cast<size_t>(Checked)]->activeSelf() != riding)
        CheckPoint[static_cast<size_t>(Checked)]->setActive(riding);
}

void SyogaibutuManager::GameStart() {
    // Has to come first: Show switches the start area on again and sends the runners back, which
    // would undo the lines below.
    Show(true);
    if (StartTrigger) StartTrigger->setActive(false);
    began_ = Time::now();
    CharacterSet(2, 2);
}

/// Her class comes to watch, and she begins where all do.
void SyogaibutuManager::CharacterSet(int grade, int room) {
    runners_ = lineUpClass(grade, room, StartPoint);
    auto& player = TownPlayer::now().m_Character;
    auto  ride = player->get<SegwayRide>();
    if (StartPoint.empty()) return;
    // A rider is moved by way of the vehicle; on foot the player herself is placed.
    if (ride && ride->IsActive() && ride->m_VehicleBaseController) ride->m_VehicleBaseController->object()->setPose(StartPoint[0]->position(), StartPoint[0]->rotation());
    else standAt(player, StartPoint[0]);
}

void SyogaibutuManager::SendClassBack() { sendBack(runners_); }

void SyogaibutuManager::CheckAdd() {
    constexpr float shown = 5;
    // Ignores gates while nobody is on the track and after the goal, when Checked is no longer a
    // valid index.
    if (Checked < 0 || Checked >= static_cast<int>(CheckPoint.size())) return;
    // Hides the gate just passed and then moves on; the next one appears with the following
    // onStep.
    CheckPoint[static_cast<size_t>(Checked++)]->setActive(false);
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("heal (3)");
    Goaled = Checked == static_cast<int>(CheckPoint.size());
    if (!Goaled) return;
    SendClassBack();
    auto seconds = std::to_string(std::lround(Time::now() - began_));
    TownMessages::now().MessageAdd(TownPlayer::now().m_CharacterStatus->Name + Localize::FindKey(" - Finished") + "\n" + seconds + " s", shown);
    if (StartTrigger) StartTrigger->setActive(true);   // once more
}

/// Those of the stretch on which the player rides.
void SyogaibutuManager::BombON() {
    // Loaded at the first volley and kept in Bomb, unless data have set one already.
    auto& bomb = Bomb ? Bomb : Bomb = Resources::object("Run/Bomb");
    if (!bomb) return;
    // The stretch moves on and widens with the gates passed: after one gate points 0 to 6, after
    // two 2 to 12, after three 4 to 18, cut off at the last point there is. Checked must be at
    // least 1, or the first index would be negative; onStep sees to that.
    int from = 2 * Checked - 2, to = std::min(6 * Checked, static_cast<int>(BombPoint.size()) - 1);
    for (int i = from; i <= to; i++) {
        auto& point = BombPoint[static_cast<size_t>(i)];
        auto  thrown = ObjectPool::Spawn(bomb, point->position() + Up * .3f, {});
        // Whatever is set as Bomb must carry a Grenade, as the result is used unchecked.
        thrown->get<Grenade>()->ApplyThrowForce(point, Up * 5, {});
    }
}

// Also true for the player on foot. The second test is for a ride, where the vehicle may be what
// touches the area instead of her body.
static bool isPlayerRiding(const Contact& visitor) {
    auto town = TownPlayer::here();
    if (!town || !town->m_Character || !visitor.other || visitor.other->isTrigger()) return false;
    if (visitor.otherObject == town->m_Character) return true;
    auto ride = town->m_Character->get<SegwayRide>();
    return ride && ride->IsActive() && ride->m_VehicleBaseController && ride->m_VehicleBaseController->object() == visitor.otherObject.get();
}

void SyogaibutuCheckPoint::onTriggerEnter(const Contact& visitor) {
    if (SyogaibutuManager::Instance && isPlayerRiding(visitor)) SyogaibutuManager::Instance->CheckAdd();
}

void SegwaySentakuStart::onTriggerEnter(const Contact& visitor) {
    if (isPlayerRiding(visitor))
        TownTalk::now().ShowSentakusi(Localize::FindKey("Obstacle course"), {Localize::FindButton("START")}, {}, object(), SentakuKind::SegwayStart);
}

void SegwaySentakuStart::EventSentakuSet(int choice) {
    // Any choice but 1 leaves the course as it is.
    if (choice == 1 && SyogaibutuManager::Instance) SyogaibutuManager::Instance->GameStart();
}
