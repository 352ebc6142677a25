#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <map>
#include <vector>

enum class AreaObjKind { None, YakuzaNaka, Shiro, JetGirl, MobHouseWest, MobHouse2 };

/// Keeps what the zones of an area have loaded, one list a kind, so that they share it.
class ResoucesManager : public Component {
public:
    using Objects = List<Ref<Object>>;
    struct EnterColBox { Vec3 posA, posB; };

    static Ref<ResoucesManager> Instance;
    std::vector<EnterColBox>    EnterCols;

    Objects* GetObj(AreaObjKind kind);                         ///< none for a kind without a list
    void     AddObj(AreaObjKind kind, Ref<Object> object);
    void     PutObj(AreaObjKind kind, Objects list);
    void     DestroyImmediateObj(AreaObjKind kind);
    void     AddCols(Vec3 a, Vec3 b);

    void onWake() override { Instance = this; }

private:
    std::map<AreaObjKind, Objects> objs{{AreaObjKind::YakuzaNaka, {}}, {AreaObjKind::Shiro, {}}, {AreaObjKind::MobHouseWest, {}}, {AreaObjKind::MobHouse2, {}}};
};

enum class CharaEventType { KickBoxing };

/// Lets a character that came with an area join the event that needs it.
class ResourceCharaEventRegist : public Component {
public:
    CharaEventType etype = CharaEventType::KickBoxing;
    int            ArrayNum = 0;

    void onStart() override;
};
