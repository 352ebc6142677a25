// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"
#include "posemode/canvas_pos_scale.hpp"

// Registered without a list of fields or handlers. The canvas of the editor is not registered
// here, since canvas_chara_edit_manager.cpp does that.
static const Register<CanvasPosScale> canvasPosScaleType("CanvasPosScale");

// The sides are bases of one component, so each function hands over its name under
// CanvasCharaEditManager and not under its own class. Whoever writes a function elsewhere has to
// take its line out here in the same go, or the linker finds two definitions.
void EditOpening::InitializeEditChara() { notBuilt("CanvasCharaEditManager::InitializeEditChara"); }
// Parameters have no names here because the bodies do not use them; what they mean stands at the
// declarations, here that true is the player and false whom the player talks to.
void EditOpening::Show(bool) { notBuilt("CanvasCharaEditManager::Show"); }
void EditOpening::ResumeTimeBriefly() { notBuilt("CanvasCharaEditManager::ResumeTimeBriefly"); }
void EditOpening::StopTime() { notBuilt("CanvasCharaEditManager::StopTime"); }

void EditCamera::RefreshCameraPosText() { notBuilt("CanvasCharaEditManager::RefreshCameraPosText"); }
// One function for each axis, so the axis is told by the name and a call passes just a bool.
void EditCamera::SetDistanceCameraX(bool) { notBuilt("CanvasCharaEditManager::SetDistanceCameraX"); }
void EditCamera::SetDistanceCameraY(bool) { notBuilt("CanvasCharaEditManager::SetDistanceCameraY"); }
void EditCamera::SetDistanceCameraZ(bool) { notBuilt("CanvasCharaEditManager::SetDistanceCameraZ"); }
void EditCamera::SetCameraPresetFPS() { notBuilt("CanvasCharaEditManager::SetCameraPresetFPS"); }

// CateNum and PoseNum are not touched by this body, so after a call PoseNum still has the value it
// had before, at first -1 for no pose chosen.
void EditPoses::PoseCateSet(int) { notBuilt("CanvasCharaEditManager::PoseCateSet"); }
void EditPoses::PoseAnimeRefresh() { notBuilt("CanvasCharaEditManager::PoseAnimeRefresh"); }
void EditPoses::PoseAnimeSet(bool) { notBuilt("CanvasCharaEditManager::PoseAnimeSet"); }
// Hands over the same name as the overload above, so the name alone does not tell which of the two
// was called. The same goes for the two forms of PoseAnimeSpeedSet.
void EditPoses::PoseAnimeSet(bool, Ref<Object>, bool) { notBuilt("CanvasCharaEditManager::PoseAnimeSet"); }
void EditPoses::SelectPoseByName(const std::string&) { notBuilt("CanvasCharaEditManager::SelectPoseByName"); }
// Callers expect text, so what notBuilt gives back has to convert to std::string; the void
// functions drop it. Changing the result type of notBuilt breaks this line and CharaSaveKeyPrefix
// first.
std::string EditPoses::GetPoseAnimeBase(bool) const { return notBuilt("CanvasCharaEditManager::GetPoseAnimeBase"); }
void EditPoses::AnimalHumanoid() { notBuilt("CanvasCharaEditManager::AnimalHumanoid"); }
void EditPoses::PoseAnimeSpeedSet(bool) { notBuilt("CanvasCharaEditManager::PoseAnimeSpeedSet"); }
void EditPoses::PoseAnimeSpeedSet(bool, Ref<Object>) { notBuilt("CanvasCharaEditManager::PoseAnimeSpeedSet"); }
void EditPoses::ResetPoseAnimeSpeed(Ref<Object>) { notBuilt("CanvasCharaEditManager::ResetPoseAnimeSpeed"); }

