// Robbers, runaway scrubs and gold bars.
#include "combat/health.hpp"
#include "events/collection_manager.hpp"
#include "events/event_resident.hpp"
#include "events/missions.hpp"
#include "npc/character_ai.hpp"
#include "platform/picture.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "shapes/person_objects.hpp"
#include "tests/events/visit.hpp"
#include "town/town_buttons.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "traffic/checkpoint.hpp"
#include "traffic/police_manager.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

namespace {
// Plays the robbers, the search for scrubs and the game of tag to their ends and reads the outcome
// from the managers' lists and counters, the trophies and the screen. A Visit moves her about,
// talks to residents and lets time pass; missions begin on their manager or through a talk. Later
// steps of a test build on what earlier ones left running, so their order matters. In the count
// made here, an entry that is gone and one that is switched off are both left out.
int alive(const std::vector<Ref<Object>>& all) {
    return static_cast<int>(std::count_if(all.begin(), all.end(), [](auto& one) { return one && one->active(); }));
}
// Part of the body's name is enough and the first match wins; with no match the result is empty.
Ref<Object> resident(const std::string& name) {
    for (auto& one : World::all<EventResident>())
        if (one->Body && one->Body->name().find(name) != std::string::npos) return one->Body;
    return {};
}
const std::string& counted() { return CollectionManager::Instance->Numtxt->text; }

/// The shop that the alarm names is the one out of which the robber comes.
void expectToldOf(Vec3 robber) {
    constexpr std::pair<const char*, const char*> shops[] = {{"コンビニ", "Conveni"}, {"寿司屋", "Sushi"}, {"カフェ", "Cafe"}, {"ケーキ屋", "Cake"}, {"たこ焼き屋", "Takoyaki"},
                                                             {"サクマ商事", "Sakuma"}, {"ソフトクリーム屋", "Ice"}};
    // Each shop has a marker named after the second half of its pair, as in Sushi_Work. The shop
    // whose marker is nearest to the robber must have its first half in the message.
    auto far = [&](auto& shop) { return distance(World::find(std::string(shop.second) + "_Work")->position(), robber); };
    auto& text = TownMessages::now().m_MessageText->text;
    EXPECT_NE(text.find(std::ranges::min_element(shops, {}, far)->first), std::string::npos) << text;
}
}

