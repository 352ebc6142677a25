// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "look/chara_make_dummy.hpp"
#include "look/lip_sync_script.hpp"
#include "look/markers.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

// Nothing reads these variables: building them as the program starts does the registering. Taking
// out one that looks unused would take away the name of its type.
static const Register<LipSyncScript> lipSyncScriptType("LipSyncScript");
// DestroyON starts as true, so it matters only where it is set to false.
static const Register<AutoDestroyMaterials> autoDestroyMaterialsType("AutoDestroyMaterials", [](Fields<AutoDestroyMaterials>& it) {
    it.field("DestroyON", &AutoDestroyMaterials::DestroyON);
});
// Objects in one file are built from top to bottom, so this base is registered before the types
// below that name it. Keep it above them.
static const Register<ItemEquipPosemode> itemEquipPosemodeType("ItemEquipPosemode", [](Fields<ItemEquipPosemode>& it) {
    it.field("OriginalSize", &ItemEquipPosemode::OriginalSize); it.field("ByProps", &ItemEquipPosemode::ByProps);
});
// The second argument names the base; its OriginalSize and ByProps are therefore not listed again
// for the hand, head, table and upper body types.
static const Register<ItemEquipHandL, ItemEquipPosemode> itemEquipHandLType("ItemEquipHandL");
static const Register<ItemEquipHandR, ItemEquipPosemode> itemEquipHandRType("ItemEquipHandR");
static const Register<ItemEquipHead, ItemEquipPosemode> itemEquipHeadType("ItemEquipHead");
static const Register<ItemEquipTable, ItemEquipPosemode> itemEquipTableType("ItemEquipTable");
// Has the base and a field of its own, so only the latter is listed.
static const Register<ItemEquipUpperBody, ItemEquipPosemode> itemEquipUpperBodyType("ItemEquipUpperBody", [](Fields<ItemEquipUpperBody>& it) {
    it.field("otype", &ItemEquipUpperBody::otype);
});
// Chest and lower body have an otype like the upper body, but are registered without a base.
// OriginalSize and ByProps are not named for them.
static const Register<ItemEquipChest> itemEquipChestType("ItemEquipChest", [](Fields<ItemEquipChest>& it) {
    it.field("otype", &ItemEquipChest::otype);
});
static const Register<ItemEquipLowerBody> itemEquipLowerBodyType("ItemEquipLowerBody", [](Fields<ItemEquipLowerBody>& it) {
    it.field("otype", &ItemEquipLowerBody::otype);
});
// A second family with its own base, which again has to stand above its types. None of them lists
// a field.
static const Register<ItemEquipGame> itemEquipGameType("ItemEquipGame");
static const Register<ItemEquipHandL_Game, ItemEquipGame> itemEquipHandL_GameType("ItemEquipHandL_Game");
static const Register<ItemEquipHandR_Game, ItemEquipGame> itemEquipHandR_GameType("ItemEquipHandR_Game");
static const Register<ItemEquipHead_Game, ItemEquipGame> itemEquipHead_GameType("ItemEquipHead_Game");
static const Register<ItemEquipUpperBody_Game, ItemEquipGame> itemEquipUpperBody_GameType("ItemEquipUpperBody_Game");
static const Register<WingsScript> wingsScriptType("WingsScript");
static const Register<TailScript> tailScriptType("TailScript");
// Field names are plain strings that the compiler does not compare with the members. The spelling
// differs from type to type: num here, Num for HairScript, HairAcceNum for HairAcceScript.
static const Register<EarsScript> earsScriptType("EarsScript", [](Fields<EarsScript>& it) {
    it.field("num", &EarsScript::num);
});
static const Register<MaskScript> maskScriptType("MaskScript");
static const Register<GlassesScript> glassesScriptType("GlassesScript", [](Fields<GlassesScript>& it) {
    it.field("num", &GlassesScript::num);
});
static const Register<HairAcceScript> hairAcceScriptType("HairAcceScript", [](Fields<HairAcceScript>& it) {
    it.field("HairAcceNum", &HairAcceScript::HairAcceNum);
});
static const Register<HairScript> hairScriptType("HairScript", [](Fields<HairScript>& it) {
    it.field("Num", &HairScript::Num);
});
static const Register<BoushiScript> boushiScriptType("BoushiScript");
// This is the type FaceNum. Inside CharaMakeManager the same name means a member, which holds the
// face number of each character.
static const Register<FaceNum> faceNumType("FaceNum", [](Fields<FaceNum>& it) {
    it.field("num", &FaceNum::num);
});
static const Register<HeadTrm> headTrmType("HeadTrm", [](Fields<HeadTrm>& it) {
    it.field("trm", &HeadTrm::trm);
});
// From here on the types are registered by name alone. A line that moves to a file of its own must
// not stay here too, or its type would be registered twice.
static const Register<Kaban> kabanType("Kaban");
static const Register<SkillScript> skillScriptType("SkillScript");
static const Register<MajoHoukiScript> majoHoukiScriptType("MajoHoukiScript");
static const Register<TablewareScript> tablewareScriptType("TablewareScript");
static const Register<BlushFace> blushFaceType("BlushFace");
static const Register<ShadowFaceScript> shadowFaceScriptType("ShadowFaceScript");
static const Register<SweatScript> sweatScriptType("SweatScript");
static const Register<TearsScript> tearsScriptType("TearsScript");

void CharaMakeDummy::LoadFaceInvoke() { notBuilt("CharaMakeDummy::LoadFaceInvoke"); }
