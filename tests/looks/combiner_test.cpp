/*
 * Joins a body, its skirt and its face into one skinned shape and checks that corners, named
 * shapes and bones are all found again in the result.
 */
#include "looks/skinned_mesh_combiner.hpp"
#include "platform/picture.hpp"
#include "tests/test_world.hpp"

TEST(SkinnedMeshCombiner, MakesOneShapeThatMovesAsAllDidBefore) {
    TestWorld town;
    auto      girl = copy(Resources::object("Cast/8"));
    town.frames(1);
    auto   body = girl->find("Mesh"), skirt = body->find("Skirt"), face = girl->findBelow("face");
    auto   before = body->get<SkinnedShape>();
    // Counted now, because the objects of skirt and face are destroyed by the joining and cannot
    // be asked later.
    size_t corners = before->mesh->vertices.size() + skirt->get<SkinnedShape>()->mesh->vertices.size() + face->get<SkinnedShape>()->mesh->vertices.size();
    int    swings = skirt->get<SkinnedShape>()->shapeCount();
    ASSERT_GT(swings, 0);

    body->setActive(false);                            // so that it wakes with its settings
    auto combiner = body->add<SkinnedMeshCombiner>();
    combiner->combineOnAwake = false;
    // The skirt is put before the body's own shape, so the result must not depend on the body
    // coming first.
    combiner->smRenderers = {skirt->get<SkinnedShape>(), before, face->get<SkinnedShape>()};
    body->setActive(true);
    town.frames(1);
    town.frames(1);
    ASSERT_TRUE(body) << "it never takes itself away";
    EXPECT_FALSE(skirt);
    EXPECT_FALSE(face);
    auto whole = body->get<SkinnedShape>();
    // More corners are allowed, fewer would mean that a part was lost.
    EXPECT_GE(whole->mesh->vertices.size(), corners);
    EXPECT_GE(whole->shapeNamed("SkirtLeft"), 0);
    EXPECT_GE(whole->shapeNamed("EyeClose"), 0);
    std::set<std::string> bones(whole->mesh->bones.begin(), whole->mesh->bones.end());
    EXPECT_EQ(bones.size(), whole->mesh->bones.size()) << "no bone is there twice";
    // Skin refers to bones by index, so an index past the joined list would read beyond its end.
    for (auto& skin : whole->mesh->skin)
        for (uint8_t bone : skin.bone) ASSERT_LT(bone, whole->mesh->bones.size());
    for (auto& bone : whole->bones()) EXPECT_TRUE(bone);
}
