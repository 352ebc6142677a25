/*
 * Shows moods by moving the blend shapes of the face and pupil meshes, and brings the usual face
 * back afterwards. GetShape finds the meshes and turns shape names into indices; keepUsualFace
 * then reads the resting weights, and has to do so before a mood changes them. The mood methods
 * write weights through face() and pupils(), which ignore an index of -1, and some also play
 * clips. SetShapeReset, called directly or by a timer from backAfter, writes the resting weights
 * back. GetShape also sets up the solver that turns head and eyes towards a target.
 */
#include "combat/condition.hpp"
#include "combat/weapons.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/die.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sleep.hpp"
#include "people/person_face.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "player/controller_handler.hpp"

#include <initializer_list>

// The face: its shapes are found by name on whatever head somebody wears. Missing ones are left out:
// animals and simple people have few or none.

namespace {
// Animator layers. The code for the lips has its own MouthLayer for the same clips, so change both
// together.
constexpr int MouthLayer = 6, EyeLayer = 7;

// Ties an index field to the names its shape may have; the pointer to member lets one loop fill
// any of the fields.
struct ShapeNames {
    int PersonFace::*             key;
    // Compared whole and with case, so each spelling needs an entry of its own, and MouthOpen does
    // not match MouthOpenBig.
    std::initializer_list<const char*> names;
};
const ShapeNames FaceShapes[] = {
    {&PersonFace::ShapeKey_EyeSmile, {"EyeSmile", "smile eyes", "smileeyes"}},
    {&PersonFace::ShapeKey_EyeClose, {"EyeClose"}},
    {&PersonFace::ShapeKey_EyeOpen, {"EyeBigOpen", "EyeOpen"}},
    {&PersonFace::ShapeKey_Eyeanger, {"Eyeanger", "anger"}},
    {&PersonFace::ShapeKey_Eyesadness, {"Eyesadness", "sadness"}},
    {&PersonFace::ShapeKey_EyeSleepy, {"Sleepy"}},
    {&PersonFace::ShapeKey_MouthSmile, {"MouthSmile"}},
    {&PersonFace::ShapeKey_MouthOpen, {"MouthOpen"}},
    {&PersonFace::ShapeKey_MouthOpenBig, {"MouthOpenBig"}},
    {&PersonFace::ShapeKey_MouthClose, {"MouthClose"}},
    {&PersonFace::ShapeKey_MouthAfraid, {"MouthAfraid", "MouthKomaru"}},
    {&PersonFace::ShapeKey_MouthGrin, {"MouthGrin"}},
    {&PersonFace::ShapeKey_MouthSmall, {"MouthSmall"}},
    {&PersonFace::ShapeKey_EyeBrowAnger, {"EyeBrowAnger", "EyebrowsAnger"}},
    {&PersonFace::ShapeKey_EyeBrowDown, {"EyeBrowDown", "EyeBrowSad", "EyebrowsDown"}},
    {&PersonFace::ShapeKey_EyeBrowAfraid, {"EyeBrowAfraid", "EyebrowsAfraid"}},
    {&PersonFace::ShapeKey_EyeBrowAnger2, {"EyeBrowAnger2"}},
};
// Kept apart from FaceShapes because these indices count in the pupil mesh: use them with
// pupils(), not face().
const ShapeNames PupilShapes[] = {
    {&PersonFace::ShapeKey_EyeSmall, {"EyeSmall", "EyePupilSmall"}},
    {&PersonFace::ShapeKey_EyeBig, {"EyeBig"}},
    {&PersonFace::ShapeKey_EyeSlim, {"EyeSlim"}},
    {&PersonFace::ShapeKey_EyeFat, {"EyeFat"}},
};

/// Of several that fit, the last one counts.
template<size_t N> void find(PersonFace& who, const SkinnedShape& shape, const ShapeNames (&wanted)[N]) {
    // The last by position in the mesh, not in the list of names: with EyeBigOpen at 3 and EyeOpen
    // at 8, the key ends as 8. A key without any match keeps its former value.
    for (int index = 0; index < shape.shapeCount(); index++) {
        std::string found = shape.shapeName(index);
        for (auto& [key, names] : wanted)
            for (auto* name : names)
                if (found == name) who.*key = index;
    }
}

// Both helpers pass null on, so a chain of lookups with a missing link ends in null.
Ref<SkinnedShape> shapeOn(Ref<Object> object) { return object ? object->get<SkinnedShape>() : nullptr; }
Ref<Object>       below(Ref<Object> object, const std::string& path) { return object ? object->find(path) : nullptr; }
}

