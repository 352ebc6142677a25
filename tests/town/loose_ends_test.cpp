#include "platform/component.hpp"
#include "platform/content/data_file.hpp"
#include "platform/object.hpp"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <set>
#include <sstream>

// Names typed by hand connect clips, buttons, scenes and code. Here each is followed to its other end.

using Names = std::set<std::string>;

static std::string allIn(const std::filesystem::path& folder, const std::string& ending) {
    std::ostringstream all;
    for (auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.path().extension() == ending) all << std::ifstream(file.path()).rdbuf() << '\n';
    return all.str();
}

/// What stands behind `before`, each time up to the next of the characters in `end`.
static Names after(const std::string& text, const std::string& before, const char* end = "\"") {
    Names names;
    for (size_t at = 0; (at = text.find(before, at)) != text.npos;) {
        at += before.size();
        names.insert(text.substr(at, text.find_first_of(end, at) - at));
    }
    return names;
}

/// One below the other, so that a failure names each.
static std::string lines(const Names& names) {
    std::string all;
    for (auto& name : names) all += name + "\n";
    return all;
}

struct LooseEnds : testing::Test {
    std::string code = allIn("src", ".cpp") + allIn("src", ".hpp"), data = allIn(CONTENT_FOLDER, ".json");

    bool inCode(const std::string& name) const { return code.find('"' + name + '"') != code.npos; }

    template<class Handled> void expectNoneLoose(const std::string& kind, const Names& names, Handled handled) const {
        Names loose;
        for (auto& name : names)
            if (!name.empty() && !handled(name)) loose.insert(name);
        EXPECT_TRUE(loose.empty()) << "each " << kind << " that leads nowhere:\n" << lines(loose);
    }
};

static bool anyoneHandles(const std::string& name) {
    auto types = Type::all();
    return std::any_of(types.begin(), types.end(), [&](auto* type) { return type->handler(name); });
}

TEST_F(LooseEnds, WhateverIsCalledByNameIsHeard) {
    Names events = after(code, "raise(\""), heard = after(code, "listen(\"");
    std::istringstream motions(allIn(CONTENT_FOLDER "/motions", ".txt"));
    for (std::string line, word, when, name; std::getline(motions, line);)
        if (std::istringstream words(line); words >> word >> when >> name && word == "event") events.insert(name);
    expectNoneLoose("event", events, [&](auto& name) { return heard.contains(name) || anyoneHandles(name); });
    expectNoneLoose("call", after(code, "send(\""), anyoneHandles);
}

TEST_F(LooseEnds, EveryButtonDoesSomething) {
    Names buttons = after(data, "\"button\": \"");
    std::ifstream play(CONTENT_FOLDER "/interface/play-buttons.tsv");
    int number = 0;
    for (std::string line; std::getline(play, line);)
        if (++number > 2) buttons.merge(after(line + "\t", line.substr(0, line.find('\t') + 1), "\t"));
    expectNoneLoose("button", buttons, [&](auto& name) {
        return inCode(name) || data.find("\"m_InputName\": \"" + name + '"') != data.npos ||
               data.find("Axis\": \"" + name + '"') != data.npos || data.find('"' + name + "\"}}, \"Page\"") != data.npos;
    });

    for (const char* field : {"\"press\": \"", "\"changed\": \"", "\"ended\": \""})
        for (auto& call : after(data, field, "(\"")) {
            size_t dot = call.find('.');
            auto   type = Type::find(call.substr(0, dot));
            EXPECT_TRUE(call.empty() || (type && type->handler(call.substr(dot + 1)))) << field << call;
        }
}

TEST_F(LooseEnds, EveryTextThatTheCodeAsksForIsWritten) {
    struct { const char *ask, *table; } tables[] = {
        {"FindKey", "Word"}, {"FindMessage", "Message"}, {"FindEvent", "EventNotice"}, {"FindButton", "ButtonName"}, {"FindChat", "Chat"}, {"FindShop", "Shop"},
    };
    for (auto& [ask, table] : tables) {
        std::ifstream file(std::string(CONTENT_FOLDER "/Text/Localize") + table + ".tsv");
        Names keys;
        for (std::string line; std::getline(file, line);) keys.insert(line.substr(0, line.find('\t')));
        for (auto& key : after(code, std::string("Localize::") + ask + "(\"")) EXPECT_TRUE(key.empty() || key.ends_with('\\') || keys.contains(key) || keys.contains(key + "1")) << ask << " " << key;
    }
}

namespace {
/// Asked for a value, it only notes whether an object is wanted.
struct Probe : FieldReader {
    bool reference = false;

