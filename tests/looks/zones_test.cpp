/*
 * Checks a zone that turns people small, or tall again, as they enter, and two markers that follow
 * the locks in SettingManager. The zone is tried by moving a girl in and out while the physics
 * run, the markers by opening locks and having them check again.
 */
#include "looks/change_body_trigger.hpp"
#include "looks/unlock_markers.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "save/setting_manager.hpp"
#include "tests/town/player_half.hpp"
#include "town/town_outfits.hpp"

TEST(SizeZone, MakesWhoeverComesInSmallAndTheNextTimeTallAgain) {
    PlayerHalf play;
    auto       zone = play.town.add<BoxCollider>("Zone", {0, 1, 0});
    zone->setSize({2, 4, 2});
    zone->setTrigger(true);
    zone->object()->add<ChangeBodyTrigger>();
    play.town.ground();
    auto girl = copy(Resources::object("Cast/8"), {20, 0, 0}, {})->get<CharacterStatus>();
    play.town.frames(2);
    float own = girl->object()->localScale().y;
    // She is taken out at the end of each round because the zone acts on coming in: the first
    // entry makes her small, the second gives her size back.
    for (bool small : {true, false}) {
        girl->object()->setPosition({0, 0, 0});
        play.town.run(0.3f);
        EXPECT_EQ(girl->beChild, small);
        EXPECT_EQ(girl->object()->localScale().y < own, small);
        EXPECT_EQ(girl->object()->findBelow("Head")->localScale().y > 1.1f, small) << "small people have large heads";
        girl->object()->setPosition({20, 0, 0});
        play.town.run(0.3f);
    }
}

TEST(UnlockMarkers, AppearWithTheOutfitAndGoWithTheLock) {
    PlayerHalf play;
    play.town.add<SettingManager>();
    auto rail = play.town.add<VisibleObjOnUnlockCloth>("Rail");
    rail->LockNums = {-1, 4};
    auto badge = play.town.add<VisibleObjUnlock>("Badge");
    badge->unlockType = UnlockType::Wings;
    badge->num = 2;
    play.town.run(2.2f);
    EXPECT_FALSE(rail->object()->active());
    EXPECT_TRUE(badge->object()->active());

    SettingManager::LockClothingGirl[4] = SettingManager::LockWings[2] = false;
    // The rail has put itself on this list, through which it is reached while it is hidden.
    for (auto& waiting : TownOutfits::now().visibleObjOnUnlockCloth) waiting->CheckStart(false);
    badge->Check();
    EXPECT_TRUE(rail->object()->active());
    EXPECT_FALSE(badge->object()->active());
}