// ---- What there is ----

Ref<Object> PersonFace::GetFace(bool headFallback) {
    // A face under Mesh belongs to the body and is returned at once. Otherwise one hanging on the
    // head bone is taken. With headFallback the body's own face is not looked for, and the head
    // bone itself is the answer if no face hangs on it.
    auto mesh = object()->find("Mesh");
    if (!Headtrm && m_Animator) Headtrm = m_Animator->bone(HeadBone);
    // Cleared before the early returns below, which have to leave it false.
    FaceMeshCopy = false;
    Ref<Object> found;
    if (headFallback) found = Headtrm;
    else if (auto drawn = below(mesh, "face")) return drawn;
    else if (auto older = below(mesh, "kao")) return older;

    if (auto head = m_Animator ? m_Animator->bone(HeadBone) : nullptr)
        for (auto* path : {"face", "MobManFace/face", "MobGirlFace/face"})
            if (auto face = head->find(path)) {
                // The first path that exists wins.
                found = face;
                break;
            }
    if (found) FaceMeshCopy = true;
    return found;
}

// Fills the indices and references that the moods need; without an Animator all of them stay as
// they were.
void PersonFace::GetShape() {
    if (!m_Animator) return;
    if (auto skirt = Sex == 1 ? shapeOn(object()->find("Mesh/Skirt")) : nullptr) {
        m_SkinnedMeshRendererSkirt = skirt;
        ShapeKey_SkirtLeft = skirt->shapeNamed("SkirtLeft");
        ShapeKey_SkirtRight = skirt->shapeNamed("SkirtRight");
    }
    // Asked for anew, as the head may have changed since the last call. GetFace would keep an old
    // Headtrm, and findPupils and findEyes rely on this one.
    Headtrm = m_Animator->bone(HeadBone);
    auto face = GetFace(false);
    if (face) {
        // Once DeepCopiedSize is set, the original size noted earlier stays.
        if (!DeepCopiedSize) OriginalFaceSize = face->localScale().y;
        m_SkinnedMeshRendererFace = shapeOn(face);
        findFaceShapes();
    }
    findPupils(face);
    auto fists = object()->get<InventoryHandler>() ? object()->find("Fist") : Ref<Object>();       // players only borrow their toys
    m_MeleeWeapon = fists ? fists->get<MeleeWeapon>() : object()->inChildren<MeleeWeapon>(true);
    findEyes();
}

void PersonFace::findFaceShapes() {
    // Without a mesh the earlier indices stay untouched.
    if (!m_SkinnedMeshRendererFace || !m_SkinnedMeshRendererFace->mesh) return;
    m_MeshFace = m_SkinnedMeshRendererFace->mesh;
    // find() leaves unmatched keys alone, so an index from the former head would move some
    // unrelated shape on the new one if it were not cleared here.
    for (auto& shape : FaceShapes)
        if (shape.key != &PersonFace::ShapeKey_EyeSleepy) this->*shape.key = -1;
    find(*this, *m_SkinnedMeshRendererFace, FaceShapes);
}

void PersonFace::findPupils(Ref<Object> face) {
    // Three places in turn: the body's meshes, the face, then the head bone, the last just for
    // somebody with a face. If none has pupils, the renderer becomes null and pupils() does
    // nothing.
    auto pupil = below(object()->find("Mesh"), "pupil");
    if (!pupil) pupil = below(face, "pupil");
    if (!pupil && face) pupil = below(Headtrm, "eyes/pupil");
    m_SkinnedMeshRendererEyes = shapeOn(pupil);
    if (!m_SkinnedMeshRendererEyes) return;
    find(*this, *m_SkinnedMeshRendererEyes, PupilShapes);
}