void EditFaces::RefreshPosButton() { notBuilt("CanvasCharaEditManager::RefreshPosButton"); }
void EditFaces::RefreshPosButtonInvokeStart() { notBuilt("CanvasCharaEditManager::RefreshPosButtonInvokeStart"); }
// Sweat, blush, face shadow and tears have a function for Y and one for Z; only the tongue has one
// for X as well.
void EditFaces::SetSweatPosY(bool) { notBuilt("CanvasCharaEditManager::SetSweatPosY"); }
void EditFaces::SetSweatPosZ(bool) { notBuilt("CanvasCharaEditManager::SetSweatPosZ"); }
void EditFaces::SetTonguePosX(bool) { notBuilt("CanvasCharaEditManager::SetTonguePosX"); }
void EditFaces::SetTonguePosY(bool) { notBuilt("CanvasCharaEditManager::SetTonguePosY"); }
void EditFaces::SetTonguePosZ(bool) { notBuilt("CanvasCharaEditManager::SetTonguePosZ"); }
void EditFaces::SetBlushPosY(bool) { notBuilt("CanvasCharaEditManager::SetBlushPosY"); }
void EditFaces::SetBlushPosZ(bool) { notBuilt("CanvasCharaEditManager::SetBlushPosZ"); }
void EditFaces::SetShadowFacePosY(bool) { notBuilt("CanvasCharaEditManager::SetShadowFacePosY"); }
void EditFaces::SetShadowFacePosZ(bool) { notBuilt("CanvasCharaEditManager::SetShadowFacePosZ"); }
void EditFaces::SetTearsPosY(bool) { notBuilt("CanvasCharaEditManager::SetTearsPosY"); }
void EditFaces::SetTearsPosZ(bool) { notBuilt("CanvasCharaEditManager::SetTearsPosZ"); }
void EditFaces::SetTongueSize(bool) { notBuilt("CanvasCharaEditManager::SetTongueSize"); }
void EditFaces::SetTearsColor(bool) { notBuilt("CanvasCharaEditManager::SetTearsColor"); }
void EditFaces::ChangeTonguePose(bool) { notBuilt("CanvasCharaEditManager::ChangeTonguePose"); }
// Takes the scale itself as a number, unlike the functions above it, which take a bool.
void EditFaces::SetHeadScale(float) { notBuilt("CanvasCharaEditManager::SetHeadScale"); }
void EditFaces::RefreshHeadScaleText() { notBuilt("CanvasCharaEditManager::RefreshHeadScaleText"); }

// Here one call carries three numbers, where EditFaces has a function for each axis.
void EditNudges::SetHairAccePosAdd(float, float, float) { notBuilt("CanvasCharaEditManager::SetHairAccePosAdd"); }
void EditNudges::SetMaskPosAdd(float, float, float) { notBuilt("CanvasCharaEditManager::SetMaskPosAdd"); }
// The only one of the nudges with an EditType besides its three numbers, so its signature depends
// on that type's declaration.
void EditNudges::SetObjPosAdd(float, float, float, EditType) { notBuilt("CanvasCharaEditManager::SetObjPosAdd"); }
void EditNudges::SetCharaPosAdd(float, float, float) { notBuilt("CanvasCharaEditManager::SetCharaPosAdd"); }
void EditNudges::SetMaskRotateAdd(float, float, float) { notBuilt("CanvasCharaEditManager::SetMaskRotateAdd"); }
void EditNudges::SetCharaRotateAdd(float, float, float) { notBuilt("CanvasCharaEditManager::SetCharaRotateAdd"); }
void EditNudges::VisibleChara(bool) { notBuilt("CanvasCharaEditManager::VisibleChara"); }
void EditNudges::JetpackVisibleONOFF(bool) { notBuilt("CanvasCharaEditManager::JetpackVisibleONOFF"); }

void EditColours::ChangeColor(int, EditType, bool) { notBuilt("CanvasCharaEditManager::ChangeColor"); }
void EditColours::ChangeEyeMate(int, bool) { notBuilt("CanvasCharaEditManager::ChangeEyeMate"); }
void EditColours::ShowColorPanel(EditType) { notBuilt("CanvasCharaEditManager::ShowColorPanel"); }
void EditColours::ShowCar() { notBuilt("CanvasCharaEditManager::ShowCar"); }
void EditColours::ClothUVOffsetSet(Ref<Object>, bool) { notBuilt("CanvasCharaEditManager::ClothUVOffsetSet"); }
void EditColours::LoadMate() { notBuilt("CanvasCharaEditManager::LoadMate"); }
// Besides GetPoseAnimeBase the only function here that returns something, so its callers go on
// with whatever text notBuilt yields.
std::string EditColours::CharaSaveKeyPrefix(int) { return notBuilt("CanvasCharaEditManager::CharaSaveKeyPrefix"); }
void EditColours::RefreshPanelsHoldHands() { notBuilt("CanvasCharaEditManager::RefreshPanelsHoldHands"); }

