/*
 * Loads the word tables and finds texts in them by key, in the current language. Waking fills the
 * tables, then takes the device's language and lets a saved choice replace it. Lookups by table
 * all end in Find, which falls back to the key. Widgets and strings that must follow a change
 * stand in static lists, which the refresh functions walk; the tables themselves belong to the
 * instance.
 */
#include "core/localize.hpp"

#include "core/localize_string.hpp"
#include "core/localize_ui.hpp"
#include "core/needs_text.hpp"
#include "core/table_text_loader.hpp"
#include "platform/ciphers.hpp"
#include "platform/content/records.hpp"
#include "platform/device.hpp"
#include "platform/enum_members.hpp"
#include "platform/resources.hpp"
#include "platform/ui/letters.hpp"
#include "save/tagged_file.hpp"

#include <nlohmann/json.hpp>

#include <map>
#include <set>

static const Register<Localize> type("Localize", [](Fields<Localize>& it) { it.handler("ChangeLanguage", &Localize::ChangeLanguage); });
static const RegisterMembers<LanguageKey> languageNames;
static const RegisterEnum<WordTable> tableNames({
    {"Word", WordTable::Word}, {"Chat", WordTable::Chat}, {"Name", WordTable::Name}, {"Damage", WordTable::Damage},
    {"Die", WordTable::Die}, {"Shop", WordTable::Shop}, {"Aisatu", WordTable::Aisatu}, {"EventNotice", WordTable::EventNotice},
    {"Cloth", WordTable::Cloth}, {"Message", WordTable::Message}, {"ButtonName", WordTable::ButtonName}, {"ButtonLabel", WordTable::ButtonLabel},
});

Ref<Localize> Localize::Instance;
LanguageKey   Localize::CurrentLanguageKey = LanguageKey::English;

std::vector<Ref<LocalizeUI>>  Localize::ChangedLocalizeUIs;
std::vector<Ref<LocalizeDic>> Localize::ChangedLocalizeDics;
std::vector<LocalizeString*>  Localize::ChangedLocalizeStrs;

static const char* const DataFolder = "Text/";
// Indexed by the value of WordTable, so both must keep the same order: Shop is 5 and finds
// "LocalizeShop". A new table also needs a larger array in the class.
static const char* const DataFilenames[] = {
    "LocalizeWord", "LocalizeChat", "LocalizeName", "LocalizeDamage", "LocalizeDie", "LocalizeShop", "LocalizeAisatu",
    "LocalizeEventNotice", "LocalizeCloth", "LocalizeMessage", "LocalizeButtonName", "LocalizeButtonLabel",
};

// ---- What there is ----

/// As its file has them: none is there twice.
static const std::set<std::string>& keysOf(WordTable table) {
    static std::map<WordTable, std::set<std::string>> known;
    // try_emplace tells whether the table is new here, so its file is read on the first request
    // and later calls get the kept set.
    auto [keys, isNew] = known.try_emplace(table);
    if (isNew)
        Table::plain(CONTENT_FOLDER "/Text/" + std::string(DataFilenames[static_cast<size_t>(table)]) + ".tsv").each(1, [&](auto& row) { keys->second.insert(row[0]); });
    return keys->second;
}
static const ReadAtStart all([] {
    for (size_t i = 0; i < std::size(DataFilenames); i++) keysOf(static_cast<WordTable>(i));
});

// Throws for a key without a row, where Find would quietly hand the key back.
void needsText(WordTable table, const std::string& key) {
    if (!keysOf(table).contains(key)) throw std::invalid_argument("Text/" + std::string(DataFilenames[static_cast<size_t>(table)]) + ".tsv has no row \"" + key + '"');
}

// ---- Which language ----

void Localize::onWake() {
    Instance = this;
    GetDataMethod(DataFormat::Tsv);
    // This is the default; the next call replaces it if a choice was saved.
    SetCurrentLanguageFromString(device().language);
    LoadCurrentLanguage();
}

// Any name but "Japanese" gives English, "Chinese" included.
void Localize::SetCurrentLanguageFromString(const std::string& name) {
    CurrentLanguageKey = name == "Japanese" ? LanguageKey::Japanese : LanguageKey::English;
}