// Sets up the solver, if there is one. The Animator is used untested, since GetShape calls this
// after its own test.
void PersonFace::findEyes() {
    m_LookAtSolver = object()->get<LookAtIK>();
    if (!m_LookAtSolver) return;
    const std::string oldHead = "root/center/groove/upper body/upper body2/neck/head/";
    // The fixed path goes first, the Animator's eye bone is the fallback. Eyes found once are kept
    // on later calls.
    if (!eyes) eyes = object()->find(oldHead + "eyes");
    if (!eyes) eyes = m_Animator->bone(Bone::LeftEye);
    if (!eyeR) eyeR = object()->find(oldHead + "eye_R_");
    if (!eyeR) eyeR = m_Animator->bone(Bone::RightEye);
    // Without a left eye the solver keeps its former settings, even if a right one was found.
    if (!eyes) return;

    // GetShape runs repeatedly; without this the spine would be added once more each time.
    m_LookAtSolver->spine.clear();
    if (LookAt_BodyRotate) {
        if (auto spine = m_Animator->bone(Bone::Spine)) m_LookAtSolver->spine.push_back(spine);
        m_LookAtSolver->bodyWeight = 0.2f;
    }
    m_LookAtSolver->head = Headtrm;
    m_LookAtSolver->leftEye = eyes;
    m_LookAtSolver->rightEye = eyeR;
    m_LookAtSolver->root = object();
    // The head follows the target even without LookAt_HeadRotate, just less. The eyes, in
    // contrast, get 0 and stay still without LookAt_EyeRotate.
    m_LookAtSolver->headWeight = LookAt_HeadRotate ? 0.7f : 0.5f;
    m_LookAtSolver->eyesWeight = LookAt_EyeRotate ? (isCatB ? 0.08f : 0.05f) : 0;
}

// These four do nothing for somebody without a solver.
void PersonFace::SetLookAtBodyWeight(float weight) { if (m_LookAtSolver) m_LookAtSolver->bodyWeight = weight; }
void PersonFace::SetLookAtHeadWeight(float weight) { if (m_LookAtSolver) m_LookAtSolver->headWeight = weight; }
void PersonFace::SetLookAtEyesWeight(float weight) { if (m_LookAtSolver) m_LookAtSolver->eyesWeight = weight; }
void PersonFace::SetLookAtTarget(Ref<Object> target) { if (m_LookAtSolver) m_LookAtSolver->target = target; }

