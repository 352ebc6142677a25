#pragma once
#include "editor/edit_side.hpp"
#include "platform/list.hpp"
#include "platform/ref.hpp"
#include "platform/routine.hpp"

#include <string>

class Component;
class Object;
class Text;
struct Layout;
struct PlacedThing;

/// Everything that is placed, kept in 101 slots.
class PropsLayouts : public EditSide<PropsLayouts> {
public:
    int  SaveSlotNum = 0;
    List<std::string> PropsTitles = List<std::string>(101);    ///< of each slot
    bool isLoading = false;                            ///< nothing may be saved, loaded or closed meanwhile
    bool PropsRebuilding = false;                      ///< things come back: no selection, list or outline for each
    int  NowPropsCnt = 0, NowDLPropsCnt = 0;
    bool NowCanEdit = true;

    Ref<Text> SaveSlotText, NowPropsTitleText, NowDLPropsTitleText, NowDLPropsAuthorText;

    std::string GetItemPropsSaveFileName() const;
    void ItemPropsSaveLoad(bool save, bool resetAll);
    bool CheckHasPropsSaveData(bool showTitle, bool count);
    void Rename(const std::string& fromKey, const std::string& toKey);
    void ItemPropsSaveSlotChange(bool up, bool step);
    void ClearPropsSelectionList();
    /// What stands when the game is saved lies beside the other files of its slot, and stands there again when that goes on.
    void SaveWithGame();
    /// While the player walks about already. A closed canvas runs nothing, so somebody who is awake puts it up.
    void LoadWithGame(Component& awake);
    /// A checked layout takes the place of what stands there, or joins it. Three things a frame, while time stands still.
    void Rebuild(Layout layout, bool replace, bool downloaded, bool editable);
    void AnswerLoad(int option);                       ///< 1 in the place of what stands, 2 beside it
    void ShowTitle();

private:
    Routine Place(Layout layout, bool downloaded, bool timeStands);
    void    LetGo();                                   ///< of all that is edited, where it stands
    void    Build(const PlacedThing& thing);
    void    LayTable(const PlacedThing& dish);         ///< before the seat that is nearest to it
    PlacedThing Describe(const Object& prop) const;
    Layout      Everything() const;
};
