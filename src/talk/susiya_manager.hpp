#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>

class CharacterStatus;
class ChatEvent;
class Collider;
class ItemSub;

/// The sushi shop: open from nine to nine. What is ordered at its counter comes in three steps, with a word from the chef.
class SusiyaManager : public Component {
public:
    static inline Ref<SusiyaManager> Instance;

    Ref<Object>   IppeiObj, ClosedPlate, ChairTrm, SusiSetAll;
    Ref<Collider> DoorTrigger;
    bool          Open = false;
    List<Ref<ItemSub>>   ItemSubs;                     ///< the card: three plates, then surprises
    Ref<ChatEvent>       m_ChatEvent;

    void OpenShop();
    void CloseShop();
    void DoorOpen();
    void IppeiVisible();
    void EventSusiSet(int option);                     ///< an order; 4 is the chef's choice
    void RestoreControls();

    void onWake() override { Instance = this; }
    void onStart() override { CloseShop(); }
    void onStep() override;

private:
    void begin();
    bool canGoOn() const;
    void serve();
    void finish();
    void giveUp();
    void chefSays(const std::string& line);

    int   order = 0, price = 0, step = 0;
    float waited = 0;
    Ref<ItemSub>    ordered;
};