    struct Seen {};
    Ref<Object>    object() override { reference = true; throw Seen(); }
    Ref<Component> component(bool (*)(Component&)) override { reference = true; throw Seen(); }
    void           each(const std::function<void(FieldReader&)>& item) override { item(*this); }
    bool           boolean() override { throw Seen(); }
    double         number() override { throw Seen(); }
    std::string    text() override { throw Seen(); }
    std::vector<float> numbers() override { throw Seen(); }
    Colour         colour() override { throw Seen(); }
    void           members(const std::function<void(const std::string&, FieldReader&)>&) override { throw Seen(); }
    std::string    where() const override { return {}; }
};

bool isReference(const Type& type, const Field& field) {
    Probe probe;
    auto  one = type.make();
    try {
        field.read(one.get(), probe);
    } catch (const Probe::Seen&) {
    }
    return probe.reference;
}
using SetBy = std::map<std::string, std::set<const Type*>>;

/// Which components' fields scenes and templates set, by the field.
void collect(const Json& node, SetBy& fields) {
    if (node.is_object() && node.contains("components") && node["components"].is_array())
        for (auto& entry : node["components"])
            if (entry.is_object())
                for (auto& [name, values] : entry.items())
                    for (auto& [field, value] : values.items()) fields[field].insert(Type::find(name.substr(name.starts_with('+'))));
    if (node.is_structured())
        for (auto& part : node) collect(part, fields);
}

bool isOne(const Type* type, const Type& of) {
    while (type && type != &of) type = type->base;
    return type;
}

}

/// A reference that nobody fills is skipped without a word, and a button is dead: it is to be filled, or to go with its
/// code. The same for components that stand nowhere.
TEST_F(LooseEnds, EveryReferenceIsFilledAndEveryComponentStandsSomewhere) {
    for (const char* ending : {".tsv", ".txt", ".plan", ".csv"}) data += allIn(CONTENT_FOLDER, ending);
    using Words = std::set<std::string, std::less<>>;
    auto addWords = [](Words& to, const std::string& text) {
        for (size_t at = 0, end; at < text.size(); at = end + 1) {
            for (end = at; end < text.size() && (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_');) end++;
            if (end > at) to.insert(text.substr(at, end - at));
        }
    };
    Words words;                                           // all of the data, for thousands of questions
    addWords(words, data);
    const Names looks{"get", "inChildren", "allInChildren", "inParents", "first", "all", "Register", "Ref", "Fields", "typeOf", "List", "vector", "SingletonComponent",
                      "TownSide", "EditSide", "Calls", "cast", "does", "pair", "optional", "completed", "componentAs"};       // these make nothing
    Words given;                                           // what code assigns, adds to or makes
    std::istringstream sources(code);
    for (std::string line; std::getline(sources, line);)   // or hands to somebody who fills it
        for (const char* filled : {"return &", "chairs_->", "points(", "lamp(\"", "mark(*this, ", "find(*this, ", ").push_back(", "put(school->", "}, {1"})
            if (line.find(filled) != line.npos) addWords(given, line);
    for (size_t at = 0; at < code.size(); at++) {
        if (!std::isalpha(static_cast<unsigned char>(code[at])) || (at && (std::isalnum(static_cast<unsigned char>(code[at - 1])) || code[at - 1] == '_'))) continue;
        size_t end = at;
        while (end < code.size() && (std::isalnum(static_cast<unsigned char>(code[end])) || code[end] == '_')) end++;
        std::string_view after = std::string_view(code).substr(end, 12);
        size_t open = at && code[at - 1] == '<' ? code.find_last_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ_", at - 2) + 1 : at;
        bool   made = open < at && !looks.contains(code.substr(open, at - 1 - open));
        if (after.starts_with(" = ") || after.starts_with(".push_back") || after.starts_with(".add(") || after.starts_with("[") || made) given.insert(code.substr(at, end - at));
        at = end;
    }
    SetBy set;
    for (auto& file : std::filesystem::recursive_directory_iterator(CONTENT_FOLDER))
        if (file.path().extension() == ".json") collect(Json::parse(std::ifstream(file.path())), set);
    Names empty, nowhere, bases;
    for (auto* type : Type::all())
        if (type->base) bases.insert(type->base->name);
    for (auto* type : Type::all()) {
        if (!inCode(type->name)) continue;             // it is one of a test
        bool base = !type->make || bases.contains(type->name), stands = base || words.contains(type->name) || given.contains(type->name);
        if (!stands) nowhere.insert(type->name);
        for (auto& field : type->fields) {
            std::string member = field.name;               // the platform's own begin with a small letter
            member[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(member[0])));
            bool filled = std::ranges::any_of(set[field.name], [&](auto* by) { return isOne(by, *type); }) || data.find(type->name + "." + field.name) != data.npos || data.find("\n" + field.name + " ") != data.npos ||
                          given.contains(field.name) || given.contains(member);
            if (stands && !filled && type->make && isReference(*type, field)) empty.insert(type->name + "." + field.name);
        }
    }
    EXPECT_TRUE(empty.empty()) << "references that nobody fills:\n" << lines(empty);
    EXPECT_TRUE(nowhere.empty()) << "components that stand nowhere:\n" << lines(nowhere);
}

TEST_F(LooseEnds, TheMainSceneSetsWhatTheTownIsMadeOf) {
    std::ifstream centre(CONTENT_FOLDER "/scenes/Centre.json");
    std::ostringstream scene;
    scene << centre.rdbuf();
    Names fields;
    for (auto& field : Type::find("SystemManager")->fields) fields.insert(field.name);
    code += allIn("src/town", ".hpp");         // what has a value from the start
    auto inCode = [&](const std::string& name) {
        for (const char* how : {" = ", ".push_back("})
            for (const char* before : {" ", ".", ">", "("})
                if (code.find(before + name + how) != code.npos) return true;
        return false;
    };
    auto set = after(scene.str(), "\"");
    expectNoneLoose("field", fields, [&](auto& name) { return set.contains(name) || inCode(name); });
}