/// What the model shows before any mood: moods end there.
void PersonFace::keepUsualFace() {
    // Pairs an index with a reference to the field that receives its weight, so the loops below
    // write straight into the record. Whatever the meshes show at this moment becomes the usual
    // face, so call it after GetShape and before a mood. Shapes that are missing leave their field
    // as it was.
    struct Kept { int key; float& weight; };
    if (m_SkinnedMeshRendererFace)
        for (auto [key, weight] : std::initializer_list<Kept>{
                 {ShapeKey_EyeSmile, ShapeWeight_EyeSmileBU}, {ShapeKey_EyeClose, ShapeWeight_EyeCloseBU},
                 {ShapeKey_EyeOpen, ShapeWeight_EyeOpenBU}, {ShapeKey_Eyeanger, ShapeWeight_EyeangerBU},
                 {ShapeKey_Eyesadness, ShapeWeight_EyesadnessBU}, {ShapeKey_EyeSleepy, ShapeWeight_EyeSleepyBU},
                 {ShapeKey_MouthSmile, ShapeWeight_MouthSmileBU}, {ShapeKey_MouthOpen, ShapeWeight_MouthOpenBU},
                 {ShapeKey_MouthOpenBig, ShapeWeight_MouthOpenBigBU}, {ShapeKey_MouthClose, ShapeWeight_MouthCloseBU},
                 {ShapeKey_MouthAfraid, ShapeWeight_MouthAfraidBU}, {ShapeKey_MouthGrin, ShapeWeight_MouthGrinBU},
                 {ShapeKey_EyeBrowAnger, ShapeWeight_EyeBrowAngerBU}, {ShapeKey_EyeBrowDown, ShapeWeight_EyeBrowDownBU},
                 {ShapeKey_EyeBrowAfraid, ShapeWeight_EyeBrowAfraidBU}, {ShapeKey_EyeBrowAnger2, ShapeWeight_EyeBrowAnger2BU}})
            if (key >= 0) weight = m_SkinnedMeshRendererFace->weight(key);
    if (m_SkinnedMeshRendererFace && m_SkinnedMeshRendererEyes)
        for (auto [key, weight] : std::initializer_list<Kept>{
                 {ShapeKey_EyeSmall, ShapeWeight_EyeSmallBU}, {ShapeKey_EyeBig, ShapeWeight_EyeBigBU},
                 {ShapeKey_EyeSlim, ShapeWeight_EyeSlimBU}, {ShapeKey_EyeFat, ShapeWeight_EyeFatBU}})
            if (key >= 0) weight = m_SkinnedMeshRendererEyes->weight(key);
}

/// Pupils have the lids' shapes too, so that they never show through closed eyes.
void PersonFace::face(int key, float weight) {
    // Missing shapes end here, which is why most moods set weights without testing the index.
    if (key < 0 || !m_SkinnedMeshRendererFace) return;
    m_SkinnedMeshRendererFace->setWeight(key, weight);
    // Looked up by name, because the same shape can have another index in the pupil mesh.
    if (m_SkinnedMeshRendererEyes)
        m_SkinnedMeshRendererEyes->setWeight(m_SkinnedMeshRendererEyes->shapeNamed(m_SkinnedMeshRendererFace->shapeName(key)), weight);
}

// Takes an index of the pupil mesh; the lids' shapes reach the pupils through face().
void PersonFace::pupils(int key, float weight) {
    if (key >= 0 && m_SkinnedMeshRendererEyes) m_SkinnedMeshRendererEyes->setWeight(key, weight);
}

void PersonFace::backAfter(float seconds) {
    // With 0 the face stays until another call changes it. The method is given as text, so
    // renaming SetShapeReset means changing this too.
    if (seconds > 0) later("SetShapeReset", seconds);
}

/// Who has a face that is part of its body keeps that one.
void PersonFace::copyFaceOf(const FaceRecord& from) {
    // Saved first, because the assignment replaces the whole record, meshes included.
    const FaceRecord own = *this;
    FaceRecord::operator=(from);
    // A face on the head bone came along with the head, so its meshes are the right ones.
    // Otherwise the own meshes return, while indices and weights are still those of the other face
    // until GetShape and keepUsualFace run again.
    if (from.FaceMeshCopy) return;
    m_SkinnedMeshRendererFace = own.m_SkinnedMeshRendererFace;
    m_SkinnedMeshRendererEyes = own.m_SkinnedMeshRendererEyes;
    m_MeshFace = own.m_MeshFace;
}

// ---- Mouth ----

void PersonFace::SetShapeMouthOpen(float seconds) {
    // Blend shapes add up, so the closed shape goes to 0 when the open one rises.
    face(ShapeKey_MouthClose, 0);
    face(ShapeKey_MouthOpen, 50);
    backAfter(seconds);
}

void PersonFace::SetShapeMouthOpen100(float seconds) {
    face(ShapeKey_MouthClose, 0);
    face(ShapeKey_MouthOpen, 100);
    backAfter(seconds);
}

void PersonFace::SetShapeMouthOpenBig(float seconds) {
    face(ShapeKey_MouthClose, 0);
    face(ShapeKey_MouthOpenBig, 100);
    if (m_Animator) m_Animator->play("MouthOpenBig", EyeLayer);
    backAfter(seconds);
}

