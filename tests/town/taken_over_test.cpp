// Whoever is left in the middle of something does not keep the player who comes next, nor the one who comes back.
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/worn_item.hpp"
#include "effects/anime_rotate.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/ui/controls.hpp"
#include "tests/answer.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_outfits.hpp"
#include "town/town_talk.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "zones/park.hpp"
#include "zones/rides.hpp"

namespace {
constexpr int  Boy = 0, Girl = 1;
constexpr Vec3 Street{56.6f, .05f, -110}, Yard{81, .1f, 0};

struct TwoPlayers : Driver {
    // Bound once the Driver base has been built, so the town is there to be asked.
    TownPlayer& player = TownPlayer::now();

    TwoPlayers() {
        TownHours::now().GameTime = 10 * 3600;
        run(1);
    }
    void act(float seconds = 2) { press("E", .1f), run(seconds); }
    void click(const char* path) {
        World::find(path)->get<Button>()->click();
        frames(2);
    }
    // The body is put at the seat and the ability is told which seat it is before it starts. Then
    // up to four seconds are given until the sitting down is finished.
    void sits(const Ref<SitObject>& seat) {
        player.m_CharacterController->SetPosition(seat->object()->position() + Up * .05f);
        frames(2);
        player.m_Sit->SetSitObject(seat);
        player.m_CharacterController->TryStartAbility(player.m_Sit);
        EXPECT_TRUE(runUntil([&] { return player.m_Sit->isSat; }, 4));
    }
    void drivesOff() {
        stand(car->object()->toWorld({1.5f, 0, .3f}), 0);
        act();
        EXPECT_TRUE(runUntil([&] { return drives(); }, 4));
    }
    // Whatever he is doing is ended before he is moved, so that it cannot hold him where he was.
    Object& boy(Vec3 at) {
        auto him = player.ChangeCharacter[Boy];
        him->get<RigidbodyCharacterController>()->TryStopAllAbilities(true);
        him->get<RigidbodyCharacterController>()->SetPosition(at);
        run(.3f);
        return *him;
    }
    void boyFollows(Vec3 at) {
        boy(at).get<CharacterAI>()->DefendStart(&body(), true, true);
        run(1);
    }
    /// Out of whatever holds the body, by the button that says so.
    float walks() {
        // E is pressed just when something holds the body, as on a free one it could begin
        // something instead. The start is read after that, so getting out does not count as
        // walking.
        bool held = player.m_Sit->IsActive() || player.m_Sleep->IsActive() || player.m_Ride->IsActive() || drives() || TownVehicles::now().m_VehicleBase;
        if (held) act(3);
        Vec3  from = body().position();
        float most = 0;
        // A direction may be barred, so all four are tried, each for 1.5 seconds at most. The
        // condition also keeps the greatest distance from the start; once that is over 1, the
        // remaining keys have nothing left to show.
        for (auto key : {"W", "S", "A", "D"}) {
            TouchControls::keyDown(key);
            runUntil([&] { return (most = std::max(most, length(flat(body().position() - from)))) > 1; }, 1.5f);
            TouchControls::keyUp(key);
        }
        // However far the body went, it is not free while it still hangs below a seat, a vehicle
        // or somebody's arms.
        EXPECT_FALSE(body().parent());
        return most;
    }
};

// begin is a plain function pointer, so the lambdas below can capture nothing and get all they
// need through it. PrintTo lets the test library name a failed case in words.
struct Moment {
    const char* what;
    void (*begin)(TwoPlayers& it);
    friend void PrintTo(const Moment& it, std::ostream* out) { *out << it.what; }
};
class TakenOver : public testing::TestWithParam<Moment> {};
}

// The boy takes over in the middle of it and must walk; then she is chosen again and must get out
// of what she was left in.
TEST_P(TakenOver, BothWalkWhateverSheWasDoing) {
    TwoPlayers it;
    GetParam().begin(it);
    it.player.ChangeSelectCharacter(Boy, true);
    it.run(3);
    EXPECT_GT(it.walks(), 1) << "he";
    it.player.ChangeSelectCharacter(Girl, true);
    it.run(1);
    EXPECT_GT(it.walks(), 1) << "she";
}

