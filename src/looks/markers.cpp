/*
 * Registers the marker components under string names, together with the fields and handlers that
 * can be reached by name. Most of them hold no behaviour: a part or held thing is recognised by
 * which marker sits on it. Two do work. AnimeRefItems passes a restart on to one object of its
 * list, and AutoDestroyMaterials, when its body is destroyed, may order a person with the same
 * look and keep the result in a map shared by the whole file.
 */
#include "looks/markers.hpp"

#include "effects/anime_rotate.hpp"
#include "platform/animation.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/per_scene.hpp"
#include "shapes/person_objects.hpp"

static const RegisterMembers<ItemParentType> itemParentTypes;
static const RegisterMembers<PropsType>      propsTypes;
// The string and the member pointer are independent: renaming the C++ member leaves the key
// "DestroyON" as it was, and changing the string changes the name under which the field is
// registered.
static const Register<AutoDestroyMaterials> autoDestroyMaterialsType("AutoDestroyMaterials", [](Fields<AutoDestroyMaterials>& it) {
    it.field("DestroyON", &AutoDestroyMaterials::DestroyON);
});
static const Register<ItemEquipPosemode> itemEquipPosemodeType("ItemEquipPosemode", [](Fields<ItemEquipPosemode>& it) {
    it.field("OriginalSize", &ItemEquipPosemode::OriginalSize); it.field("ByProps", &ItemEquipPosemode::ByProps);
});
// The second template argument repeats the C++ base class, so the two must be changed together.
// OriginalSize and ByProps are listed once, at ItemEquipPosemode, and not again for the classes
// derived from it.
static const Register<ItemEquipHandL, ItemEquipPosemode> itemEquipHandLType("ItemEquipHandL");
static const Register<ItemEquipHandR, ItemEquipPosemode> itemEquipHandRType("ItemEquipHandR");
static const Register<ItemEquipHead, ItemEquipPosemode> itemEquipHeadType("ItemEquipHead");
static const Register<ItemEquipTable, ItemEquipPosemode> itemEquipTableType("ItemEquipTable");
static const Register<ItemEquipFingerThumb, ItemEquipPosemode> itemEquipFingerThumbType("ItemEquipFingerThumb");
static const Register<ItemEquipUpperBody, ItemEquipPosemode> itemEquipUpperBodyType("ItemEquipUpperBody", [](Fields<ItemEquipUpperBody>& it) {
    it.field("otype", &ItemEquipUpperBody::otype);
});
// Unlike its neighbours, this one derives straight from Component, as ItemEquipLowerBody does.
// Neither is an ItemEquipPosemode, so they carry no OriginalSize and no ByProps.
static const Register<ItemEquipChest> itemEquipChestType("ItemEquipChest");
static const Register<ItemEquipLowerBody> itemEquipLowerBodyType("ItemEquipLowerBody", [](Fields<ItemEquipLowerBody>& it) {
    it.field("otype", &ItemEquipLowerBody::otype);
});
// A family of its own: ItemEquipHandL_Game is no ItemEquipHandL, and code that looks for the one
// type does not get the other.
static const Register<ItemEquipGame> itemEquipGameType("ItemEquipGame");
static const Register<ItemEquipHandL_Game, ItemEquipGame> itemEquipHandL_GameType("ItemEquipHandL_Game");
static const Register<ItemEquipHandR_Game, ItemEquipGame> itemEquipHandR_GameType("ItemEquipHandR_Game");
static const Register<ItemEquipHead_Game, ItemEquipGame> itemEquipHead_GameType("ItemEquipHead_Game");
static const Register<ItemEquipUpperBody_Game, ItemEquipGame> itemEquipUpperBody_GameType("ItemEquipUpperBody_Game");
static const Register<WingsScript> wingsScriptType("WingsScript");
static const Register<TailScript> tailScriptType("TailScript");
static const Register<EarsScript> earsScriptType("EarsScript");
static const Register<MaskScript> maskScriptType("MaskScript");
static const Register<GlassesScript> glassesScriptType("GlassesScript", [](Fields<GlassesScript>& it) {
    it.field("num", &GlassesScript::num);
});
static const Register<HairAcceScript> hairAcceScriptType("HairAcceScript", [](Fields<HairAcceScript>& it) {
    it.field("HairAcceNum", &HairAcceScript::HairAcceNum);
});
// Upper and lower case count in these keys: hair has "Num" where glasses have "num".
static const Register<HairScript> hairScriptType("HairScript", [](Fields<HairScript>& it) {
    it.field("Num", &HairScript::Num);
});
static const Register<BoushiScript> boushiScriptType("BoushiScript");
static const Register<HeadTrm> headTrmType("HeadTrm", [](Fields<HeadTrm>& it) {
    it.field("trm", &HeadTrm::trm);
});
static const Register<Kaban> kabanType("Kaban");
static const Register<SkillScript> skillScriptType("SkillScript");
static const Register<MajoHoukiScript> majoHoukiScriptType("MajoHoukiScript");
static const Register<TablewareScript> tablewareScriptType("TablewareScript");
static const Register<BlushFace> blushFaceType("BlushFace");
static const Register<ShadowFaceScript> shadowFaceScriptType("ShadowFaceScript");
static const Register<SweatScript> sweatScriptType("SweatScript");
static const Register<TearsScript> tearsScriptType("TearsScript");
static const Register<UpperBodyScript> upperBodyScriptType("UpperBodyScript");
static const Register<HandLScript> handLScriptType("HandLScript");
static const Register<HandRScript> handRScriptType("HandRScript");
static const Register<longScript> longScriptType("longScript", [](Fields<longScript>& it) {
    it.field("longnum", &longScript::longnum);
    it.field("str", &longScript::str);
});
static const Register<AnimeRefItems> animeRefItemsType("AnimeRefItems", [](Fields<AnimeRefItems>& it) {
    it.field("gobjs", &AnimeRefItems::gobjs);
    it.handler("AnimeRestart", &AnimeRefItems::AnimeRestart);
    it.handler("AnimeRotateRestart", &AnimeRefItems::AnimeRotateRestart);
});

// Keyed by outfit name alone. A second body in the same outfit replaces the first one's entry,
// even if its colours differ. Holding the shared_future also holds its result for as long as the
// entry exists.
static std::map<std::string, std::shared_future<PersonRef>> keptOutfits;
// Must stand below the map, because it takes a reference to it and statics of one file are built
// in the order of their definition.
static const EndsWithScene                                  kept(keptOutfits);

// With DestroyON set, the empty Ref makes the condition fail and nothing is kept. Otherwise the
// look is read from the PersonLooks on the same object, and a body without one is passed over.
void AutoDestroyMaterials::onDestroy() {
    if (auto worn = DestroyON ? Ref<PersonLooks>() : object()->get<PersonLooks>()) keptOutfits[worn->look.outfit] = makePersonLater(worn->look);
}

// The index has to name a filled entry of gobjs, since the entry is followed before anything is
// tested. Only a missing Animator is tolerated, and then nothing happens.
void AnimeRefItems::AnimeRestart(int index) {
    if (auto animator = at(gobjs, index)->get<Animator>()) animator->rebind();
}

// Same rule for the index as in AnimeRestart, but for objects turned by an AnimeRotate instead of
// an Animator.
void AnimeRefItems::AnimeRotateRestart(int index) {
    if (auto rotation = at(gobjs, index)->get<AnimeRotate>()) rotation->ResetRotate();
}
