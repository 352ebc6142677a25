#pragma once
#include "core/language_key.hpp"
#include "platform/component.hpp"

#include <array>
#include <string>
#include <unordered_map>
#include <vector>

class LocalizeDic;
class LocalizeString;
class LocalizeUI;

enum class WordTable { Word, Chat, Name, Damage, Die, Shop, Aisatu, EventNotice, Cloth, Message, ButtonName, ButtonLabel };

/// Every text that the player sees passes through here. The key is the English or Japanese source text itself;
/// what has no translation gives its key back.
class Localize : public Component {
public:
    struct Word { std::string Key, English, Japanese, ChineseS; };
    enum class DataFormat { Tsv, Csv, Json };

    static Ref<Localize> Instance;
    static LanguageKey   CurrentLanguageKey;

    static std::string FindKey(const std::string& key);
    static std::string FindChat(const std::string& key);
    static std::string FindName(const std::string& key);
    static std::string FindDamage(const std::string& key);
    static std::string FindDie(const std::string& key);
    static std::string FindShop(const std::string& key);
    static std::string FindAisatu(const std::string& key);
    static std::string FindEvent(const std::string& key);
    static std::string FindCloth(const std::string& key);
    static std::string FindMessage(const std::string& key);
    static std::string FindButton(const std::string& key);
    static std::string FindLabel(const std::string& key);      ///< stored enciphered
    static std::string Find(WordTable table, const std::string& key);

    static std::string EnAn(const std::string& text, const std::string& vector, const std::string& key);   ///< enciphers a label

    static void SetCurrentLanguageFromString(const std::string& name);
    static void LoadCurrentLanguage();
    static void SaveCurrentLanguage();
    void        ChangeLanguage(const std::string& name);

    static void RefreshLocalizeUIs();
    static void ShapeLetters();                        ///< Chinese and Japanese write many alike, and draw them differently
    static void RefreshLocalizeDics();
    static void RefreshLocalizeStrs();

    void GetDataMethod(DataFormat format);
    void AddDataMethod(DataFormat format, WordTable table, const std::string& text);
    static std::string KaigyoReverse(std::string text);        ///< escaped line breaks and quotes back to real ones

    static std::vector<Ref<LocalizeUI>>  ChangedLocalizeUIs;
    static std::vector<Ref<LocalizeDic>> ChangedLocalizeDics;
    static std::vector<LocalizeString*>  ChangedLocalizeStrs;

    const std::vector<Word>& Table(WordTable table) const { return tables[static_cast<size_t>(table)].words; }

    void onWake() override;

private:
    struct WordList {
        std::vector<Word>                       words;
        std::unordered_map<std::string, size_t> places;        ///< of each key's first entry
        void add(Word word);
    };
    static const std::string& Text(const Word& word);          ///< in the current language
    std::array<WordList, 12> tables;
};
