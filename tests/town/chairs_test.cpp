// Every kind of chair in town, as somebody uses it who has only keys.
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "player/camera_controller.hpp"
#include "shapes/things.hpp"
#include "tests/test_world.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"

#include <map>
#include <set>

namespace {
using Seats = std::vector<Ref<SitObject>>;

// The player's body and its Sit are looked up once, after three seconds in the loaded town, and
// used for the whole test.
struct Visitor : TestWorld {
    Ref<Object> body;
    Ref<Sit>    sit;

    Visitor() : TestWorld("05:00") {                   // while everybody sleeps
        Scenes::load("Hollowmere");
        run(3);
        body = TownPlayer::now().m_Character;
        sit = body->get<Sit>();
    }
    // With 0 seconds only the two frames of the key itself pass, for callers who then wait for
    // something by themselves.
    void press(const char* key, float seconds) {
        TouchControls::keyDown(key);
        frames(2);
        TouchControls::keyUp(key);
        run(seconds);
    }
    void stand(Vec3 at, Vec3 looksAt) {
        auto motor = body->get<RigidbodyCharacterController>();
        Quat look = Quat::looking(flat(looksAt - at));
        motor->SetPosition(at);
        motor->SetRotation(look);
        // The camera is turned along with the body, because getsInto counts on W leading towards
        // what one looks at.
        TownCamera::now().m_CameraController->ImmediatePosition(look);
        run(0.3f);
    }
    // A ball from .25 to .55 metres above the feet: clear of the floor, yet low enough to meet a
    // seat. People's layers are left out, so neither oneself nor a passer-by counts as a thing.
    bool standsInSomething() const {
        static const uint32_t people = layerMask({"Player", "Enemy", "CharacterCollider"});
        return Physics::touches(body->position() + Up * 0.4f, 0.15f, QueryLayers & ~people, Triggers::Ignore, body);
    }
    // Begins .2 metres farther from the chair and walks at it for up to 1.5 seconds. W is let go
    // in either case, so it cannot stay down for the next chair.
    bool getsInto(Vec3 chair) {
        stand(body->position() + normalised(flat(body->position() - chair)) * 0.2f, chair);
        TouchControls::keyDown("W");
        bool inside = runUntil([&] { return standsInSomething(); }, 1.5f);
        TouchControls::keyUp("W");
        return inside;
    }
};

/// By looks and seat: the same thing stands in many places. Those in cars are for friends of the driver.
std::map<std::pair<const Mesh*, std::string>, Seats> kindsOfSeats() {
    std::map<std::pair<const Mesh*, std::string>, Seats> kinds;
    auto beds = World::all<SleepObject>();
    for (auto& seat : World::all<SitObject>()) {
        // The looks belong to the seat's parent. A seat without a parent or a shape is left out.
        auto shape = seat->object()->parent() ? seat->object()->parent()->get<Shape>() : nullptr;
        // A seat within 1.5 metres of a bed is passed over, as the button might mean the bed
        // there.
        auto isBed = [&](auto& bed) { return distance(bed->object()->position(), seat->object()->position()) < 1.5f; };
        // The key holds the mesh's address, so things that share a mesh are one kind. The map is
        // sorted by it, and the order of kinds may thus change from run to run.
        if (shape && !seat->DrivePassengerSeatPose && std::none_of(beds.begin(), beds.end(), isBed)) kinds[{shape->mesh.get(), seat->name()}].push_back(seat);
    }
    return kinds;
}
}

TEST(Chairs, OfAllKindsAreSatOnLeftAndBumpedInto) {
    Visitor town;
    auto    kinds = kindsOfSeats();
    // Guards the loop below, which would prove nothing if the search found few seats or none.
    EXPECT_GT(kinds.size(), 28u);
    for (auto& [kind, seats] : kinds) {
        auto& seat = *seats[0];
        // The middle one of several places, such as index 1 of 3, or the seat itself if it names
        // none.
        Vec3  place = (seat.SitPoints.empty() ? seat.object() : seat.SitPoints[seat.SitPoints.size() / 2].get())->position(), from;
        SCOPED_TRACE(seat.object()->parent()->name() + ", " + seat.name());
        // First a spot .6 metres in front of the seat, and only if there is none, any ground
        // within 1.5 metres.
        ASSERT_TRUE(Navigation::nearest(place + seat.object()->forward() * 0.6f, 0.8f, &from) || Navigation::nearest(place, 1.5f, &from));
        town.stand(from, place);
        town.press("E", 0);
        EXPECT_TRUE(town.runUntil([&] { return town.sit->isSat; }, 4));
        EXPECT_EQ(town.body->get<AnimatorMonitor>()->m_ForwardInputValue, 0) << "it steps back into the chair when it gets up";
        // Taken while the body still sits, so this is the point it must not be able to walk back
        // into at the end.
        Vec3 chair = town.body->position();
        // Stops as soon as the player is up, since one more press would sit down again.
        for (int i = 0; i < 3 && town.sit->IsActive(); i++) town.press("E", 0.5f);     // some chairs have a desk to write at first
        EXPECT_FALSE(town.sit->IsActive());
        town.run(1);
        EXPECT_FALSE(town.standsInSomething());
        EXPECT_TRUE(town.body->get<RigidbodyCharacterController>()->m_Grounded);
        // Getting up must leave the chair solid for whoever walks against it.
        EXPECT_FALSE(town.getsInto(chair));
    }
}

