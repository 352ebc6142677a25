// Whatever one goes into, uses, puts on, rides or opens and then leaves: nothing of it stays with whoever did so, nor in the town.
#include "combat/health.hpp"
#include "combat/respawner.hpp"
#include "combat/weapon_manager.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/inventory.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "people/abilities/ability.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/registry.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/controls.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "tests/town/remains.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "ui/canvas_weather_manager.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

#include <map>
#include <set>

namespace {
// Each deed ends here, so that what is compared is seen from the same place.
constexpr Vec3 Yard{81, .1f, 0};

struct Visitor : Driver {
    Remains remains;

    Visitor() {
        lookWithCameras();
        // Learns three times, each after coming home, so the state to compare with is taken at the
        // same place and hour at which found() is asked later.
        for (int time = 0; time < 3; time++) goHome(), remains.learn();
    }
    void goTo(Vec3 at, float turn) {
        TownPlayer::now().m_CharacterController->SetPosition(at);
        TownPlayer::now().m_CharacterController->SetRotation(Quat::angles(0, turn, 0));
        // The camera turns with the body, as steering and the choice of what lies ahead may depend
        // on either.
        TownCamera::now().m_CameraController->ImmediatePosition(Quat::angles(0, turn, 0));
        frames(6);
        answer(false);                                 // time stands still over some questions
        run(.3f);
    }
    void goHome() {
        constexpr float early = 5 * 3600;              // all are asleep
        TownHours::now().GameTime = early;
        // Closes the open pages that have a Close button. Several deeds below leave theirs open
        // and rely on this.
        for (auto& page : World::find("/Screens")->children())
            if (auto close = page->active() ? page->find("Page/Paper/Close") : nullptr) close->get<Button>()->click();
        goTo(Yard, 0);
        run(.8f);
        // Waits for a running animation to end, at most 8. The result is not checked here; what
        // stays behind is left for found() to tell.
        runUntil([&] { return !body().get<GenericAnime>()->IsActive(); }, 8);
    }
    /// The action button, and the first answer to what that asks, or the one that ends it.
    void act(bool begins) {
        tap("E");
        answer(begins);
    }
    void tap(const char* key) {
        TouchControls::keyDown(key);
        frames(2);
        TouchControls::keyUp(key);
        frames(2);
    }
    void answer(bool begins) {
        // Answers one question after another, but at most four, so a talk that keeps asking cannot
        // hold the test for ever.
        for (int asked = 0; TownTalk::now().isWaitingSentaku && asked < 4; asked++) {
            // Counts the answers on show. They are numbered from 1, so the count is also the
            // number of the last one.
            int last = 0;
            for (auto& one : TownTalk::now().m_CanvasCommand->inChildren<SentakusiCommandManager>(true)->Sentakusi)
                if (one->object()->active()) last++;
            bool clearsAway = SentakuManager::Instance->sentaku == SentakuKind::ItemObjRemove;
            // With begins, two questions of three answers each get 1 and then 3: the first is
            // accepted and what follows is declined. Without it each gets the last answer, except
            // the question about clearing an item away, which gets 1 either way.
            TownTalk::now().ChoiceSentakusi = (begins && !asked) || clearsAway ? 1 : last;
            frames(10);
        }
    }
    void click(const char* path) {
        World::find(path)->get<Button>()->click();
        frames(2);
    }
    /// A step ahead, and awake.
    Object& boy() {
        auto him = TownPlayer::now().ChangeCharacter[0];
        him->get<RigidbodyCharacterController>()->TryStopAllAbilities(true);
        him->get<RigidbodyCharacterController>()->SetPosition(Yard + Forward);
        run(.3f);
        return *him;
    }
    bool busy() {
        auto& all = TownPlayer::now().m_CharacterController->m_Abilities;
        // Riding counts, and so does an active ability on the action button that the same button
        // also ends. Other abilities do not, as another press of E would not stop them.
        return !RidingAbility::OnFoot(body()) || std::ranges::any_of(all, [](auto& one) { return one && one->m_Active && one->m_InputName == "Action" && one->m_StopType == AbilityStopType::ButtonToggle; });
    }
};

/// One of each kind that the town has.
std::map<std::string, Ref<Collider>> places() {
    // A zone whose components are all of the first set gets an empty kind and is left out. Those
    // of the second set do different things in different places, so their kind also takes the name
    // of the object.
    static const std::set<std::string> lasting{"AnkouAI", "ChangeBodyTrigger", "ChangeClothTrigger", "ItemPickup", "SaisenTrigger", "ShieldUpTrigger", "YuenchiKikyuMove"},
                                       manifold{"ActionTrigger", "SitTrigger", "SleepTrigger", "SwitchSelectTrigger", "VehicleTrigger"};
    std::map<std::string, Ref<Collider>> all;
    for (auto& zone : World::all<Collider>()) {
        // Zones carried by people are passed over, as they move about with them.
        if (!zone->isTrigger() || zone->object()->inParents<CharacterStatus>()) continue;
        std::string kind;
        for (auto& one : zone->object()->components()) {
            auto& name = one->type().name;
            if (!(one->type().hooks & TriggerHook) || lasting.contains(name)) continue;
            kind += name + " ";
            auto above = zone->object()->parent();
            // A SitTrigger on an object called Zone below Bench becomes "SitTrigger Bench ", so a
            // bench and a chair are tried separately.
            if (manifold.contains(name)) kind += (above && zone->name() == "Zone" ? above->name() : zone->name()) + " ";
        }
        // emplace() keeps the first zone of a kind and ignores later ones.
        if (!kind.empty()) all.emplace(kind, zone);
    }
    return all;
}

/// Where it is, unless that lies outside of it.
Vec3 standIn(const Collider& zone) {
    Bounds box = zone.bounds();
    Vec3   at = zone.object()->position(), middle = box.middle();
    // Asks half a metre above the origin, so one lying on the floor of the box still counts as
    // inside. Otherwise the middle of the box is taken, at its lowest height. The small lift keeps
    // the feet off the ground.
    return (box.holds(at + Up * .5f) ? at : Vec3{middle.x, box.low.y, middle.z}) + Up * .05f;
}

// Each share is a test of its own and can run by itself. The map is sorted by kind, so with 4
// shares the first one takes kinds 0, 4, 8 and so on.
constexpr int Shares = 4;
class EachPlace : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Share, EachPlace, testing::Range(0, Shares));
}

