/*
 * Describes a face as data and the calls that change it. FaceRecord keeps meshes, shape indices
 * and resting weights together, so that copyFaceOf can hand them over in one assignment;
 * PersonFace adds moods, lips, pose mode and gaze. GetShape has to fill the indices and
 * keepUsualFace the weights before moods can be shown and taken back. Moods stay until another
 * call or a timed reset replaces them.
 */
#pragma once
#include "people/person_size.hpp"
#include "platform/mesh.hpp"

class SkinnedShape;

/// A face and where its shapes lie; -1 is none. It travels with the head from body to body.
struct FaceRecord {
    int  FaceNum = 0;
    // GetFace sets this; copyFaceOf reads it to decide whether the meshes change owner too.
    bool FaceMeshCopy = true;                          ///< the face hangs on the head bone and travels with it
    Ref<SkinnedShape> m_SkinnedMeshRendererFace, m_SkinnedMeshRendererEyes;
    MeshRef           m_MeshFace;

    // The last four, from EyeSmall on, count in the pupil mesh and the others in the face mesh; an
    // index used on the wrong mesh moves an unrelated shape.
    int ShapeKey_EyeSmile = -1, ShapeKey_EyeClose = -1, ShapeKey_EyeOpen = -1, ShapeKey_Eyeanger = -1, ShapeKey_Eyesadness = -1,
        ShapeKey_EyeSleepy = -1, ShapeKey_MouthSmile = -1, ShapeKey_MouthOpen = -1, ShapeKey_MouthOpenBig = -1, ShapeKey_MouthClose = -1,
        ShapeKey_MouthAfraid = -1, ShapeKey_MouthGrin = -1, ShapeKey_MouthSmall = -1, ShapeKey_EyeBrowAnger = -1,
        ShapeKey_EyeBrowDown = -1, ShapeKey_EyeBrowAfraid = -1, ShapeKey_EyeBrowAnger2 = -1,
        ShapeKey_EyeSmall = -1, ShapeKey_EyeBig = -1, ShapeKey_EyeSlim = -1, ShapeKey_EyeFat = -1;

    // The usual face: what the model shows before any mood.
    float ShapeWeight_EyeSmileBU = -1, ShapeWeight_EyeCloseBU = -1, ShapeWeight_EyeOpenBU = -1, ShapeWeight_EyeangerBU = -1,
        ShapeWeight_EyesadnessBU = -1, ShapeWeight_EyeSleepyBU = -1, ShapeWeight_MouthSmileBU = -1, ShapeWeight_MouthOpenBU = -1,
        ShapeWeight_MouthOpenBigBU = -1, ShapeWeight_MouthCloseBU = -1, ShapeWeight_MouthAfraidBU = -1, ShapeWeight_MouthGrinBU = -1,
        ShapeWeight_EyeBrowAngerBU = -1, ShapeWeight_EyeBrowDownBU = -1, ShapeWeight_EyeBrowAfraidBU = -1,
        ShapeWeight_EyeBrowAnger2BU = -1, ShapeWeight_EyeSmallBU = -1, ShapeWeight_EyeBigBU = -1,
        ShapeWeight_EyeSlimBU = -1, ShapeWeight_EyeFatBU = -1;
};

/// What somebody's face shows, how its lips move and where it looks.
class PersonFace : public PersonSize, public FaceRecord {
public:
    // Outside FaceRecord, as body and skirt stay when a head moves on.
    Ref<SkinnedShape> m_SkinnedMeshBody, m_SkinnedMeshRendererSkirt;
    int               ShapeKey_SkirtLeft = -1, ShapeKey_SkirtRight = -1;

    void        GetShape();                            ///< again after every change of body or face
    // Null if there is no face; with headFallback the head bone can stand in for it.
    Ref<Object> GetFace(bool headFallback);

