#pragma once
#include "platform/list.hpp"
#include "platform/ref.hpp"
#include "posemode/edit_side.hpp"

#include <string>

class Object;
class Text;

/// Everything that is placed, kept in 101 slots.
class PropsLayouts : public EditSide<PropsLayouts> {
public:
    int  SaveSlotNum = 0;
    List<std::string> PropsTitles;                     ///< of each slot
    bool isLoading = false;                            ///< nothing may be saved, loaded or closed meanwhile
    bool PropsRebuilding = false;                      ///< things come back: no selection, list or outline for each
    int  NowPropsCnt = 0, NowDLPropsCnt = 0;
    bool NowCanEdit = true;
    List<Ref<Object>> SetItemColorInvokeObjs, SetItemEffectSizeInvokeObjs;     ///< coloured and sized when all are back

    Ref<Text> SaveSlotText, SaveBText, LoadBText, NowPropsTitleText, NowDLPropsTitleText, NowDLPropsAuthorText;

    std::string GetItemPropsSaveFileName() const;
    void ItemPropsSaveLoad(bool save, bool resetAll);
    bool CheckHasPropsSaveData(bool showTitle, bool count);
    void Rename(const std::string& fromKey, const std::string& toKey);
    void ItemPropsSaveSlotChange(bool up, bool step);
    void ClearPropsSelectionList();
};