void Localize::LoadCurrentLanguage() {
    LanguageKey key = LanguageKey::English;
    int32_t     number = 0;                            // as our first builds stored it
    std::string name;
    // One save name may hold the enum or a plain number. Taking the larger relies on the one not
    // read still being 0, and the clamp keeps the result a valid language: a stored 2 gives
    // ChineseS, 7 does too, and -1 gives English.
    if (TaggedFile::LoadIfThere(key, "CurrentLanguageKey") || TaggedFile::LoadIfThere(number, "CurrentLanguageKey"))
        CurrentLanguageKey = static_cast<LanguageKey>(std::clamp(std::max(static_cast<int32_t>(key), number), 0, 2));
    else if (TaggedFile::LoadIfThere(name, "CurrentLanguage")) SetCurrentLanguageFromString(name);
    // Needed even when nothing was saved, as the language set before this call decides the shapes
    // too.
    ShapeLetters();
}

void Localize::ShapeLetters() { letters::setChinese(CurrentLanguageKey == LanguageKey::ChineseS); }

void Localize::SaveCurrentLanguage() { TaggedFile::Save(CurrentLanguageKey, "CurrentLanguageKey"); }

// New lookups use the language at once, but letter shapes and texts already shown stay as they are
// until the refresh functions are called.
void Localize::ChangeLanguage(const std::string& name) {
    SetCurrentLanguageFromString(name);
    SaveCurrentLanguage();
}

// ---- Looking up ----

const std::string& Localize::Text(const Word& word) {
    switch (CurrentLanguageKey) {
    case LanguageKey::Japanese: return word.Japanese;
    case LanguageKey::ChineseS: return word.ChineseS;
    default: return word.English;
    }
}

// Labels come enciphered, with their key and vector in the file beside them. That hides them from a glance, no more.
static std::string decipherLabel(const std::string& secret) {
    // Static, so the file is read for the first label alone. Its first row gives the key, its
    // second the vector.
    static const auto lines = TableTextLoader::LoadTabRows("Text/LabelKey");
    try {
        std::string plain = aesDecrypt(fromBase64(secret), {lines->at(0).at(0), lines->at(1).at(0)});
        // Cuts at the first real line break before the escaped ones become real, so a break
        // written as \n inside a label survives. Without a real break the whole text is kept.
        return Localize::KaigyoReverse(plain.substr(0, plain.find_first_of("\r\n")));
    } catch (const std::exception&) {
        // Any exception above, such as at() on a missing row, makes the label empty; it does not
        // become its key.
        return "";
    }
}

// Makes what decipherLabel reads, given the key and vector from its file. The vector comes before
// the key here, while the cipher takes the key first; all are strings, so swapped arguments would
// still compile.
std::string Localize::EnAn(const std::string& text, const std::string& vector, const std::string& key) {
    return toBase64(aesEncrypt(text, {key, vector}));
}

// Gives the key back in three cases: no instance, no such row, or an empty cell in the current
// language. A word with English "Hat" and no ChineseS thus shows its key in Chinese, not the
// English text.
std::string Localize::Find(WordTable table, const std::string& key) {
    if (!Instance) return key;
    auto& list = Instance->tables[static_cast<size_t>(table)];
    auto  place = list.places.find(key);
    if (place == list.places.end()) return key;
    const std::string& text = Text(list.words[place->second]);
    if (text.empty()) return key;
    return table == WordTable::ButtonLabel ? decipherLabel(text) : text;
}

std::string Localize::FindKey(const std::string& key) { return Find(WordTable::Word, key); }
std::string Localize::FindChat(const std::string& key) { return Find(WordTable::Chat, key); }
std::string Localize::FindName(const std::string& key) { return Find(WordTable::Name, key); }
std::string Localize::FindDamage(const std::string& key) { return Find(WordTable::Damage, key); }
std::string Localize::FindDie(const std::string& key) { return Find(WordTable::Die, key); }
std::string Localize::FindShop(const std::string& key) { return Find(WordTable::Shop, key); }
std::string Localize::FindAisatu(const std::string& key) { return Find(WordTable::Aisatu, key); }
std::string Localize::FindEvent(const std::string& key) { return Find(WordTable::EventNotice, key); }
std::string Localize::FindCloth(const std::string& key) { return Find(WordTable::Cloth, key); }
std::string Localize::FindMessage(const std::string& key) { return Find(WordTable::Message, key); }
std::string Localize::FindButton(const std::string& key) { return Find(WordTable::ButtonName, key); }
std::string Localize::FindLabel(const std::string& key) { return Find(WordTable::ButtonLabel, key); }

// ---- Applying a new language ----

template<class Thing, class Apply> static void refresh(std::vector<Ref<Thing>>& registered, Apply apply) {
    // Drops references to widgets that are gone, then walks by index from the end: should apply
    // make the list grow, the index stays valid and the newcomers are not visited.
    std::erase_if(registered, [](auto& one) { return !one; });
    for (size_t i = registered.size(); i-- > 0;) apply(*registered[i]);
}

