#pragma once
#include "core/table_text_loader.hpp"

#include <map>

/// Comma rows that stay for the whole run.
struct CsvRowsCache {
    static TableTextLoader::Table Rows;
    static void Load(const std::string& path);
};

/// Texts by key, from one file a language.
struct TextManager {
    enum class TextLanguage { JAPANESE, ENGLISH };
    enum class TextKey { RETURN, DUNGEON, TALK };

    static std::map<std::string, std::string> Texts;
    static void               Init(TextLanguage language);     ///< throws on another language or a key given twice
    static const std::string& GetText(TextKey key);
    static const std::string& GetText(const std::string& name);    ///< throws on an unknown one
};