// Ignores the seconds and schedules nothing.
void PersonFace::SetShapeMouthClose(float) {
    face(ShapeKey_MouthClose, 100);
    face(ShapeKey_MouthOpen, 0);
}

void PersonFace::SetShapeMouthSmile(float seconds) {
    // Leaves before the clip and the timer, which would be pointless without a face.
    if (!m_SkinnedMeshRendererFace) return;
    SetShapeMouthSmilePose();
    if (m_Animator) m_Animator->play("OverRide.SmileMouthPose");
    backAfter(seconds);
}

void PersonFace::SetShapeMouthSmilePose(float) {
    face(ShapeKey_MouthSmile, 100);
    // Back to the usual weight, not 0: a model may rest with some of this shape.
    face(ShapeKey_MouthAfraid, ShapeWeight_MouthAfraidBU);
}

void PersonFace::SetShapeSadMouth(float seconds) {
    face(ShapeKey_MouthAfraid, 100);
    backAfter(seconds);
}

void PersonFace::SetShapeSadMouth50(float seconds) {
    face(ShapeKey_MouthAfraid, 50);
    backAfter(seconds);
}

// ---- Eyes ----

void PersonFace::smilingEyes(float most) {
    // The lids go back to their usual weight first, so that the weight read below is the resting
    // one and not what a closed eye left behind.
    if (!m_SkinnedMeshRendererFace) return;
    face(ShapeKey_EyeClose, ShapeWeight_EyeCloseBU);
    face(ShapeKey_Eyesadness, 0);
    face(ShapeKey_Eyeanger, 0);
    // With a resting EyeClose of 20, SetShapeSmilePose gives a smile of 80 and SetShapeSmilePose50
    // one of 30. Without that shape nothing is taken off.
    float closed = ShapeKey_EyeClose >= 0 ? m_SkinnedMeshRendererFace->weight(ShapeKey_EyeClose) : 0;
    face(ShapeKey_EyeSmile, most - closed);            // both together would turn the lids inside out
}

void PersonFace::SetShapeSmilePose(float) { smilingEyes(100); }
void PersonFace::SetShapeSmilePose50(float) { smilingEyes(50); }

void PersonFace::SetShapeEyeOpen(float) {
    face(ShapeKey_EyeOpen, 100);
    face(ShapeKey_EyeClose, ShapeWeight_EyeCloseBU);
    face(ShapeKey_EyeSmile, 0);
}

void PersonFace::closeEyes(float weight) {
    // A face that cannot close its eyes keeps its smile and its wide eyes.
    if (ShapeKey_EyeClose < 0) return;
    face(ShapeKey_EyeClose, weight);
    face(ShapeKey_EyeSmile, 0);
    face(ShapeKey_EyeOpen, 0);
}

void PersonFace::SetShapeEyeClose50() { closeEyes(50); }
void PersonFace::SetShapeEyeClose100() { closeEyes(100); }

// Unlike closeEyes it also plays the clip on the eye layer, and it leaves EyeSmile alone.
void PersonFace::SetShapeEyeClose() {
    if (ShapeKey_EyeClose < 0 || !m_SkinnedMeshRendererFace) return;
    face(ShapeKey_EyeClose, 100);
    if (m_Animator) m_Animator->play("EyeClose", EyeLayer);
    face(ShapeKey_EyeOpen, 0);
}

// The way back from SetShapeEyeClose: resting lids, and Idle in place of its clip.
void PersonFace::SetShapeEyeResetSize() {
    if (ShapeKey_EyeClose < 0 || !m_SkinnedMeshRendererFace) return;
    face(ShapeKey_EyeClose, ShapeWeight_EyeCloseBU);
    if (m_Animator) m_Animator->play("Idle", EyeLayer);
    face(ShapeKey_EyeOpen, 0);
}