TEST(Robbers, RunUntilAllAreCaughtOrOneGetsAway) {
    Visit it;
    auto& mission = *GoutouManager::Instance;
    auto& running = TrophyManager::Instance->GoutouRunning;
    mission.EventStart(1);
    it.run(3);
    // At the next check 6.2 seconds have passed since the first start but 3.2 since this one, and
    // nobody may be there yet. A robber left over from the first start would show up in the count.
    // One second later the first of this start has come.
    mission.EventStart(1);                             // once more: the first robber of before stays away
    it.run(3.2f);
    EXPECT_EQ(mission.SpawnCount, 0);
    it.run(1);
    EXPECT_EQ(mission.SpawnCount, 1);
    EXPECT_EQ(TownMusic::now().EnemyObjs.size(), 1) << "the radar marks them";
    auto arrow = World::find("Way of the mission");
    ASSERT_TRUE(arrow);
    // Both directions are flattened and have length one, so .9 allows about 26 degrees to either
    // side, and a difference in height does not matter.
    EXPECT_GT(dot(normalised(flat(arrow->forward())), normalised(flat(mission.SpawnedEnemies[0]->position() - arrow->position()))), .9f) << "and an arrow leads there";
    Vec3 ahead = flat(Camera::main()->object()->forward());
    for (bool behind : {false, true}) {
        // The arrow is turned by hand, ahead of the camera and then straight back; its second
        // child is the bent shape, shown in the second case only.
        pointFrom(*arrow, {}, behind ? -ahead : ahead);
        EXPECT_EQ(arrow->child(1)->active(), behind) << "it bends back to whoever is behind one";
    }
    Vec3 right = cross(Up, ahead);
    // The first side comes again at the end, so that the bend must also be able to swing back.
    for (float side : {1.f, -1.f, 1.f}) {
        pointFrom(*arrow, {}, -ahead + right * side);
        auto  bend = arrow->child(1)->get<Shape>();
        auto& corners = bend->mesh->vertices;
        // The lowest corner of the mesh is the tip. The way from the middle to it is turned into
        // the world and measured along right; multiplied by side, it is positive only if the tip
        // lies on the side she has to turn to.
        Vec3  tip = std::ranges::min_element(corners, {}, [](auto& corner) { return corner.at.y; })->at, middle = bend->mesh->bounds.middle();
        EXPECT_GT(dot(bend->object()->rotation() * (tip - middle), right) * side, 0) << "round by the nearer side";
    }
    for (size_t i = 0; i < 7; i++) {
        // Shortened anew for each robber to keep the wait brief. The wait is an ASSERT because the
        // lines after it reach for entry i.
        mission.SpawnInterval = 0.5f;
        ASSERT_TRUE(it.runUntil([&] { return mission.SpawnedEnemies.size() > i; }, 15));
        expectToldOf(mission.SpawnedEnemies[i]->position());
        mission.SpawnedEnemies[i]->get<Health>()->Damage(1000, {}, {}, TownPlayer::now().m_Character, {});
        EXPECT_EQ(counted(), std::to_string(i + 1));
    }
    EXPECT_TRUE(it.won(TrophyID::GoutouLV1));
    it.run(2.5f);
    EXPECT_FALSE(running);
    EXPECT_TRUE(mission.SpawnedEnemies.empty());
    EXPECT_FALSE(arrow->active());

    mission.EventStart(2);
    it.run(4);
    auto tunnel = World::find("TunnelEnd")->position();
    // Instead of waiting for an escape, the first robber is set down at the end of the tunnel. One
    // escape is enough: the mission ends, the others vanish and there is no trophy.
    mission.SpawnedEnemies[0]->get<RigidbodyCharacterController>()->SetPosition(tunnel);
    EXPECT_TRUE(it.runUntil([&] { return !running; }, 8)) << "one of them got away";
    EXPECT_EQ(alive(mission.SpawnedEnemies), 0);
    EXPECT_FALSE(it.won(TrophyID::GoutouLV2));
}

TEST(Robbers, AreCaughtInTheUniformOfThePoliceBoxAndNobodyElseIs) {
    Visit it;
    auto worn = [] { return TownPlayer::now().m_Character->get<PersonLooks>()->look.outfit; };
    // Holds E for a tenth of a second, then waits up to 20 seconds for an outfit other than the
    // one before. False means that nothing was changed.
    auto change = [&](const std::string& before) {
        TouchControls::keyDown("E");
        it.run(.1f);
        TouchControls::keyUp("E");
        return it.runUntil([&] { return worn() != before; }, 20);
    };
    std::string own = worn();
    it.go({65.2f, .1f, -121.3f});
    ASSERT_TRUE(change(own)) << "it hangs there";
    ASSERT_TRUE(PoliceManager::isOfficer(*TownPlayer::now().m_Character));
    EXPECT_TRUE(TownButtons::now().TouchRig_Mission->active());

    GoutouManager::Instance->EventStart(1);
    auto passerBy = World::find("/People/Police/Keikan");
    auto health = passerBy->get<Health>();
    // Three blows of 40 from her, in uniform and while robbers are about, must neither hurt the
    // officer nor start a chase.
    for (int blows = 0; blows < 3; blows++) {
        health->Damage(40, {}, {}, TownPlayer::now().m_Character, {});
        it.run(1);
    }
    EXPECT_EQ(health->m_CurrentHealth, health->m_MaxHealth);
    EXPECT_FALSE(PoliceManager::Instance->isChasing()) << "one officer bonks another";
    GoutouManager::Instance->HideInvoke();

    ASSERT_TRUE(change(worn()));
    EXPECT_EQ(worn(), own);
}

// The name of the first piece of music that is playing, or an empty text in silence; other sounds
// are passed over by their kind.
static std::string music() {
    for (auto& one : World::all<SoundSource>())
        if (one->playing() && one->clip->kind == "music") return one->clip->name;
    return "";
}