void Localize::RefreshLocalizeUIs() {
    // ChangeLanguage leaves the letter shapes alone, so they are brought up to date here, before
    // the widgets.
    ShapeLetters();
    refresh(ChangedLocalizeUIs, [](LocalizeUI& one) { one.ChangeImage(); });
}
void Localize::RefreshLocalizeDics() { refresh(ChangedLocalizeDics, [](LocalizeDic& one) { one.ChangeText(); }); }

void Localize::RefreshLocalizeStrs() {
    for (size_t i = ChangedLocalizeStrs.size(); i-- > 0;) ChangedLocalizeStrs[i]->Refresh();
}

// Enters itself by address, and the destructor takes it out again, so the list keeps no dead
// strings. Data stays empty until the first Refresh.
LocalizeString::LocalizeString(std::string key) : Key(std::move(key)) { Localize::ChangedLocalizeStrs.push_back(this); }
LocalizeString::~LocalizeString() { std::erase(Localize::ChangedLocalizeStrs, this); }
void LocalizeString::Refresh() { Data = Localize::FindKey(Key); }

// ---- Reading the tables ----

void Localize::WordList::add(Word word) {
    // The size before the push is the index this word is about to get. A word without a key stays
    // in the list but can't be looked up.
    if (!word.Key.empty()) places.emplace(word.Key, words.size());     // of two entries with one key the first counts
    words.push_back(std::move(word));
}

std::string Localize::KaigyoReverse(std::string text) {
    // Each pair goes over the whole text in turn, continuing behind what it put in. Hi\r\nyou,
    // nine characters as stored, comes out as seven with a real line break. A backslash can't
    // itself be escaped: of two before an n, the first stays and the second makes a line break.
    for (auto [escaped, real] : {std::pair{"\\r\\n", "\r\n"}, {"\\n", "\n"}, {"\\r", "\r"}, {"\\\"", "\""}})
        for (size_t at = 0; (at = text.find(escaped, at)) != text.npos; at += std::strlen(real)) text.replace(at, std::strlen(escaped), real);
    return text;
}

static std::vector<Localize::Word> wordsOf(Localize::DataFormat format, const std::string& path, const std::string* text) {
    std::vector<Localize::Word> words;
    if (format == Localize::DataFormat::Json) {
        auto json = nlohmann::json::parse(text ? *text : Resources::text(path));
        // A missing field becomes an empty string, which Find later answers with the key.
        for (auto& word : json.at("words"))
            words.push_back({word.value("Key", ""), word.value("English", ""), word.value("Japanese", ""), word.value("ChineseS", "")});
        return words;
    }
    auto rows = format == Localize::DataFormat::Csv ? TableTextLoader::LoadCommaRows(path, text) : TableTextLoader::LoadTabRows(path, text);
    // If the loader returns nothing, the table stays empty and its lookups give their keys back.
    if (!rows) return words;
    // Row 0 is taken for the headings, so a text without them loses its first entry.
    for (size_t i = 1; i < rows->size(); i++) {
        auto row = (*rows)[i];
        // Makes the four cells below exist: a row of two gets empty Japanese and ChineseS, and
        // cells past the fourth are dropped.
        row.resize(4);
        words.push_back({row[0], row[1], row[2], row[3]});
    }
    return words;
}

void Localize::GetDataMethod(DataFormat format) {
    for (size_t i = 0; i < tables.size(); i++) {
        // Starting afresh means that another call also drops what AddDataMethod put in.
        tables[i] = {};
        for (auto& word : wordsOf(format, std::string(DataFolder) + DataFilenames[i], nullptr)) {
            if (format == DataFormat::Tsv)     // a tab row can hold no line break of its own
                for (auto* part : {&word.Key, &word.English, &word.Japanese, &word.ChineseS}) *part = KaigyoReverse(*part);
            tables[i].add(std::move(word));
        }
    }
}

// Adds to a table without clearing it. As the first entry of a key counts, a key already there
// keeps its old text. Unlike GetDataMethod it turns escapes back in all formats and leaves out
// words without a key.
void Localize::AddDataMethod(DataFormat format, WordTable table, const std::string& text) {
    for (auto& word : wordsOf(format, "", &text)) {
        if (word.Key.empty()) continue;
        tables[static_cast<size_t>(table)].add({KaigyoReverse(word.Key), KaigyoReverse(word.English), KaigyoReverse(word.Japanese), KaigyoReverse(word.ChineseS)});
    }
}
