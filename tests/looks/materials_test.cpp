/*
 * Changes snow, outlines, face shadows and weapon colours through MaterialManager and reads the
 * result back from TownWear and from the shapes themselves. The fixture dresses the player before
 * the manager is added and then lets a moment pass.
 */
#include "combat/weapons.hpp"
#include "looks/material_manager.hpp"
#include "platform/picture.hpp"
#include "platform/town_wear.hpp"
#include "save/setting_manager.hpp"
#include "tests/town/player_half.hpp"
#include "town/town_player.hpp"

namespace {
struct Dressed : PlayerHalf {
    Ref<MaterialManager> materials;

    Dressed() {
        town.add<SettingManager>();
        // Place 0 stays empty; the girl stands at 1, where the tests look for her.
        TownPlayer::now().ChangeCharacter = {{}, copy(Resources::object("Cast/8/CharaPlayerGirl/vovuziItokoBody(Player"))};
        materials = town.add<MaterialManager>();
        town.run(.2f);
    }
};
}

TEST(TownsLook, SnowLiesThickerWithEachStepAndOnlyWhereItIsWanted) {
    Dressed girl;
    auto&   town = TownWear::now();
    EXPECT_EQ(town.snow, 0) << "it begins dry";
    // From 5, the first call gives SnowLevel .4 and the second goes round to 0, where less snow
    // lies but still some.
    girl.materials->SnowLevelNum = 5;
    girl.materials->ChangeSnowLevel();
    EXPECT_EQ(girl.materials->SnowLevel, .4f);
    float before = town.snow;
    girl.materials->ChangeSnowLevel();
    EXPECT_EQ(girl.materials->SnowLevelNum, 0) << "after the thickest the thinnest";
    EXPECT_LT(town.snow, before);
    EXPECT_GT(town.snow, 0);
    girl.materials->SnowGrass = false;
    girl.materials->ChangeSnowCate();
    EXPECT_EQ(town.snow, 0);
    // Snow comes back to the roads, while the grass keeps the wish set above.
    girl.materials->ChangeSnow(true);
    EXPECT_FALSE(town.snowy[TownWear::Grass]);
    EXPECT_TRUE(town.snowy[TownWear::Roads]);
}

TEST(TownsLook, OutlinesFacesAndWeaponsFollowTheSettings) {
    Dressed girl;
    auto    body = TownPlayer::now().ChangeCharacter[1];
    auto    line = [&] { return body->inChildren<SkinnedShape>(true)->outline; };
    float   thin = line();
    girl.materials->OutlineCharaONOFF(true);
    EXPECT_GT(line(), thin);
    girl.materials->OutlineCharaONOFF(false);
    EXPECT_EQ(line(), thin);
    girl.materials->ChangeFaceShadowType(1);
    EXPECT_TRUE(TownWear::now().softFaces);
    girl.materials->ChangeFaceShadowType(2);
    // Still soft from type 1: type 2 must change nothing.
    EXPECT_TRUE(TownWear::now().softFaces) << "there is no such light";

    auto weapon = body->inChildren<ShootableWeapon>(true)->object()->inChildren<Shape>(true);
    auto own = weapon->mesh;
    girl.materials->SetWeaponPink();
    Colour pink = unpacked(weapon->mesh->vertices[0].colour);
    EXPECT_GT(pink.r, pink.g);
    girl.materials->ResetWeaponColor();
    // The very same mesh is asked for, not one that looks like it.
    EXPECT_EQ(weapon->mesh, own);
}