// Anger, sadness and smile share the eyes, so this and SetShapeEyeSadness clear the other two.
void PersonFace::SetShapeEyeAnger(float seconds) {
    face(ShapeKey_Eyeanger, 100);
    face(ShapeKey_Eyesadness, 0);
    face(ShapeKey_EyeSmile, 0);
    backAfter(seconds);
}

void PersonFace::SetShapeEyeSadness(float seconds) {
    face(ShapeKey_Eyesadness, 100);
    face(ShapeKey_Eyeanger, 0);
    face(ShapeKey_EyeSmile, 0);
    backAfter(seconds);
}

void PersonFace::SetShapeEyeSmall(float seconds) {
    pupils(ShapeKey_EyeSmall, 90);
    backAfter(seconds);
}

void PersonFace::SetEyeBlink() {
    // A smile above 0 holds the blink back. A face without the EyeSmile shape does not blink here
    // either.
    bool laughing = ShapeKey_EyeSmile >= 0 && m_SkinnedMeshRendererFace && m_SkinnedMeshRendererFace->weight(ShapeKey_EyeSmile) > 0;
    if (ShapeKey_EyeSmile >= 0 && !laughing && m_Animator) m_Animator->play("OverRide.EyeBlink");
}

// ---- Eyebrows ----

void PersonFace::eyebrows(float anger, float afraid, float down, float seconds) {
    // Writes all three, so a new mood of the eyebrows replaces the former one. EyeBrowAnger2 is
    // left to the reset.
    face(ShapeKey_EyeBrowAnger, anger);
    face(ShapeKey_EyeBrowAfraid, afraid);
    face(ShapeKey_EyeBrowDown, down);
    backAfter(seconds);
}

void PersonFace::SetShapeAnger(float seconds) { eyebrows(100, 0, 0, seconds); }
void PersonFace::SetShapeAfraidEyeBrows(float seconds) { eyebrows(0, 100, 0, seconds); }
void PersonFace::SetShapeSadEyeBrows(float seconds) { eyebrows(0, 0, 100, seconds); }

// ---- All of it ----

void PersonFace::SetShapeSmile(float) {
    // Plays a clip and writes no weights, so no timer is set and the seconds are ignored.
    if (m_SkinnedMeshRendererFace && m_Animator) m_Animator->play("OverRide.Smile");
}

// No seconds are passed on, so this face stays until something else changes it.
void PersonFace::LaughOutOfBreath() {
    SetShapeSmilePose();
    SetShapeMouthSmilePose();
    SetShapeMouthOpen();
}

void PersonFace::ResetShapeSmile() {
    if (m_SkinnedMeshRendererFace && m_Animator) m_Animator->play("Additive.Idle");
}

void PersonFace::SetShapeSkirtReset() {
    if (ShapeKey_SkirtLeft < 0 || !m_SkinnedMeshRendererSkirt) return;
    m_SkinnedMeshRendererSkirt->setWeight(ShapeKey_SkirtLeft, 0);
    m_SkinnedMeshRendererSkirt->setWeight(ShapeKey_SkirtRight, 0);
}

