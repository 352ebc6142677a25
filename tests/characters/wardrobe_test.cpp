#include "characters/character_base_manager.hpp"
#include "platform/picture.hpp"
#include "tests/characters/person.hpp"

TEST(Wardrobe, HasABodyForEveryPlaceOfItsLists) {
    TestWorld town;
    town.add<CharacterBaseManager>();
    using Wardrobe = CharacterBaseManager;
    EXPECT_EQ(Wardrobe::ClothTypeMobBoy.size(), 83u);
    EXPECT_EQ(Wardrobe::ClothTypeMobGirl.size(), 82u);
    for (auto cloth : Wardrobe::ClothTypeMobBoy) EXPECT_TRUE(Resources::exists(Wardrobe::OutfitPath(cloth, 0))) << enumName(cloth);
    for (auto cloth : Wardrobe::ClothTypeMobGirl) EXPECT_TRUE(cloth == ClothType::Reserved72 || Resources::exists(Wardrobe::OutfitPath(cloth, 1))) << enumName(cloth);
    EXPECT_EQ(Wardrobe::OutfitPath(ClothType::Soccer, 0), "");
}

TEST(Wardrobe, SomebodyElseInsideTheSameClothesStaysTheSamePerson) {
    TestWorld town;
    auto      wardrobe = town.add<CharacterBaseManager>();
    auto      girl = town.make<CharacterStatus>("Cast/4", {3, 0, 5});
    town.frames(2);
    girl->Likability[7] = 33;
    Ref<Object> before = girl->object();
    auto face = girl->m_SkinnedMeshRendererFace;

    EXPECT_FALSE(wardrobe->ChangeCloth(before, ClothType::Soccer, {}, false, false, true, true));
    EXPECT_TRUE(before->active());

    ASSERT_TRUE(wardrobe->ChangeCloth(before, ClothType::Gym, {}, false, false, true, true));
    Ref<Object> after = girl->m_CharacterAI->NewCloth;
    ASSERT_TRUE(after);
    auto she = after->get<CharacterStatus>();
    EXPECT_EQ(she->ID, 4);
    EXPECT_EQ(she->Likability[7], 33);
    EXPECT_EQ(she->m_SkinnedMeshRendererFace, face) << "the face went along";
    EXPECT_TRUE(face->object()->isBelow(after.get()));
    town.run(0.1f);
    EXPECT_FALSE(before) << "the empty body is gone";
    EXPECT_NEAR(after->position().x, 3, 0.1f);
}
