/*
 * Checks how faces take on expressions and lose them again. Girl makes a whole character and stops
 * its animator, after which the tests call the SetShape methods and read the weights of the blend
 * shapes on the face and on the separate mesh of the eyes. Timed expressions are followed by a run
 * of the world slightly longer than their time, while the lips move a step with each call and need
 * no frames.
 */
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "tests/people/person.hpp"

#include <map>

namespace {
/// Somebody with a real face, whose clips keep still.
struct Girl {
    TestWorld            town;
    Ref<CharacterStatus> who = town.make<CharacterStatus>("Character/MobGirl_SeihukuB");

    Girl() {
        town.frames(1);
        // With the animator off, no clip writes to the shapes, so the weights that the tests read
        // come from the calls they make.
        who->m_Animator->setEnabled(false);
    }
    float shape(const char* name) const {
        auto face = who->m_SkinnedMeshRendererFace;
        return face->weight(face->shapeNamed(name));
    }
};
}

TEST(Faces, AreFoundOnEveryBody) {
    Girl girl;
    ASSERT_TRUE(girl.who->m_SkinnedMeshRendererFace);
    ASSERT_TRUE(girl.who->m_SkinnedMeshRendererEyes);
    // The keys are indices into a mesh's shapes, so 0 is a valid one and a negative one means that
    // the shape was not found.
    for (int key : {girl.who->ShapeKey_EyeSmile, girl.who->ShapeKey_EyeClose, girl.who->ShapeKey_MouthOpen, girl.who->ShapeKey_MouthSmile,
                    girl.who->ShapeKey_EyeBrowAnger, girl.who->ShapeKey_EyeSmall, girl.who->ShapeKey_SkirtLeft})
        EXPECT_GE(key, 0);
}

TEST(Faces, ShowMoodsAndGoBack) {
    Girl girl;
    girl.who->SetShapeEyeAnger(1);
    girl.who->SetShapeAnger(0);
    EXPECT_EQ(girl.shape("Eyeanger"), 100);
    EXPECT_EQ(girl.shape("EyeBrowAnger"), 100);
    // The eyes were asked for one second and the brows for none, yet both show at once at full
    // weight. After 1.2 seconds both times are over.
    girl.town.run(1.2f);
    EXPECT_EQ(girl.shape("Eyeanger"), 0);
    EXPECT_EQ(girl.shape("EyeBrowAnger"), 0);

    // This has to be set before the pose, which takes it into account: the smile then stands at
    // 50, and the pupils' own lid shape is brought to 50 with it.
    girl.who->ShapeWeight_EyeCloseBU = 50;             // sleepy by nature
    girl.who->SetShapeSmilePose();
    EXPECT_EQ(girl.shape("EyeSmile"), 50);
    auto pupils = girl.who->m_SkinnedMeshRendererEyes;
    EXPECT_EQ(pupils->weight(pupils->shapeNamed("EyeClose")), 50) << "pupils must not show through the lids";
}

TEST(Faces, LipsGlideFromSoundToSound) {
    Girl girl;
    for (int i = 0; i < 12; i++) girl.who->SetShapeMouthA();
    EXPECT_EQ(girl.shape("MouthOpen"), 100);
    girl.who->SetShapeMouthI();
    EXPECT_EQ(girl.shape("MouthOpen"), 90);
    // One call for this sound took the mouth from 100 to 90. Nine more steps of 10 would close it,
    // but it halts at 40, the opening that belongs to this sound.
    for (int i = 0; i < 9; i++) girl.who->SetShapeMouthI();
    EXPECT_EQ(girl.shape("MouthOpen"), 40);
    for (int i = 0; i < 12; i++) girl.who->SetShapeMouthCloseAnime();
    EXPECT_EQ(girl.shape("MouthOpen"), 0);
}

TEST(Faces, EachExpressionIsGoneWhenItsTimeIsOver) {
    struct { const char* what; void (PersonFace::*makes)(float); } const expressions[] = {
        {"angry eyes", &PersonFace::SetShapeEyeAnger}, {"sad eyes", &PersonFace::SetShapeEyeSadness}, {"small eyes", &PersonFace::SetShapeEyeSmall},
        {"angry brows", &PersonFace::SetShapeAnger}, {"sad brows", &PersonFace::SetShapeSadEyeBrows}, {"frightened brows", &PersonFace::SetShapeAfraidEyeBrows},
        {"a smiling mouth", &PersonFace::SetShapeMouthSmile}, {"a sad mouth", &PersonFace::SetShapeSadMouth}, {"a mouth half sad", &PersonFace::SetShapeSadMouth50},
        {"an open mouth", &PersonFace::SetShapeMouthOpen}, {"a mouth wide open", &PersonFace::SetShapeMouthOpen100}, {"a gaping mouth", &PersonFace::SetShapeMouthOpenBig}};
    Girl girl;
    auto looks = [&] {
        // The part's name goes into the key because both meshes may have a shape of the same name,
        // and one would then overwrite the other.
        std::map<std::string, float> all;
        for (auto& part : {girl.who->m_SkinnedMeshRendererFace, girl.who->m_SkinnedMeshRendererEyes})
            for (int shape = 0; shape < part->shapeCount(); shape++) all[part->object()->name() + " " + part->shapeName(shape)] = part->weight(shape);
        return all;
    };
    girl.who->SetShapeReset();
    auto usual = looks();
    // One girl goes through the whole list, so an expression that left a trace would also spoil
    // the comparisons after it. The first look is taken without a frame between, as a change must
    // show at once.
    for (auto& [what, makes] : expressions) {
        (*girl.who.*makes)(1);
        EXPECT_NE(looks(), usual) << what;
        girl.town.run(1.2f);
        EXPECT_EQ(looks(), usual) << what;
    }
}