TEST_P(TakenOver, WhoeverGetsOtherClothesMeanwhileIsFree) {
    TwoPlayers it;
    GetParam().begin(it);
    TownOutfits::now().ClothObjFileName[Girl] = "CharaPlayerGirl/vovuziItokoAlice(Player";
    // The change is known to be done when the player's body bears the new name. It may take a
    // while, so up to 30 seconds are given before the walk is tried.
    TownOutfits::now().ChangeClothPlayer(&it.body(), false, false, {});
    EXPECT_TRUE(it.runUntil([&] { return it.body().name() == "vovuziItokoAlice(Player"; }, 30));
    it.run(1);
    EXPECT_GT(it.walks(), 1);
}

// Each of these nine beginnings runs through both tests above, with a new TwoPlayers each time.
// Where a beginning could quietly fail to happen, it checks itself before the test goes on.
INSTANTIATE_TEST_SUITE_P(, TakenOver, testing::Values(
    Moment{"at her desk with an umbrella", [](TwoPlayers& it) {
        TownMenus::now().ShowGameSetting();
        it.click("/Screens/Menu/Page/Paper/Buttons/Props");
        CanvasCharaEditManager::Instance->ChangeItemParent(ItemParentType::WristR);
        CanvasCharaEditManager::Instance->SetItemObj(1, 0);
        it.click("/Screens/Props/Page/Paper/Close");
        it.sits(it.player.m_CharacterStatus->MySeat);
        EXPECT_TRUE(WornItem::on(&it.body(), ItemParentType::WristR));
    }},
    Moment{"on a horse", [](TwoPlayers& it) {
        auto horse = it.make<RideableObject>("Animal/Blitz", Street);
        it.stand(horse->object()->toWorld({-1, 0, 0}), 0);
        it.act(4);
        EXPECT_EQ(it.player.m_Ride->m_RideID, Ride::Rides);
    }},
    Moment{"on a bicycle", [](TwoPlayers& it) {
        auto bicycle = World::find("Jitensya");
        bicycle->setPose(Street, {});
        it.stand(bicycle->toWorld({-.9f, 0, 0}), 0);
        it.act(1);
        EXPECT_TRUE(TownVehicles::now().m_VehicleBase);
    }},
    Moment{"in a car that rolls, the boy beside her", [](TwoPlayers& it) {
        // He waits on the other side of the car from her, -2.5 against 1.5. W is pressed once he
        // sits, so he is on board when it rolls.
        it.boyFollows(it.car->object()->toWorld({-2.5f, 0, .3f}));
        it.drivesOff();
        EXPECT_TRUE(it.runUntil([&] { return it.player.ChangeCharacter[Boy]->get<Sit>()->IsActive(); }, 12));
        it.press("W", 1);
    }},
    Moment{"in a cup that turns", [](TwoPlayers& it) {
        it.sits(World::first<YuenchiSwitchSpeedTrigger>()->m_AnimeRotate[0]->object()->inChildren<RideCarriage>(true)->object()->inChildren<SitObject>(true));
        it.run(2);
    }},
    Moment{"in the air", [](TwoPlayers& it) {
        it.stand(Street, 0);
        it.press("1", .1f);
        it.press("Space", 1);
        EXPECT_GT(it.body().position().y, 1);
    }},
    Moment{"with the boy in her arms", [](TwoPlayers& it) {
        it.stand(Yard, 0);
        auto arms = it.body().get<Carry>();
        // The next to be chosen is the very one she carries, so he has to come off her before he
        // can walk.
        arms->m_CarryObject = &it.boy(Yard + Forward);
        arms->StartAbility();
        it.run(1.5f);
        EXPECT_TRUE(it.player.ChangeCharacter[Boy]->isBelow(&it.body()));
    }},
    Moment{"hand in hand with the boy", [](TwoPlayers& it) {
        it.stand(Yard, 0);
        it.boyFollows(Yard + Forward);
        auto him = it.player.ChangeCharacter[Boy];
        him->get<CharacterStatus>()->Likability[8] = 60;
        it.player.m_CharacterStatus->GiveChara = him;
        TownTalk::now().ShowTalk();
        tapInTalk("Hold hands");
        it.run(2);
        EXPECT_TRUE(him->get<CharacterAI>()->isHoldHands);
    }},
    Moment{"limp on the ground", [](TwoPlayers& it) {
        it.stand(Street, 0);
        it.body().get<RagdollGenerater>()->RagdollON(3, false);
        it.run(.5f);
    }}));
