/*
 * Checks the people of the town, first in the tables alone and then in the loaded scene. The
 * tables must give nearly all of the first 96 ids one place each, and the loaded people must have
 * matching names, classes, bodies and firm ground under their feet. The last test moves the player
 * and others about and waits for the town to answer. Both scene tests let the world run briefly
 * after loading before they look at anybody.
 */
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/content/data_file.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "shapes/person_tables.hpp"
#include "talk/chat_change.hpp"
#include "tests/test_world.hpp"
#include "town/town_player.hpp"

#include <filesystem>
#include <set>

TEST(Town, HasItsPeople) {
    std::set<int> there;
    for (auto& file : std::filesystem::directory_iterator(CONTENT_FOLDER "/town/people")) {
        auto table = Table::read(file.path().string());
        // The column is found by its heading, so its place may differ from file to file.
        auto column = std::ranges::find(table->columns, "person") - table->columns.begin();
        for (auto& row : table->rows) {
            int id = std::stoi(row.cells[column]);
            EXPECT_TRUE(tailor::Tables::read().cast.contains(id)) << id;
            // The set is shared by all files, so a person listed in two of them is caught as well
            // as one listed twice in the same file.
            EXPECT_TRUE(there.insert(id).second) << id << " is there twice";
        }
    }
    // Ids above 96 may occur too; they have to be in the cast and be unique, but none is demanded.
    for (int id = 1; id <= 96; id++)                       // two seats are the players'
        EXPECT_EQ(there.contains(id), id != 8 && id != 48) << id;
}

TEST(Town, PeopleAreThemselvesAndAtHomeInTheirBodies) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.run(.5f);
    int  awake = 0;
    // Sleeping people are included. They are checked for name, class and parts, and left out where
    // a body has to be standing somewhere.
    auto people = World::find("People")->allInChildren<CharacterStatus>(true);
    EXPECT_GT(people.size(), 140u);
    for (auto& who : people) {
        auto person = who->object();
        if (person->name() == "Keikan") continue;          // known by this, whoever is on duty
        EXPECT_EQ(who->Name, person->name());
        // People without a class get a number below zero from GetClassroomFromID and are expected
        // to carry 0.
        EXPECT_EQ(who->ClassRoom, std::max(StudentManager::GetClassroomFromID(who->ID), 0)) << who->Name;
        EXPECT_FALSE(person->get<CharacterHealth>()->GetDamageSound().empty()) << who->Name;
        EXPECT_TRUE(person->find("Mesh")->get<IsRendered>() && person->get<NavAgent>()) << who->Name;
        if (!person->active()) continue;

        awake++;
        EXPECT_TRUE(who->m_SkinnedMeshRendererFace && who->Headtrm) << who->Name;
        Vec3   feet = person->position();
        RayHit ground;
        // Starts .5 above the feet and reaches 1.5 below them, so ground slightly too high is
        // found as well as too low. The Player layer is left out so that a body is not taken for
        // the floor. A miss ends the test, since ground would hold no point to compare.
        ASSERT_TRUE(Physics::ray(feet + Up * .5f, -Up, &ground, 2, ~layerMask({"Player"}))) << who->Name;
        EXPECT_NEAR(ground.point.y, feet.y, .12f) << who->Name;
    }
    // The checks on ground and face are skipped for sleepers, so enough people must be awake for
    // them to mean something.
    EXPECT_GE(awake, 25);
}

TEST(Town, HasPeaceInItsShrineAndAnOfficerWhereThePlayerIs) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.run(.5f);
    // Moves people through their controller, which drives the body, and not by setting the
    // object's position.
    auto place = [](const Ref<Object>& who, Vec3 at) { who->get<RigidbodyCharacterController>()->SetPosition(at); };
    auto player = TownPlayer::now().m_Character;
    auto angry = World::find("Kinzo Ginda"), officer = World::find("Keikan");
    ASSERT_TRUE(angry && officer);

    place(player, {-20, 4, -196});
    angry->get<CharacterStatus>()->isMood = -4;
    place(angry, {-37, 4.85f, -193});
    // Set to -4 just before, so a mood of 0 must come from the town itself and within the given
    // time.
    EXPECT_TRUE(town.runUntil([&] { return angry->get<CharacterStatus>()->isMood == 0; }, 1));
    EXPECT_FALSE(angry->get<ChatChange>()->ForRich) << "nor does money upset the tax collector any more";

    // The two places are about 1700 apart, so an officer who stayed put could not be within 30 of
    // both.
    for (Vec3 at : {Vec3{710, 22.1f, 1466}, Vec3{82, .1f, -120}}) {     // the lake, the quarter
        place(player, at);
        EXPECT_TRUE(town.runUntil([&] { return distance(officer->position(), at) < 30; }, 5)) << at.x;
    }
}