TEST_P(EachPlace, LeavesNothingWithWhoeverUsedIt) {
    Visitor it;
    int     number = 0;
    for (auto& [kind, zone] : places()) {
        // The number goes up before anything is skipped, or the shares would overlap. The zone is
        // asked for as well, because using an earlier place may have removed it.
        if (number++ % Shares != GetParam() || !zone) continue;
        Vec3  place = standIn(*zone);
        float turn = zone->object()->angles().y + 180;
        it.goTo(place, turn);
        it.act(true);
        it.run(1.2f);
        // Somebody still busy uses the action once more from the seat; somebody who is not walks
        // out and in again.
        if (it.busy()) it.expectUncrossed(kind), it.act(true), it.run(1);              // there is more to do on that seat
        else it.goTo(Yard, 0), it.goTo(place, turn);        // most ask anew only whoever comes anew
        it.act(false);
        it.run(.7f);
        // Some places take more than one step to leave. Five tries are the limit, and what is left
        // after them shows up in found().
        for (int more = 0; more < 5 && it.busy(); more++) it.act(false), it.run(.7f);
        Bounds box = zone->bounds();
        // One metre beyond the edge of the box: from there this zone must no longer be among the
        // offers.
        it.goTo({box.high.x + 1, place.y, place.z}, turn);
        for (auto& offer : TownPrompts::now().Offers()) EXPECT_NE(offer.owner->object(), zone->object()) << kind;
        it.goHome();
        EXPECT_EQ(it.remains.found(it), "") << kind;
    }
}