void PersonFace::SetShapeReset(bool withEffects) {
    // The order counts: neutral weights first, then the resting ones, then the clips, and last
    // whatever sleep or a knockout demands. A face without shapes gets none of this.
    if (!m_SkinnedMeshRendererFace || !m_SkinnedMeshRendererFace->shapeCount()) return;
    if (withEffects) ResetFaceEffect();
    isTalking = false;
    if (m_SkinnedMeshRendererEyes) {
        // While the body's renderer is off, the pupils are not switched on, or they would hang in
        // the air alone.
        if (!m_SkinnedMeshBody || m_SkinnedMeshBody->enabled()) m_SkinnedMeshRendererEyes->setEnabled(true);
        if (m_SkinnedMeshRendererEyes->shapeCount()) m_SkinnedMeshRendererEyes->setWeight(0, 0);
    }
    face(ShapeKey_MouthClose, 100);
    // Has to come before the mood resets, which raise smile and eyebrows to their resting weights
    // again; afterwards it would wipe those out.
    for (int key : {ShapeKey_MouthOpen, ShapeKey_MouthOpenBig, ShapeKey_EyeSmile, ShapeKey_MouthSmile, ShapeKey_EyeBrowAnger}) face(key, 0);
    face(ShapeKey_EyeClose, ShapeWeight_EyeCloseBU);
    face(ShapeKey_EyeOpen, ShapeWeight_EyeOpenBU);
    SetShapeResetEyeMood();
    SetShapeResetMouthMood();
    SetShapeResetEyeBrowsMood();
    if (!m_Animator) return;
    m_Animator->play("EyeOpen", EyeLayer);
    m_Animator->play("MouthClose", MouthLayer);
    // After the clips that open the eyes, so that a sleeper's close again. The knockout comes last
    // and wins over sleep, since its smile puts the lids back to their resting weight.
    if (does<Sleep>(*object())) SetShapeEyeClose();
    if (knockedOut(*object())) LaughOutOfBreath();
}

void PersonFace::SetShapeResetEyeMood() {
    // Cleared along with the weights, or holdPoseFace would bring the mood back at its next call.
    PoseEyeSmall = PoseEyeSmile = PoseEyeSmile50 = false;
    face(ShapeKey_Eyeanger, ShapeWeight_EyeangerBU);
    face(ShapeKey_Eyesadness, ShapeWeight_EyesadnessBU);
    pupils(ShapeKey_EyeSmall, ShapeWeight_EyeSmallBU);
    face(ShapeKey_EyeSmile, ShapeWeight_EyeSmileBU);
}

void PersonFace::SetShapeResetMouthMood() {
    PoseMouthSmile = PoseMouthSad = PoseMouthSad50 = false;
    face(ShapeKey_MouthSmile, ShapeWeight_MouthSmileBU);
    face(ShapeKey_MouthAfraid, ShapeWeight_MouthAfraidBU);
}

void PersonFace::SetShapeResetEyeBrowsMood() {
    face(ShapeKey_EyeBrowAnger, ShapeWeight_EyeBrowAngerBU);
    face(ShapeKey_EyeBrowAnger2, ShapeWeight_EyeBrowAnger2BU);
    face(ShapeKey_EyeBrowAfraid, ShapeWeight_EyeBrowAfraidBU);
    face(ShapeKey_EyeBrowDown, ShapeWeight_EyeBrowDownBU);
}

void PersonFace::ResetFaceEffect() {
    // Cleared even for somebody without a CharacterAI, who has no effects to remove.
    PoseModeFaceEffect = false;
    if (!m_CharacterAI) return;
    m_CharacterAI->RemoveBlushFace();
    m_CharacterAI->RemoveShadowFace();
    m_CharacterAI->RemoveSweat();
    m_CharacterAI->RemoveTears();
    m_CharacterAI->RemoveTongue();
}

/// The clips of the face layers would win over a face chosen in pose mode.
void PersonFace::holdPoseFace() {
    // Passes 0 seconds, as a timer would end in a reset that clears pose flags. An open mouth
    // waits while somebody talks, so that the lips can move. Where two flags move the same shape,
    // the later line wins: 50 and 100 together leave the mouth at 100.
    if (PoseMouthOpen50 && !isTalking) SetShapeMouthOpen(0);
    if (PoseMouthOpen100 && !isTalking) SetShapeMouthOpen100(0);
    if (PoseMouthSmile) SetShapeMouthSmilePose();
    if (PoseMouthSad) SetShapeSadMouth(0);
    if (PoseMouthSad50) SetShapeSadMouth50(0);
    if (PoseEyeSmile) SetShapeSmilePose();
    if (PoseEyeSmile50) SetShapeSmilePose50();
    if (PoseEyeSmall) SetShapeEyeSmall(0);
    if (PoseEyeClose50) SetShapeEyeClose50();
    if (PoseEyeClose100) SetShapeEyeClose100();
}
