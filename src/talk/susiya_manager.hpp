#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

class CharacterStatus;
class ChatEvent;
class Collider;
class ItemSub;

/// The sushi shop: open from nine to nine.
class SusiyaManager : public Component {
public:
    static inline Ref<SusiyaManager> Instance;

    Ref<Object>   IppeiObj, ClosedPlate, ChairTrm, SusiSetAll;
    Ref<Collider> DoorTrigger;
    bool          Open = false;
    List<Ref<ItemSub>>   ItemSubs;
    Ref<ChatEvent>       m_ChatEvent;
    Ref<CharacterStatus> m_CharacterStatus;

    void OpenShop();
    void CloseShop();
    void DoorOpen();
    void IppeiVisible();
    void EventSusiSet(int option);
    void RestoreControls();

    void onWake() override { Instance = this; }
};
