#pragma once
#include "platform/ref.hpp"
#include "town/town_side.hpp"

#include <array>
#include <string>
#include <vector>

class IsRendered;
class Object;

/// Heavy scenery is there only while the player is near: areas write flags, and each change is mirrored onto the objects once.
class TownScenery : public TownSide<TownScenery> {
public:
    static inline bool Visible_GymDoor = false;
    static inline std::array<bool, 3> Visible_SchlTyurinCollHits{};
    static inline bool Visible_SchlTukueIsuSet3_1 = false, Visible_SchlTukueIsuSet3_2 = false, Visible_SchlTukueIsuSet2_1 = false,
        Visible_SchlTukueIsuSet2_2 = false, Visible_SchlTukueIsuSet1_1 = false, Visible_SchlTukueIsuSet1_2 = false,
        Visible_SchlTukueIsuSetLOD1 = false, Visible_SchlTukueIsuSetLOD0Moto = false;
    static inline bool Visible_SchlKyukei = false, Visible_ConvenienceSyohinCollHit1 = false, Visible_ConvenienceSyohinCollHit2 = false,
        Visible_SusiyaNaka = false;
    static inline bool Visible_HomeKagu = false, Visible_MachiSeaSideCenter = false, Visible_HomeBokuKagu = false, Visible_HomeChildrenKagu = false;
    static inline bool Visible_JetCoaster = false, Visible_FreeFallCage = false, Visible_CoffeeCupDodai = false, Visible_YuenchiAtt = false;
    static inline bool Visible_BeachWave = true, Visible_BeachCaustic = true, Flag_BeachFar = false, Visible_SchlPoolCaustic = false;
    static inline int  GoodsIndexA = 0, GoodsIndexB = 0;

    Ref<Object> Mesh_SchlTukueIsuSet3_2, Mesh_SchlTukueIsuSet3_1, Mesh_SchlTukueIsuSet2_2, Mesh_SchlTukueIsuSet2_1,
        Mesh_SchlTukueIsuSet1_2, Mesh_SchlTukueIsuSet1_1, Mesh_SchlTukueIsuSetLOD1, Mesh_GymDoor, SchlPoolCaustic, Beach,
        ConvenienceOdenYuge, GaParentObj, Mesh_JetCoaster, Mesh_FreeFallNoriba, Mesh_FreeFallCage, Mesh_CoffeeCupDodai;
    std::vector<Ref<Object>> Obj_ConSyohinsA, Obj_ConSyohinsB, Human_YuenchiStaff;
    std::vector<Ref<Object>> AfterSchoolObstacles;     ///< in the yard, from the last chime until the evening
    Ref<Object> Human_Susiya1, Human_Conveni1;
    bool HumanConveniRunaway = false;

    static void VisibleArea(const std::string& areaName, int index, bool on);

protected:
    void MirrorSceneryFlags();

private:
    void MirrorGoods(std::vector<Ref<Object>>& goods, int& index);

    /// What the scenery showed last; all true at first, so the first frame hides what its flag says is off.
    struct Shown {
        bool desk32 = true, desk31 = true, desk22 = true, desk21 = true, desk12 = true, desk11 = true, deskFar = true, gymDoor = true, pool = true,
             moths = true, store = true, home = true, sushi = true, seaside = true, coaster = true, freeFall = true, cups = true, late = false;
    } shown;
};
