#pragma once
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "town/chara_place.hpp"
#include "town/town_side.hpp"

#include <vector>

class CharacterStatus;
class Object;

/// Where in the town a position lies, how far one sees from there, and who is left out for it.
class TownPlaces : public TownSide<TownPlaces> {
public:
    /// A box given by its upper and lower corner.
    struct Area { Vec3 posA, posB; };

    static inline int HeightNow = 0, SchlAreaNow = 0, SchlGymAreaNow = 0;

    CharaPlace m_CharaPlace = CharaPlace::None;
    float      HideDistanceSqr = 0;
    List<Ref<CharacterStatus>> HideDistanceCharas;
    std::vector<Area>          BarrierArea;
    Ref<Object> CharacterBoys, CharacterGirls, CharacterClerks, CharacterTeachers, CharacterPolices, CharacterEnemy, CharacterPasserby,
        Chara_MobAll, CarObjs;

    CharaPlace NowPlace(Vec3 position, bool withShops, bool setNearClip);
    void CharaOff_MobAll();
    void CharaOff_OtherMain();
    void CharaOff_Boys(bool on);
    void CharaOff_Girls(bool on);
    void CharaOff_Clerks(bool on);
    void CharaOff_Police(bool on);
    void CharaOff_Teachers(bool on);
    void CharaOff_Enemy(bool on);
    void CharaOff_Passerby(bool on);
    void CarOff(bool on);
    void HideTunnelEnemies();
    void BarrierAreaCheck();

protected:
    void TakePlayerPosition();
    void AdjustFarClip();
    void CullOneByDistance();
};
