#pragma once
#include "looks/face_parts.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "things/desk_obj_type.hpp"
#include "things/item_parent_type.hpp"

#include <cstdint>
#include <string>
#include <vector>

// What parts and held things are found by. None does anything itself.

/// Attached or placed in pose mode.
class ItemEquipPosemode : public Component {
public:
    Vec3 OriginalSize;                                 ///< its scale before
    bool ByProps = false;                              ///< placed by the props editor
};
class ItemEquipHandL : public ItemEquipPosemode {};
class ItemEquipHandR : public ItemEquipPosemode {};
class ItemEquipHead : public ItemEquipPosemode {};
class ItemEquipTable : public ItemEquipPosemode {};
class ItemEquipFingerThumb : public ItemEquipPosemode {};
class ItemEquipUpperBody : public ItemEquipPosemode {
public:
    DeskObjType otype = DeskObjType::None;
};
class ItemEquipChest : public Component {};
class ItemEquipLowerBody : public Component {
public:
    DeskObjType otype = DeskObjType::None;
};

/// Held while playing.
class ItemEquipGame : public Component {};
class ItemEquipHandL_Game : public ItemEquipGame {};
class ItemEquipHandR_Game : public ItemEquipGame {};
class ItemEquipHead_Game : public ItemEquipGame {};
class ItemEquipUpperBody_Game : public ItemEquipGame {};

/// Parts of a look.
class WingsScript : public Component {};
class TailScript : public Component {};
class EarsScript : public Component {};
class MaskScript : public Component {};
class GlassesScript : public Component {
public:
    int num = 0;
};
class HairAcceScript : public Component {
public:
    int HairAcceNum = 0;
};
class HairScript : public Component {
public:
    int Num = 0;
};
class BoushiScript : public Component {};              ///< an outfit's own hat
/// The head of a body whose skeleton has none.
class HeadTrm : public Component {
public:
    Ref<Object> trm;
};

class Kaban : public Component {};                     ///< a bag
class SkillScript : public Component {};               ///< a character's skill effect
class MajoHoukiScript : public Component {};           ///< a witch's broom
class TablewareScript : public Component {};
class UpperBodyScript : public Component {};
class HandLScript : public Component {};
class HandRScript : public Component {};
/// Which shared props a row of their list stands for.
class longScript : public Component {
public:
    int64_t     longnum = 0;
    std::string str;
};
/// Animated things that a button starts anew.
class AnimeRefItems : public Component {
public:
    std::vector<Ref<Object>> gobjs;

    void AnimeRestart(int index);
    void AnimeRotateRestart(int index);
};

/// What somebody wore goes with the body that wore it; without DestroyON it stays at hand, for whoever puts it on again.
class AutoDestroyMaterials : public Component {
public:
    bool DestroyON = true;

    void onDestroy() override;
};

/// Effects on a face.
class BlushFace : public Component {};
class ShadowFaceScript : public Component {};
class SweatScript : public Component {};
class TearsScript : public Component {};