void EditFriends::IgnoreCollision(bool) { notBuilt("CanvasCharaEditManager::IgnoreCollision"); }
void EditFriends::SetLookAt(bool) { notBuilt("CanvasCharaEditManager::SetLookAt"); }
void EditFriends::SetLookAtCamera(bool) { notBuilt("CanvasCharaEditManager::SetLookAtCamera"); }
void EditFriends::SetAI_ONOFF(bool) { notBuilt("CanvasCharaEditManager::SetAI_ONOFF"); }
void EditFriends::SetSameWords(bool) { notBuilt("CanvasCharaEditManager::SetSameWords"); }
void EditFriends::VisibleSpeechBubble(bool) { notBuilt("CanvasCharaEditManager::VisibleSpeechBubble"); }
void EditFriends::SamePoseBestFriends(bool) { notBuilt("CanvasCharaEditManager::SamePoseBestFriends"); }
// Differs by name from SamePoseBestFriends above, while SameFaceFriends and SameDirectionFriends
// below use one name for both their short and their long form. Those pairs are told apart by their
// arguments: a lone bool or int picks the short form, an Object in front the long one.
void EditFriends::SamePoseFriends(Ref<Object>, bool, float, const std::string&) { notBuilt("CanvasCharaEditManager::SamePoseFriends"); }
void EditFriends::PosemodeFollowMe(bool) { notBuilt("CanvasCharaEditManager::PosemodeFollowMe"); }
void EditFriends::SameFaceFriends(bool) { notBuilt("CanvasCharaEditManager::SameFaceFriends"); }
void EditFriends::SameFaceFriends(Ref<Object>, bool, float, const std::string&) { notBuilt("CanvasCharaEditManager::SameFaceFriends"); }
void EditFriends::SameDirectionFriends(int) { notBuilt("CanvasCharaEditManager::SameDirectionFriends"); }
void EditFriends::SameDirectionFriends(Ref<Object>, int, float, const std::string&) { notBuilt("CanvasCharaEditManager::SameDirectionFriends"); }
void EditFriends::SetDistancePoseModeSamePoseBestFriend(bool) { notBuilt("CanvasCharaEditManager::SetDistancePoseModeSamePoseBestFriend"); }

void EditFilters::ChangeCameraFilter(int) { notBuilt("CanvasCharaEditManager::ChangeCameraFilter"); }
// The type of the argument picks between this and the next: an int comes here, a Colour goes
// there. Both hand over the same name.
void EditFilters::ChangeCameraFilterPara(int) { notBuilt("CanvasCharaEditManager::ChangeCameraFilterPara"); }
void EditFilters::ChangeCameraFilterPara(Colour) { notBuilt("CanvasCharaEditManager::ChangeCameraFilterPara"); }
void EditFilters::TreesColorChange(int) { notBuilt("CanvasCharaEditManager::TreesColorChange"); }
void EditFilters::PeluneChange(int) { notBuilt("CanvasCharaEditManager::PeluneChange"); }
void EditFilters::CameraPeluneChange() { notBuilt("CanvasCharaEditManager::CameraPeluneChange"); }

// CanvasPosScale is a component by itself and no side of the editor, so these three go by its own
// name. The typed value comes first and the number of the field second; swapped arguments would
// still compile, since int and float convert into each other.
void CanvasPosScale::SetTransformPos(float, int) { notBuilt("CanvasPosScale::SetTransformPos"); }
void CanvasPosScale::SetTransformRotate(float, int) { notBuilt("CanvasPosScale::SetTransformRotate"); }
void CanvasPosScale::SetTransformScale(float, int) { notBuilt("CanvasPosScale::SetTransformScale"); }