TEST(Scrubs, AreFoundOneByOneForTheHiddenCat) {
    Visit it;
    auto& mission = *ScrubManager::Instance;
    auto  cat = resident("Riziv");
    ASSERT_TRUE(cat);
    it.go(cat->position() - Forward);
    it.ask(cat, -1);
    EXPECT_TRUE(it.won(TrophyID::FindRizivZiva));
    auto page = CanvasSerihuLongManager::Instance;
    ASSERT_TRUE(page && page->object()->active()) << "he says who he is";
    page->object()->setActive(false);
    EXPECT_TRUE(TownMenus::now().m_CanvasUserController->active()) << "and one walks on";
    // Noted before the search begins, as the later checks compare with it.
    auto usual = music();
    it.ask(cat, 1);
    EXPECT_TRUE(TrophyManager::Instance->ScrubCollectRunning);
    it.run(1);
    ASSERT_EQ(alive(mission.Sobjs), 10);
    EXPECT_NE(music(), usual);

    mission.EndMission();
    it.run(1);
    EXPECT_EQ(music(), usual) << "whoever gives up hears the town again";
    mission.StartMakeScrub();
    it.run(0.1f);
    // Only a tenth of a second after the start. The second that follows gives stragglers time to
    // appear, and none may.
    mission.EndMission();                              // while they are still coming
    it.run(1);
    EXPECT_EQ(alive(mission.Sobjs), 0);
    mission.StartMakeScrub();
    TrophyManager::Instance->ScrubCollectRunning = true;
    it.run(1);

    // She stands on it for half a second, long enough to touch it again and again.
    it.go(mission.Sobjs[0]->position(), 12, 0.5f);
    EXPECT_EQ(counted(), "1") << "however often it was touched";
    // The robbers push the search aside and its count falls back to zero; asking the cat again
    // then ends the robbers in turn. Either mission gives way to the newer one.
    GoutouManager::Instance->EventStart(1);            // something more urgent
    EXPECT_EQ(alive(mission.Sobjs), 0);
    EXPECT_EQ(mission.CollectedScrub, 0);
    it.ask(cat, 1);
    EXPECT_FALSE(TrophyManager::Instance->GoutouRunning);
    it.run(1);
    for (int i = 0; i < 10; i++) {
        if (!mission.Sobjs[static_cast<size_t>(i)]) continue;
        it.go(mission.Sobjs[static_cast<size_t>(i)]->position(), 12, 0.3f);
        // The scrub found before the robbers came no longer counts, so the first stop must give 1
        // and the tenth 10.
        EXPECT_EQ(mission.CollectedScrub, i + 1);
    }
    // Read before the cat is told, since the reward of 10'000 is paid in that talk and not with
    // the last scrub.
    int money = TownPlayer::now().m_CharacterStatus->Money;
    it.go(cat->position() - Forward);
    it.ask(cat, -1);
    EXPECT_TRUE(it.won(TrophyID::ScrubCollect));
    EXPECT_FALSE(TrophyManager::Instance->ScrubCollectRunning) << "another mission would end it again";
    EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, money + 10'000);
    it.run(1);
    EXPECT_EQ(alive(mission.Sobjs), 10) << "and all are at home";
}

TEST(GoldBars, AreCollectedInAGameOfTagAndTheGameCanBePlayedAgain) {
    Visit it;
    auto& game = *KinkaiManager::Instance;
    it.ask(resident("_Oni(TPC(Green"), 1);
    Vec3 gate = World::find("Gate of the game")->position();
    // The level is set before she steps back from the gate and onto it again, which starts each
    // round; the talk at the top is needed just once.
    struct { int level, bars; } rounds[] = {{1, 5}, {2, 9}, {3, 12}};
    for (auto [level, bars] : rounds) {
        game.Level = level;
        it.go(gate - Forward * 4, 12, 0.5f);
        it.go(gate, 12, 1);
        EXPECT_TRUE(TrophyManager::Instance->OnigokoRunning);
        ASSERT_EQ(alive(game.Sobjs), bars);
        // Goes through a copy, so that the walk does not depend on what collecting does to the
        // list.
        for (auto& bar : std::vector(game.Sobjs)) it.go(bar->position(), 12, 0.2f);
        EXPECT_TRUE(it.won(TrophyID::OnigokoLV1));
        it.run(1.2f);
        EXPECT_FALSE(TrophyManager::Instance->OnigokoRunning);
        EXPECT_FALSE(CollectionManager::Instance->CollectionObj->active());
    }
}