    // A number of seconds above 0 brings the usual face back after them.
    void SetShapeMouthOpen(float seconds = 0);
    void SetShapeMouthOpen100(float seconds = 0);
    void SetShapeMouthOpenBig(float seconds = 0);
    // Ignores its seconds, as do SetShapeMouthSmilePose, both SmilePose methods, SetShapeEyeOpen
    // and SetShapeSmile.
    void SetShapeMouthClose(float seconds = 0);
    void SetShapeMouthSmile(float seconds = 0);
    void SetShapeMouthSmilePose(float seconds = 0);
    void SetShapeSadMouth(float seconds = 0);
    void SetShapeSadMouth50(float seconds = 0);
    void SetShapeSmilePose(float seconds = 0);
    void SetShapeSmilePose50(float seconds = 0);
    void SetShapeEyeOpen(float seconds = 0);
    // Sets weights alone, like SetShapeEyeClose100; SetShapeEyeClose plays a clip as well.
    void SetShapeEyeClose50();
    void SetShapeEyeClose100();
    void SetShapeEyeClose();
    void SetShapeEyeResetSize();
    void SetShapeEyeAnger(float seconds = 0);
    void SetShapeEyeSadness(float seconds = 0);
    void SetShapeEyeSmall(float seconds = 0);
    // Moves the eyebrows alone, like the next two; the eyes have SetShapeEyeAnger and
    // SetShapeEyeSadness.
    void SetShapeAnger(float seconds = 0);
    void SetShapeSadEyeBrows(float seconds = 0);
    void SetShapeAfraidEyeBrows(float seconds = 0);
    void SetShapeSmile(float seconds = 0);
    void LaughOutOfBreath();                           ///< after a scuffle
    void ResetShapeSmile();
    void SetEyeBlink();
    void SetShapeSkirtReset();
    void SetShapeReset() { SetShapeReset(true); }
    void SetShapeReset(bool withEffects);
    // Leaves blush, sweat, tears and the other effects on the face.
    void SetShapeResetFalse() { SetShapeReset(false); }
    void SetShapeResetEyeMood();
    void SetShapeResetMouthMood();
    void SetShapeResetEyeBrowsMood();
    void ResetFaceEffect();

    // ---- Lips: each call is one frame's step towards the sound ----
    bool    isTalking = false;
    // From 0 to 100, and kept between calls, so that each sound starts from where the lips are.
    uint8_t LipOpenWeight = 0, LipCloseWeight = 0;

    // Runs the clip for that long, then MouthTalkEnd follows.
    void MouthTalk(float seconds);
    void MouthTalkEnd();
    void SetShapeMouthA(float seconds = 0);
    void SetShapeMouthI(float seconds = 0);
    void SetShapeMouthU(float seconds = 0);
    void SetShapeMouthE(float seconds = 0);
    void SetShapeMouthO(float seconds = 0);
    void SetShapeMouthOpen50(float seconds = 0);
    void SetShapeMouthOpen25(float seconds = 0);
    void SetShapeMouthCloseAnime(float seconds = 0);

    // ---- A face held in pose mode ----
    bool PoseMode = false, PoseModeFace = false, PoseModeFaceEffect = false;
    // Wishes that holdPoseFace turns into weights; the mood resets for eyes and mouth clear their
    // moods here.
    bool PoseMouthOpen100 = false, PoseMouthOpen50 = false, PoseMouthSmile = false, PoseMouthSad = false, PoseMouthSad50 = false,
         PoseEyeSmile = false, PoseEyeSmile50 = false, PoseEyeSmall = false, PoseEyeClose50 = false, PoseEyeClose100 = false,
         PoseEyeBrowsSad = false, PoseEyeBrowsAngry = false, PoseEyeBrowsAfraid = false;

    // ---- Where it looks ----
    bool LookAt_BodyRotate = false;

    // Head and eye weights last until the next GetShape, which sets them anew once the eyes are
    // found.
    void SetLookAtBodyWeight(float weight);
    void SetLookAtHeadWeight(float weight);
    void SetLookAtEyesWeight(float weight);
    void SetLookAtTarget(Ref<Object> target);

protected:
    // After GetShape and before a mood, or the mood becomes the usual face.
    void keepUsualFace();
    void holdPoseFace();
    // Call GetShape afterwards, so that indices and meshes belong together again.
    void copyFaceOf(const FaceRecord& from);

private:
    void findFaceShapes();
    void findPupils(Ref<Object> face);
    void findEyes();
    // Takes an index of the face mesh and moves the pupils' shape of the same name along.
    void face(int key, float weight);
    void pupils(int key, float weight);
    void backAfter(float seconds);                     ///< the usual face
    // The given amount is shared between smile and resting lids.
    void smilingEyes(float most);
    void closeEyes(float weight);
    void eyebrows(float anger, float afraid, float down, float seconds);
    // Give it multiples of 10: with 45 the lips would swing between 40 and 50 without end.
    void stepLips(int open);
    void speakVowel(int open, int small, float seconds);
};
