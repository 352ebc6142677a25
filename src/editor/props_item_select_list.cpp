/*
 * Reads the tables of items that can be put on or down, and picks the rows to show from them. On
 * waking, each named table is parsed into a list of its own and then moved to the member that
 * RowsFor gives for its target. Offered filters those lists later and hands out pointers into
 * them, so loading has to come first, and loading again makes earlier pointers useless.
 */
#include "editor/props_item_select_list.hpp"

#include "core/localize.hpp"
#include "core/table_text_loader.hpp"
#include "platform/resources.hpp"
#include "platform/value.hpp"
#include "save/unlock_type.hpp"

#include <nlohmann/json.hpp>

#include <stdexcept>

static const Register<PropsItemSelectList> type("PropsItemSelectList", [](Fields<PropsItemSelectList>& it) {
    it.field("itemSelectListUpperBody", &PropsItemSelectList::itemSelectListUpperBody);
});
static const RegisterRecord<ItemSelectList> row([](Fields<ItemSelectList>& it) {
    it.field("Name", &ItemSelectList::Name);
    it.field("Num", &ItemSelectList::Num);
    it.field("mItemParentType", &ItemSelectList::mItemParentType);
    it.field("mPropsType", &ItemSelectList::mPropsType);
});

const std::string PropsItemSelectList::DataFolder = "ItemCsvData/";
// The position is the numeric value of ItemParentType: 0, 6, 7, 14 and 16 have tables. A name
// added here needs a case in RowsFor too, because the loader dereferences its answer.
const std::array<std::string, 18> PropsItemSelectList::CatalogNames{
    "ItemHead", "", "", "", "", "", "ItemWristL", "ItemWristR", "", "", "", "", "", "", "ItemTable", "", "ItemProps", ""};

// What is offered stands in tables, as nothing else in the scene knows it.
void PropsItemSelectList::onWake() {
    Instance = this;
    GetDataMethod(CatalogFormat::Csv);
}

PropsItemSelectList::Rows* PropsItemSelectList::RowsFor(ItemParentType target) {
    switch (target) {
    case ItemParentType::Head: return &itemSelectListHead;
    case ItemParentType::WristL: return &itemSelectListWristL;
    case ItemParentType::WristR: return &itemSelectListWristR;
    case ItemParentType::UpperBody: return &itemSelectListUpperBody;
    case ItemParentType::Table: return &itemSelectListTable;
    case ItemParentType::Props: return &itemSelectListProps;
    default: return nullptr;
    }
}

// A row without a name stays empty, so that rows keep their places.
static ItemSelectList read(const TableTextLoader::Row& cells) {
    // A named row with too few cells gets past this: with three cells, at(3) throws below, and add
    // turns that into a message with table and row.
    if (cells.size() < 2 || cells[0].empty()) return {};
    ItemSelectList row;
    row.Name = cells[0];
    row.Num = toInt(cells[1]);
    row.mItemParentType = enumNamed<ItemParentType>(cells.at(2));
    row.mPropsType = enumNamed<PropsType>(cells.at(3));
    row.unlockType = enumNamed<UnlockType>(cells.at(4));
    row.unlockNum = toInt(cells.at(5));
    row.LocalizeDataType = enumNamed<WordTable>(cells.at(6));
    return row;
}

// Enums may stand in the JSON as a name or as a number.
template<class E> static E member(const nlohmann::json& word, const char* name) {
    auto& value = word.at(name);
    return value.is_string() ? enumNamed<E>(value.get<std::string>()) : static_cast<E>(value.get<int>());
}

static ItemSelectList read(const nlohmann::json& word) {
    ItemSelectList row;
    row.Name = word.at("Name");
    row.Num = word.at("Num");
    row.mItemParentType = member<ItemParentType>(word, "mItemParentType");
    row.mPropsType = member<PropsType>(word, "mPropsType");
    row.unlockType = member<UnlockType>(word, "unlockType");
    row.unlockNum = word.at("unlockNum");
    row.LocalizeDataType = member<WordTable>(word, "LocalizeDataType");
    return row;
}

template<class Source> static void add(PropsItemSelectList::Rows& rows, const Source& from, const std::string& table) {
    try {
        rows.push_back(read(from));
    } catch (const std::exception& reason) {
        // Each earlier row was pushed, blank ones too, so the size gives the place: with two rows
        // read, a failure is reported as row 3. The heading line is not counted.
        throw std::runtime_error("content/" + table + ", row " + std::to_string(rows.size() + 1) + ": " + reason.what());
    }
}

void PropsItemSelectList::GetDataMethod(CatalogFormat format) {
    for (size_t target = 0; target < CatalogNames.size(); target++) {
        if (CatalogNames[target].empty()) continue;
        const std::string table = DataFolder + CatalogNames[target];
        // Filled apart from the member, so that a row that throws leaves the former list whole.
        Rows rows;
        if (format == CatalogFormat::Json) {
            if (Resources::hasText(table))
                for (auto& word : nlohmann::json::parse(Resources::text(table)).at("words")) add(rows, word, table);
        } else {
            auto lines = TableTextLoader::LoadCommaRows(table);
            if (!lines) return;
            for (size_t line = 1; line < lines->size(); line++) add(rows, (*lines)[line], table);
        }
        *RowsFor(static_cast<ItemParentType>(target)) = std::move(rows);
    }
}

std::vector<const ItemSelectList*> PropsItemSelectList::Offered(ItemParentType target, PropsType group) {
    std::vector<const ItemSelectList*> shown;
    // An unknown target or the group Hide gives an empty list. Asked for Other, it returns active,
    // named rows of Other; asked for All, those of the other groups too, but still none of Hide.
    if (auto rows = RowsFor(target); rows && group != PropsType::Hide)
        for (auto& row : *rows)
            if (!row.Name.empty() && row.isActive && row.mPropsType != PropsType::Hide && (group == PropsType::All || group == row.mPropsType))
                shown.push_back(&row);
    return shown;
}