TEST(Chairs, ChildrensFeetHangBeforeTheSofa) {
    Visitor town;
    auto seats = World::all<SitObject>();
    auto sofa = *std::ranges::find(seats, "sofa", [](auto& one) { return one->name(); });
    constexpr float front = .3f;                       // metres before the middle of its seat
    int  children = 0;
    for (auto& one : World::all<Sit>()) {
        // Without a controller the height counts as 2, which lies outside the range for children
        // and so drops the person.
        float height = one->m_Controller ? one->m_Controller->StandingHeight() : 2;
        auto  mind = one->object()->get<CharacterAI>();
        if (!one->object()->active() || !mind || height > 1.25f || height < .95f || !one->object()->get<Animator>()->isHuman() || children > 2) continue;
        // With the mind switched off it cannot send the child elsewhere while the test seats it.
        mind->setEnabled(false);
        one->m_Controller->TryStopAllAbilities(true);
        one->m_Controller->SetPosition(sofa->object()->toWorld({0, .05f, .6f}));
        town.see(one->object(), true);
        one->SetSitObject(sofa);
        one->m_Controller->TryStartAbility(one, true);
        ASSERT_TRUE(town.runUntil([&] { return one->isSat; }, 4)) << one->object()->name();
        town.run(1);
        EXPECT_GT(sofa->object()->toLocal(one->m_Animator->bone(Bone::LeftFoot)->position()).z, front) << one->object()->name();
        // Frees the sofa for the next of up to three children.
        one->StopAbility(true);
        children++;
    }
    EXPECT_GT(children, 0);
}

// Compares, for each seat, how high the thing rises before it and behind it. A seat turned the
// wrong way has its back where the knees should be.
TEST(Chairs, HaveTheirBacksBehind) {
    constexpr float wide = .3f, reach = .4f, knees = .15f;      // metres
    // Only these kinds are judged by where their highest parts are.
    const std::set<std::string> kinds{"sofa", "bench", "ChairDiningM", "officechairblue", "SchlIsu1", "toilet"};
    TestWorld town;
    int       seats = 0;
    for (auto& path : Things::paths()) {
        auto original = Resources::object(path);
        if (!original) continue;
        auto thing = copy(original);
        town.frames(1);
        if (!thing) continue;                          // some fall apart by themselves
        for (auto& seat : thing->allInChildren<SitObject>(true)) {
            if (!kinds.contains(seat->name())) continue;
            // Both start at 0, the height of the seat's own origin, so parts below it change
            // nothing.
            float ahead = 0, behind = 0;
            for (auto& shape : thing->allInChildren<Shape>())
                for (size_t i = 0; shape->mesh && i < shape->mesh->vertices.size(); i++) {
                    Vec3 at = seat->object()->toLocal(shape->object()->toWorld(shape->mesh->vertices[i].at));
                    // Takes points up to .3 metres to the side and .4 to the front or back. Those
                    // beyond .15 in front count as ahead, the rest as behind: a point at z .2 and
                    // height .05 raises ahead to .05, one at z -.3 and height .5 raises behind to
                    // .5.
                    if (std::abs(at.x) < wide && std::abs(at.z) < reach) (at.z > knees ? ahead : behind) = std::max(at.z > knees ? ahead : behind, at.y);
                }
            // The two centimetres let seats without a back pass, where both sides are equally
            // high.
            EXPECT_GT(behind, ahead - .02f) << path << " " << seat->name();
            seats++;
        }
        // Cleared away at once, so that the things do not pile up in one place.
        thing->destroyNow();
    }
    // Without this the test would pass even if no seat bore one of the names above.
    EXPECT_GT(seats, 20);
}
