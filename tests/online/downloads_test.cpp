/*
 * Fetches content from a local server and fills areas and meshes with it, to check what is kept,
 * what is refused and what the player is told. The fixture puts the cache into the test's folder
 * and lets a test cut the network through a bool. Answers arrive while the world runs, so the
 * tests either wait for a condition or let a set time pass. An area that was filled is also noted
 * in SettingManager::loadedAssets, which decides whether it may load again without asking.
 */
#include "online/download_asset_trigger.hpp"
#include "online/download_mesh_script.hpp"
#include "platform/device.hpp"
#include "platform/picture.hpp"
#include "platform/remote_content.hpp"
#include "platform/ui/images.hpp"
#include "save/setting_manager.hpp"
#include "tests/local_server.hpp"
#include "tests/test_world.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/canvas_system_massage_manager.hpp"

namespace {
struct Downloads : testing::Test {
    TestWorld world;
    bool      online = true;

    Downloads() {
        setenv("XDG_CACHE_HOME", files::folder().c_str(), 1);
        device().online = [this] { return online; };
        world.make<SettingManager>("SettingManager");
        world.managers();
    }
    // The variable belongs to the whole process; left set, it would send the next test to a server
    // that is gone.
    ~Downloads() { unsetenv("HOLLOWMERE_CONTENT"); }

    Ref<Object> fetched(const std::string& key) {
        // Kept apart from the object, because a null object is an answer too and must end the
        // wait.
        bool        answered = false;
        Ref<Object> got;
        remote_content::object(key, [&](Ref<Object> made) { got = made, answered = true; });
        EXPECT_TRUE(waitFor(world, [&] { return answered; })) << key;
        return got;
    }
};
}

TEST_F(Downloads, ComeOnceAndOnlyWhole) {
    EXPECT_TRUE(fetched("Ads/AdsManager.template"));                    // the game came with it
    // The first page arrives without an error but is no object data, so it must not be kept: the
    // second fetch asks again and gets the swing. The third is served from the cache, which leaves
    // the count at two requests.
    LocalServer server({LocalServer::page("<html>not yet</html>"), LocalServer::page(R"({"Far/Swing": {"name": "Swing"}})")});
    setenv("HOLLOWMERE_CONTENT", server.address.c_str(), 1);
    EXPECT_FALSE(fetched("Far/Swing"));
    auto swing = fetched("Far/Swing");
    ASSERT_TRUE(swing);
    EXPECT_EQ(swing->name(), "Swing");
    EXPECT_TRUE(fetched("Far/Swing"));
    EXPECT_EQ(server.requests().size(), 2u);
    EXPECT_TRUE(server.requests()[0].starts_with("GET /Far/Swing "));

    // The first answer is well formed but lacks the key that was asked for, Far/Slide; the second
    // is no sound. Both must come back as null and leave nothing in the cache.
    LocalServer other({LocalServer::page(R"({"Far/Sorry": {}})"), LocalServer::page("no music")});
    setenv("HOLLOWMERE_CONTENT", other.address.c_str(), 1);
    EXPECT_FALSE(fetched("Far/Slide"));
    bool answered = false;
    // Becomes true for a null clip alone, so a clip that did arrive would let the wait below fail.
    remote_content::clip("Far/Song (2)", [&](ClipRef clip) { answered = !clip; });
    EXPECT_TRUE(waitFor(world, [&] { return answered; }));
    EXPECT_FALSE(remote_content::exists("Far/Slide") || remote_content::exists("Far/Song (2)"));       // asked for again next time
    // Keys are escaped for the address: the space becomes %20 and the brackets %28 and %29.
    EXPECT_TRUE(other.requests()[1].starts_with("GET /Far/Song%20%282%29 "));

    auto kept = files::cacheFolder() / "content";
    EXPECT_TRUE(std::filesystem::exists(kept));
    // Noted by hand, so that the removal has an entry to clear besides the files.
    SettingManager::loadedAssets.items().push_back({"LiveHouse", true});
    world.add<ButtonSetting>()->object()->send("RemoveAllDLData");
    EXPECT_FALSE(std::filesystem::exists(kept));
    EXPECT_TRUE(SettingManager::loadedAssets.empty());
    EXPECT_TRUE(CanvasSerihuLongManager::Instance->object()->active()) << "the player hears of it";
}

