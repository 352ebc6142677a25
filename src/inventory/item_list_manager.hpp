#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <vector>

class CharacterStatus;
class ItemSub;
class SentakusiCommandManager;
class Toggle;

enum class ItemAction { Use, Equip, Give, Dispose };

/// The page of what the player carries. A tap uses a thing, gives it away or throws it out, whichever tab is open.
class ItemListManager : public Component {
public:
    static inline Ref<ItemListManager> Instance;

    Ref<CharacterStatus> m_CharacterStatus;
    List<Ref<ItemSub>>   itemsub;                      ///< what the options stand for
    ItemAction           itemAction = ItemAction::Use;
    Ref<Object>          ButtonUnEquipHead, ButtonUnEquipHandL, ButtonUnEquipHandR, ButtonUnEquipUpperBody;
    std::vector<Ref<Object>> ToggleObjs;               ///< in the order of the actions
    Ref<Object>          Rows;                         ///< one for each thing; further ones are made when needed

    void ShowCharacterItem(ItemAction action, bool showToggles);
    void ShowItemChoices(List<Ref<ItemSub>> items);
    void SelectUseToggle();
    void CloseItemList();
    Ref<ItemSub> UseItemAnime(Ref<ItemSub> item, Ref<CharacterStatus> who);   ///< the new thing worn or held, or none
    void GetItemHandPosition(Ref<ItemSub> item, Ref<CharacterStatus> who);    ///< lays food or drink into the hand that it hangs in

    void onWake() override;
    void onStep() override;

private:
    /// How far an action has come, for the message of a failure.
    enum Step : uint8_t { Begun = 0, Using = 1, Eating = 2, Drinking = 10, Holding = 15, Wearing = 16, PuttingDown = 17, TakingOut = 19, Giving = 20, Disposing = 30 };

    void act(Ref<ItemSub> item, int place);
    void use(Ref<ItemSub> item);
    void eat(const ItemSub& item);
    void drink(const ItemSub& item);
    void putDown(const ItemSub& item);
    void give(Ref<ItemSub> item, Object& receiver);
    void dispose(int place);
    void showWhatIsWorn();

    Ref<SentakusiCommandManager> menu;
    uint8_t                      step = Begun;
};
