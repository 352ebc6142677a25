/*
 * Plays adverts without a real video service and checks that the town and its sound stop and go on
 * again, and that a locked item opens. The fixture hooks the device with lambdas that read its own
 * fields, so a test cuts the network by setting a bool. Playing an advert just stores the callback
 * in tell, and the test then reports the news itself.
 */
#include "looks/look_data.hpp"
#include "music/sound_manager.hpp"
#include "online/adverts.hpp"
#include "platform/ui/controls.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/unlock_type.hpp"
#include "tests/test_world.hpp"

// Videos come from a stand-in: the test tells what it reports and when.
namespace {
struct Adverts : testing::Test {
    TestWorld                       world;
    std::function<void(AdvertNews)> tell;
    bool                            online = true, ready = true;

    Adverts() {
        device().online = [this] { return online; };
        world.make<SettingManager>("SettingManager");
        world.make<AdsManager>("Ads/AdsManager");
        world.managers();
    }
    void plugIn() {
        device().advertReady = [this] { return ready; };
        // Until this has run, tell is empty and calling it would throw, so a test starts an advert
        // before it tells anything.
        device().playAdvert = [this](auto news) { tell = news; return true; };
    }
    bool silent() { return SoundManager::Instance()->volume.mute; }
};
}

TEST_F(Adverts, HoldTheTownAndLetItGoOnHoweverTheyEnd) {
    plugIn();
    // Closed comes after Finished, Failed comes without it; the hold must last up to this last
    // news in both cases.
    for (auto last : {AdvertNews::Closed, AdvertNews::Failed}) {
        EXPECT_TRUE(AdsManager::Instance->PlayMovieReward(1));
        tell(AdvertNews::Started);
        EXPECT_EQ(Time::scale(), 0);
        EXPECT_TRUE(silent());
        if (last == AdvertNews::Closed) tell(AdvertNews::Finished);
        EXPECT_EQ(Time::scale(), 0);
        tell(last);
        EXPECT_EQ(Time::scale(), 1);
        EXPECT_FALSE(silent());
    }
    AdsManager::Instance->PlayMovieReward(-1);
    tell(AdvertNews::Started);
    EXPECT_EQ(Time::scale(), 1);
    tell(AdvertNews::Closed);
    online = false;
    EXPECT_FALSE(AdsManager::Instance->PlayMovieReward(1));
}

TEST_F(Adverts, UnlockWhatTheyWereOfferedFor) {
    auto page = copy(Resources::object("Interface/Unlock"), nullptr);
    auto offer = CanvasAdsUnlockManager::Instance;
    SettingManager::UnLockInit();
    struct { const char* who; bool service, online, opens; } cases[] = {
        {"no service here", false, false, true}, {"offline", true, false, false}, {"with a video", true, true, true}};
    int mask = 40;
    // The order matters: plugIn is not undone, so the case without a service has to come first.
    // The masks are 41, 42 and 43, a fresh one for each case.
    for (auto& it : cases) {
        if (it.service) plugIn();
        online = it.online;
        SettingManager::LockMask.at(static_cast<size_t>(++mask)) = true;
        EXPECT_EQ(offer->Ask(AdsUnlockKind::None, mask, nullptr, UnlockType::Mask), !it.service) << it.who << ": what is free is not asked for";
        EXPECT_EQ(page->active(), it.service) << it.who;
        // No news is told after the click, so with a video the lock must be open as soon as the
        // click returns.
        if (it.service) page->find("Page/Paper/Video/Unlock")->get<Button>()->click();
        EXPECT_EQ(LookData::GetisLockMask(mask), !it.opens) << it.who;
        EXPECT_FALSE(page->active()) << it.who;
    }
    // Unlock takes no argument and opens what SetUnlockItem named before it.
    offer->SetUnlockItem(AdsUnlockKind::CharaChange, 4, nullptr, UnlockType::None);
    offer->Unlock();
    EXPECT_TRUE(SaveGameManager::Unlock_Chara[4]);
}