TEST_F(Downloads, FillAnAreaOnceThePlayerAgreesAndAgainAfterItWasLetGo) {
    auto area = world.add<DownloadAssetTrigger>("Live house");
    auto line = world.make<CanvasSystemMassageManager>("Interface/SystemLine");
    auto sign = world.add<Shape>("Sign");
    auto drum = world.add<Shape>("Drum");
    auto stage = makeObject("Stage");
    stage->setActive(false);
    area->key = "LiveHouse";
    area->TriggerMesh = sign;
    area->gobj = {stage};
    area->_meshRenderers = {{drum, "Town/Lanterns"}};
    area->_audioClips = {{nullptr, "cast (2)"}};
    area->StartDownload();
    // A second start while the first one runs must change nothing; the area is counted once below.
    area->StartDownload();
    EXPECT_TRUE(waitFor(world, [&] { return stage->active(); }));
    EXPECT_TRUE(drum->mesh && area->GetAudioClip(0) && !area->object()->active());
    EXPECT_FALSE(sign->enabled()) << "what it stood for is here";
    EXPECT_FALSE(line->object()->active()) << "nothing is loading any more";
    EXPECT_EQ(SettingManager::loadedAssets.size(), 1);

    // Letting go gives the mesh, the clip and the stage back and shows the sign again, but the
    // area stays in loadedAssets. That is why being seen is enough to load it anew, with no
    // StartDownload and no second entry.
    area->ReleaseAssets();
    world.run(.2f);
    EXPECT_TRUE(sign->enabled());
    EXPECT_FALSE(drum->mesh || area->GetAudioClip(0) || stage->active());
    area->onSeen();
    EXPECT_TRUE(waitFor(world, [&] { return area->Success(); }));
    EXPECT_EQ(SettingManager::loadedAssets.size(), 1);
    // Emptied first, so that the one entry found afterwards can only come from what the new
    // manager read back.
    SettingManager::loadedAssets.clear();
    world.make<SettingManager>("SettingManager");
    EXPECT_EQ(SettingManager::loadedAssets.size(), 1) << "the next start asks again";
}

TEST_F(Downloads, SayWhyTheyEnd) {
    auto dialog = CanvasSerihuLongManager::Instance;
    // Both ways of failing keep the dialog shut for 2.5 seconds and have it open by 5.5; the
    // heading alone tells them apart.
    for (bool network : {false, true}) {
        online = network;
        auto area = world.add<DownloadAssetTrigger>("Far away");
        area->key = "Nowhere/Thing.template";
        area->StartDownload();
        world.run(2.5f);
        EXPECT_FALSE(dialog->object()->active());
        world.run(3);
        EXPECT_TRUE(dialog->object()->active());
        EXPECT_EQ(dialog->Sname->text, network ? "Time out" : "Offline : Can't connect");
        // Closed again, or the next round would find it open at its first check.
        dialog->object()->setActive(false);
        // The area stays active and is not noted as loaded, so the player can try it again.
        EXPECT_TRUE(area->object()->active() && !DownloadAssetTrigger::CheckLoadedAssets(area->key));
    }
}

TEST_F(Downloads, APartThatIsNowhereIsSaidToBe) {
    auto sleeve = makeObject("Sleeve");
    // Asleep until the mesh name is set, so that the script already has it when it wakes.
    sleeve->setActive(false);
    sleeve->add<Shape>();
    sleeve->add<DownloadMeshScript>()->meshAssetName = "Nowhere/Sleeve";
    sleeve->setActive(true);
    auto dialog = CanvasSerihuLongManager::Instance;
    EXPECT_TRUE(waitFor(world, [&] { return dialog->object()->active(); }));
    EXPECT_EQ(dialog->Sname->text, "Not Found");
}
