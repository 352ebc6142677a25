// A friend who comes along is there at every place that one can travel to.
#include "combat/condition.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "platform/physics.hpp"
#include "platform/ui/images.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_hp_ui.hpp"
#include "tests/events/visit.hpp"
#include "town/town_music.hpp"
#include "town/town_talk.hpp"
#include "town/town_warps.hpp"
#include "ui/button_setting.hpp"

namespace {
/// All that the page of places offers.
std::vector<Ref<Object>> destinations() {
    // Home goes in first, apart from the places that the buttons name. Buttons without a place are
    // passed over.
    std::vector<Ref<Object>> all{TownWarps::now().WarpPointHome};
    for (auto& button : World::all<ButtonSetting>(true))
        if (button->trm) all.push_back(button->trm);
    return all;
}

bool standsInSomething(const Object& body) {
    static const uint32_t people = layerMask({"Player", "Enemy", "CharacterCollider"});
    // Feels with a small ball of 0.1 at 0.8 above the feet, about the middle of the body. People
    // and the body itself do not count, so what is left is scenery.
    return Physics::touches(body.position() + Up * 0.8f, 0.1f, QueryLayers & ~people, Triggers::Ignore, &const_cast<Object&>(body));
}
}

TEST(Journeys, FriendsComeAlongToEveryPlace) {
    Visit  town;
    auto&  player = *TownPlayer::now().m_Character;
    std::vector<Ref<CharacterAI>> friends;
    // Takes the first three who have an ID above 0 and are not the player's character. At least
    // two are needed, since the distance between the first two is measured below.
    for (auto& who : World::find("People")->allInChildren<CharacterAI>())
        if (friends.size() < 3 && who->m_CharacterStatus->ID > 0 && !who->isPlayerChara) friends.push_back(who);
    for (auto& one : friends) one->DefendStart(&player, true, true);
    auto places = destinations();
    EXPECT_GT(places.size(), 10u);
    for (auto& place : places) {
        SCOPED_TRACE(place->name());
        auto voice = player.get<ChatEvent>();
        // The words are meant to last for 10, yet must be gone 0.3 seconds after the warp, so it
        // is the journey that has to clear them.
        voice->Chat("Off we go!", 10);
        TownWarps::now().Warp(place);
        town.run(.3f);
        EXPECT_TRUE(std::ranges::none_of(TownTalk::now().ChatBubbles, [&](auto& one) { return one->m_Character == &player && one->ChatText->text == "Off we go!"; }));
        town.run(2.7f);
        // Compares two truths, so it fails both if the tune is missing in the park and if it plays
        // elsewhere.
        EXPECT_EQ(TownMusic::now().Sound_BGM_MainID == BGMTrack::Yuenchi, place->name().find("Yuenchi") != std::string::npos) << "the park's tune is the park's";
        for (auto& one : friends) {
            EXPECT_LT(distance(one->object()->position(), player.position()), 5) << one->name();
            // Checked apart from the distance: a friend on a roof or a floor below could still be
            // within 5 m.
            EXPECT_LT(std::abs(one->object()->position().y - player.position().y), 0.6f) << one->name();
            EXPECT_FALSE(standsInSomething(*one->object())) << one->name();
        }
        // Friends who arrive together must not stand inside one another.
        EXPECT_GT(distance(friends[0]->object()->position(), friends[1]->object()->position()), 0.3f);
    }
}

TEST(Journeys, WhoeverWasFallingHasLandedThere) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.run(2);
    auto  player = TownPlayer::now().m_Character, mate = StudentManager::Instance->GetStudentsObj(2, 2)[1], beach = World::find("Warp_Beach");
    mate->setActive(true);                             // it was at home
    mate->get<CharacterAI>()->DefendStart(player, true, true);
    TownWarps::now().Warp(beach);
    town.run(1);
    // Both are lifted 12 m. In 0.7 seconds one falls about 2.4 m at ordinary gravity, so they are
    // still in the air when the second warp comes.
    for (auto& one : {player, mate}) one->get<RigidbodyCharacterController>()->SetPosition(one->position() + Up * 12);
    town.run(0.7f);
    // Without a fall under way the rest would pass and prove nothing, hence ASSERT.
    ASSERT_TRUE(mate->get<Fall>()->IsActive());
    TownWarps::now().Warp(beach);
    // Half a second is too short to fall the remaining height, so the fall must have been ended by
    // the warp and not by the ground.
    town.run(0.5f);
    for (auto& one : {player, mate}) EXPECT_FALSE(one->get<Fall>()->IsActive()) << one->name();
}

TEST(Journeys, WhoeverWasKnockedOverGetsUpThere) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.run(2);
    auto player = TownPlayer::now().m_Character, mate = StudentManager::Instance->GetStudentsObj(2, 2)[1];
    mate->setActive(true);
    mate->get<CharacterAI>()->DefendStart(player, true, true);
    TownWarps::now().Warp(World::find("Warp_Shops"));
    town.run(1);
    // The friend is a loose body when the journey starts, so the warp has to bring along somebody
    // who cannot walk or follow.
    mate->get<RagdollGenerater>()->RagdollON(3, false);
    town.run(.5f);
    ASSERT_TRUE(isFallen(*mate));
    TownWarps::now().Warp(World::find("Warp_Beach"));
    // Leaves time to get up after the arrival. Being on their feet is not enough: the friend must
    // also be within 4 m of the player, and not back at the shops.
    town.run(8);
    EXPECT_FALSE(isDown(*mate));
    EXPECT_LT(distance(mate->position(), player->position()), 4);
}