// Runs the deeds in their order with one and the same visitor, so anything a deed changes and does
// not put back is carried into the next ones.
TEST(EachDeed, IsOverWhenItIsOver) {
    Visitor it;
    auto&   player = TownPlayer::now();
    struct { const char* what; std::function<void()> does; } deeds[] = {
        {"a flight", [&] {
             // The first tap takes off and the last one, of the same key, ends the flight.
             it.tap("1");
             it.press("Space", 1.2f);
             it.press("W", .5f);
             it.tap("1");
         }},
        {"a drive with light and horn", [&] {
             it.goTo(it.car->object()->toWorld({1.5f, 0, .3f}), 0);
             it.act(true);
             EXPECT_TRUE(it.runUntil([&] { return it.drives(); }, 4));
             for (auto key : {"F", "N", "C", "C", "C"}) it.tap(key);
             it.press("W", .7f);
             it.act(false);
             EXPECT_TRUE(it.runUntil([&] { return !it.drives(); }, 6));
         }},
        {"a drive with a siren", [&] {
             auto cars = World::all<VehicleTireEffects>();
             // Looks for a vehicle that has a siren and is not of the police.
             auto ambulance = std::ranges::find_if(cars, [](auto& one) { return one->SirenSound && !one->object()->template get<CarHealth>()->OfThePolice; });
             auto& siren = *(*ambulance)->SirenSound;
             it.goTo((*ambulance)->object()->toWorld({1.8f, .1f, .3f}), 0);
             it.act(true);
             it.run(3);
             it.tap("N");
             it.run(.5f);
             EXPECT_TRUE(siren.playing());
             it.act(false);
             EXPECT_TRUE(it.runUntil([&] { return !it.drives(); }, 6));
             EXPECT_FALSE(siren.playing());
         }},
        {"a ride", [&] {
             // The test brings this animal itself and has to destroy it, or it would be found as
             // something left behind.
             auto horse = it.make<RideableObject>("Animal/Blitz", Yard);
             it.goTo(horse->object()->toWorld({-1, 0, 0}), 0);
             it.act(true);
             it.run(4);
             EXPECT_FALSE(RidingAbility::OnFoot(it.body()));
             it.act(false);
             it.run(4);
             horse->object()->destroy();
         }},
        {"a swim", [&] {
             it.goTo({24, -7.1f, -322}, 90);
             it.press("W", 2);
             it.press("X", 2);
         }},
        {"a fall", [&] {
             it.body().get<RagdollGenerater>()->RagdollON(1, false);
             it.run(4);
         }},
        {"a nap with a school bag on", [&] {
             auto bag = makeObject("Bag", &it.body()), bed = copy(Resources::object("Obj/Bed1"), Yard + Vec3{1.2f, 0, 0}, Quat{});
             // The bag made here stands in for the character's own, which is put back at the end
             // of the deed.
             auto own = std::exchange(player.m_CharacterAI->KabanTrm, bag);
             it.frames(5);
             player.m_Sleep->SetSleepObject(bed->inChildren<SleepObject>(true));
             EXPECT_TRUE(player.m_CharacterController->TryStartAbility(player.m_Sleep));
             it.run(1);
             // Asks for the bag's own switch, not for whether its parents are active.
             EXPECT_FALSE(bag->activeSelf());
             player.m_Sleep->StopAbility(true);
             it.run(.5f);
             EXPECT_TRUE(bag->activeSelf()) << "she leaves it in bed";
             bag->destroy(), bed->destroy();
             player.m_CharacterAI->KabanTrm = own;
         }},
        {"a knock-out", [&] {
             it.body().get<Health>()->Damage(10'000, it.body().position(), Up);
             it.run(3);
             it.body().get<CharacterRespawner>()->SpawnThere();
             it.run(1);
         }},
        {"a look into a toy's sights", [&] {
             auto bag = it.body().get<Inventory>();
             bag->PickupItem(WeaponManager::Instance->SniperRifle->m_ID, 1, true, true);
             it.run(1);
             it.tap("Z");
             it.press("J", .5f);
             it.tap("Z");
             bag->UnequipCurrentItem();
             it.run(1);
         }},
        {"a swing with the pillow", [&] {
             it.press("J", .3f);
             it.run(1);
         }},
        {"an hour of rain and snow", [&] {
             auto weather = CanvasWeatherManager::Instance;
             weather->Show();
             for (auto kind : {"Sky/Low/Kinds/RainSet(5)", "Snow/Kinds/SnowSet(4)", "Snow/Kinds/SnowSet(1)", "Sky/Low/Kinds/RainSet(3)", "Sky/Low/Clear"}) {
                 weather->mainscroll->find(kind)->get<Button>()->click();
                 it.frames(5);
                 bool storms = std::ranges::any_of(TownCamera::now().m_Camera->filters, [](auto& one) { return one.name == "Blizzard"; });
                 // The filter has to come with this one kind of snow and go again with the lighter
                 // snow clicked after it.
                 EXPECT_EQ(storms, kind == std::string("Snow/Kinds/SnowSet(4)")) << kind;
             }
         }},
        {"carrying somebody", [&] {
             auto arms = it.body().get<Carry>();
             // Sets whom to carry and starts the ability directly, without the way through a
             // prompt.
             arms->m_CarryObject = &it.boy();
             arms->StartAbility();
             it.run(1.5f);
             it.press("W", 1);
             it.tap("Y");
             arms->StopAbility(true);
             it.run(1);
         }},
        {"a pose", [&] {
             TownMenus::now().ShowGameSetting();
             it.click("/Screens/Menu/Page/Paper/Buttons/Pose");
             it.run(.5f);
             it.click("/Screens/Pose/Page/Paper/PoseMode/Poses/List/Content/Flower Face");
             it.run(1);
             for (auto sheet : {"Main/Faces", "CameraMode/Filters"})
                 for (auto& one : World::find("/Screens/Pose")->find("Page/Paper")->find(sheet)->allInChildren<Control>(true)) {
                     // Works each control on both sheets once, a frame apart. Whatever that
                     // switches on has to be gone after the page is closed.
                     if (auto toggle = one->object()->get<Toggle>()) toggle->onClick();
                     else if (auto button = one->object()->get<Button>()) button->click();
                     it.frames(1);
                 }
             auto petals = World::find("/Screens/Pose")->find("Page/Paper/CameraMode/Camera/List/Content/Petals");
             // Ends on None, so the petals that were chosen are taken away again before closing.
             for (auto button : {"Next", "Next", "None"}) petals->find(button)->get<Button>()->click();
             it.click("/Screens/Pose/Page/Paper/Close");
         }},
        {"a look into the wardrobe", [&] {
             // Nothing here closes the wardrobe; that is left to goHome().
             ChangeClothCanvasManager::Instance->Show(true);
             it.frames(20);
         }},
        {"an hour as the boy", [&] {
             auto girl = player.m_Character;
             player.ChangeSelectCharacter(0, true);
             it.run(1);
             // The body that is left must be steered by its own mind again, not stand idle until
             // the player returns to it.
             EXPECT_TRUE(girl->get<CharacterAI>()->enabled()) << "she goes on with her day";
             player.ChangeSelectCharacter(1, true);
         }},
        {"a photo", [&] {
             it.tap("P");
             it.run(1);
         }},
        {"a talk", [&] {
             // Names the partner directly, so the talk does not depend on who happens to stand
             // near.
             player.m_CharacterStatus->GiveChara = &it.boy();
             TownTalk::now().ShowTalk();
             it.frames(5);
             TownTalk::now().ChoiceSentakusi = 0;
             it.run(1);
         }},
    };
    for (auto& [what, does] : deeds) {
        does();
        it.goHome();
        // Asked only at home, after pages are closed and animations have had time to end; an empty
        // text means that nothing differs.
        EXPECT_EQ(it.remains.found(it), "") << what;
    }
}
