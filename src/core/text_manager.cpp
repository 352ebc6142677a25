#include "core/text_manager.hpp"

#include "core/localize.hpp"

#include <stdexcept>

TableTextLoader::Table             CsvRowsCache::Rows;
std::map<std::string, std::string> TextManager::Texts;

void CsvRowsCache::Load(const std::string& path) {
    if (auto rows = TableTextLoader::LoadCommaRows(path)) Rows.insert(Rows.end(), rows->begin(), rows->end());
}

void TextManager::Init(TextLanguage language) {
    if (language != TextLanguage::JAPANESE && language != TextLanguage::ENGLISH) throw std::invalid_argument("TextManager Init failed.");
    Texts.clear();
    auto rows = TableTextLoader::LoadTabRows(language == TextLanguage::JAPANESE ? "Text/japanese" : "Text/english");
    if (!rows) return;
    for (auto& row : *rows) {
        std::string text = row.size() > 1 ? row[1] : "";
        for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
        if (!Texts.emplace(row[0], text).second) throw std::invalid_argument("the text \"" + row[0] + "\" is given twice");
    }
}

const std::string& TextManager::GetText(TextKey key) {
    static const std::string names[] = {"RETURN", "DUNGEON", "TALK"};
    return GetText(names[static_cast<int>(key)]);
}

const std::string& TextManager::GetText(const std::string& name) {
    auto found = Texts.find(name);
    if (found == Texts.end()) throw std::out_of_range("there is no text \"" + name + "\"");
    return found->second;
}
