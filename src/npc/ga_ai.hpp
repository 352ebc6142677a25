#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>
#include <vector>

class Health;
class ShopDestroyTrigger;

/// The moths that haunt the convenience store in the late afternoon, and where they settle.
class GaAI_GotoPoints : public Component {
public:
    static inline Ref<GaAI_GotoPoints> Instance;

    Ref<Object> GaObj, GaParentTrm, Clerk;
    std::vector<Ref<Object>> PosTen, PosKabe1, PosKabe2, PosKabe3;
    std::vector<Ref<ShopDestroyTrigger>> mShopDestroyTrigger;
    List<Ref<Health>> m_Health;
    List<Ref<Object>> GaObjs;
    int  Max = 10;
    bool GameClear = false, Showed = false;
    std::string AisatuBU;

    void CharacterBeginCheck();
    void CharacterHide();

    void onWake() override { Instance = this; }
};
