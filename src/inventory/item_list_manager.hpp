#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <vector>

class CharacterStatus;
class ItemSub;

enum class ItemAction { Use, Equip, Give, Dispose };

/// The list of what the player carries, to use it, give it away or drop it.
class ItemListManager : public Component {
public:
    static inline Ref<ItemListManager> Instance;

    Ref<CharacterStatus> m_CharacterStatus;
    List<Ref<ItemSub>>   itemsub;                      ///< what the options stand for
    ItemAction           itemAction = ItemAction::Use;
    Ref<Object>          ButtonUnEquipHead, ButtonUnEquipHandL, ButtonUnEquipHandR, ButtonUnEquipUpperBody;
    std::vector<Ref<Object>> ToggleObjs;               ///< the first is Use, the third is Give

    void ShowCharacterItem(ItemAction action, bool showToggles);
    void ShowItemChoices(List<Ref<ItemSub>> items);
    void SelectUseToggle();
    void CloseItemList();
    Ref<ItemSub> UseItemAnime(Ref<ItemSub> item, Ref<CharacterStatus> who);   ///< the new thing worn or held, or none
    void GetItemHandPosition(Ref<ItemSub> item, Ref<CharacterStatus> who);

    void onWake() override { Instance = this; }
};
