#pragma once
#include "platform/component.hpp"
#include "things/item_parent_type.hpp"

#include <array>
#include <string>
#include <vector>

enum class UnlockType;
enum class WordTable;

/// A row of the editor's catalogue.
struct ItemSelectList {
    std::string    Name;                               ///< key of its label
    int            Num = 0;                            ///< the item's number
    ItemParentType mItemParentType = ItemParentType::None;
    PropsType      mPropsType = PropsType::Other;
    UnlockType     unlockType{};                       ///< which table locks it, and where in that
    int            unlockNum = 0;
    WordTable      LocalizeDataType{};                 ///< where its label stands
    bool           isActive = true;
};

/// What the editor offers: things to hold, to wear, to eat and to put into the town.
class PropsItemSelectList : public Component {
public:
    static inline Ref<PropsItemSelectList> Instance;
    static const std::string DataFolder;
    static const std::array<std::string, 18> CatalogNames;             ///< by where it goes; empty: no table
    enum class CatalogFormat { Tsv, Csv, Json };

    using Rows = std::vector<ItemSelectList>;
    Rows itemSelectListHead, itemSelectListWristL, itemSelectListWristR, itemSelectListTable, itemSelectListProps, itemSelectListUpperBody;

    /// Each table that reads replaces its rows; a faulty one stops there with its file, row and reason.
    void GetDataMethod(CatalogFormat format);
    Rows*       RowsFor(ItemParentType target);                        ///< none where nothing can be put
    /// The rows to show: `All` has every group, and nothing of `Hide` is ever offered.
    std::vector<const ItemSelectList*> Offered(ItemParentType target, PropsType group);

    void onWake() override;
};
