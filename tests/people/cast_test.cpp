/*
 * Loads people by path and checks that what they are fits what they wear, carry and sound like.
 * The number after Cast decides who it is, and a longer path changes the clothes but not the
 * person. What is read from the status alone comes from the shared object, while bags and glasses
 * are looked for among the children of a copy.
 */
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "shapes/person_objects.hpp"
#include "tests/people/person.hpp"

TEST(Cast, ComesByNumberAndPlayersHaveTheirOwn) {
    TestWorld town;
    // Person 4 stands here twice, plain and in other clothes, with the same values. Number 0 is a
    // nameless extra: the ID is -1, and it is the one without a wish to eat.
    struct { const char* path; int id; const char* name; int sex, room; Club club; } cases[] = {
        {"Cast/4", 4, "Mio Hatakeda", 1, 11, Club::Book},
        {"Cast/4/CharaPlayerGirl/vovuziItoko_Mizugi(Player", 4, "Mio Hatakeda", 1, 11, Club::Book},
        {"Cast/135", 135, "Mamoru Tsuji", 0, 0, Club::None},
        {"Cast/8/CharaPlayerGirl/vovuziItokoBody(Player", 8, "Zuru Vovuzi", 1, 11, Club::None},
        {"Cast/48/CharaPlayerBoy/Boku_Uniform1(Player", 48, "Didez Daru", 0, 21, Club::None},
        {"Cast/0/Character/MobGirl_SeihukuB", -1, "", 1, 0, Club::None},
    };
    for (auto [path, id, name, sex, room, club] : cases) {
        auto who = Resources::object(path)->get<CharacterStatus>();
        ASSERT_TRUE(who) << path;
        EXPECT_EQ(who->ID, id) << path;
        EXPECT_EQ(who->Name, name) << path;
        EXPECT_EQ(who->Sex, sex) << path;
        EXPECT_EQ(who->ClassRoom, room) << path;
        EXPECT_EQ(who->JoinedClub, club) << path;
        EXPECT_EQ(who->WantEat.empty(), id == -1) << path;
    }
    // A number that nobody has gives null, which other tests here use to skip gaps.
    EXPECT_FALSE(Resources::object("Cast/99"));
}

TEST(Cast, BoysHaveBlueSchoolBagsAndGirlsPinkOnes) {
    TestWorld town;
    int       bags[2]{};
    for (int id = 1; id <= 16; id++) {
        auto pupil = copy(Resources::object("Cast/" + std::to_string(id)));
        auto bag = pupil->inChildren<Kaban>(true);
        int  sex = pupil->get<CharacterStatus>()->Sex;
        if (!bag) continue;
        // Sex is the index, 0 for boys and 1 for girls.
        bags[sex]++;
        EXPECT_EQ(bag->object()->get<ItemSub>()->objType, sex == 0 ? DeskObjType::KabanBoy : DeskObjType::KabanGirl) << id;
    }
    // Pupils without a bag are passed over, so this makes sure that enough bags of both kinds were
    // compared.
    EXPECT_TRUE(bags[0] > 2 && bags[1] > 2);
}

TEST(Cast, CriesOutInItsOwnVoice) {
    TestWorld town;
    // The underscore makes the whole last word of the sound's name count.
    for (auto [id, voice] : {std::pair{125, "Man"}, {270, "Woman"}, {2, "Boy"}, {42, "Girl"}, {279, "Child"}})
        EXPECT_TRUE(Resources::object("Cast/" + std::to_string(id))->get<CharacterHealth>()->GetDamageSound()[0]->name.ends_with(std::string("_") + voice)) << id;
}

TEST(Cast, KeepsItsGlassesInWhateverClothes) {
    TestWorld town;
    for (const char* path : {"Cast/64", "Cast/64/CharaPlayerGirl/MobGirlGymCloth(Player"}) {
        auto glasses = copy(Resources::object(path))->inChildren<GlassesScript>(true);
        ASSERT_TRUE(glasses) << path;
        EXPECT_EQ(glasses->num, 3) << path;
    }
    // The counterpart: somebody who wears none must not get them from the search.
    EXPECT_FALSE(copy(Resources::object("Cast/4"))->inChildren<GlassesScript>(true));
}

TEST(Cast, PupilsWearWhatTheirTableSaysTheyAre) {
    constexpr int pupils = 96;
    TestWorld town;
    for (int id = 1; id <= pupils; id++) {
        auto pupil = Resources::object("Cast/" + std::to_string(id));
        if (!pupil) continue;
        auto& who = *pupil->get<CharacterStatus>();
        // Holds in both directions: a girl's outfit has Girl in its name, and a boy's must not.
        EXPECT_EQ(pupil->get<PersonLooks>()->look.outfit.find("Girl") != std::string::npos, who.Sex == 1) << who.Name;
    }
}
