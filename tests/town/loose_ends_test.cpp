/*
 * Searches the sources and the content files as plain text, gathers the names written there and
 * checks that each has something at its other end. The fixture holds both texts, after() cuts
 * names out of them, and expectNoneLoose() reports those that a given test of handling turns down.
 * The last test goes further: it loads three scenes, looks into the memory of the components that
 * stand there, and uses the texts only to excuse what is made or filled later.
 */
#include "platform/component.hpp"
#include "platform/content/data_file.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/scenes.hpp"
#include "platform/world.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/test_world.hpp"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <set>
#include <sstream>

// Names typed by hand connect clips, buttons, scenes and code. Here each is followed to its other end.

using Names = std::set<std::string>;

// The ending is compared with its dot, as in ".cpp". The line break keeps the last line of one
// file from running into the first of the next.
static std::string allIn(const std::filesystem::path& folder, const std::string& ending) {
    std::ostringstream all;
    for (auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.path().extension() == ending) all << std::ifstream(file.path()).rdbuf() << '\n';
    return all.str();
}

/// What stands behind `before`, each time up to the next of the characters in `end`.
static Names after(const std::string& text, const std::string& before, const char* end = "\"") {
    Names names;
    // Goes on behind each find, so raise("A") and raise("B") give A and B. `before` must not be
    // empty, or the search would stay where it is. Without an end character the rest of the text
    // is taken, and an end that follows at once gives an empty name, which the callers let pass.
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

// GoogleTest makes a new fixture for each test, so both texts are read afresh and a test may add
// to `data` without touching the others. "src" is a relative path: the tests have to start in the
// folder that holds it.
struct LooseEnds : testing::Test {
    std::string code = allIn("src", ".cpp") + allIn("src", ".hpp"), data = allIn(CONTENT_FOLDER, ".json");

    bool inCode(const std::string& name) const { return code.find('"' + name + '"') != code.npos; }

    // Collects the loose names before its one expectation, so a single failure lists them
    // together.
    template<class Handled> void expectNoneLoose(const std::string& kind, const Names& names, Handled handled) const {
        Names loose;
        for (auto& name : names)
            if (!name.empty() && !handled(name)) loose.insert(name);
        EXPECT_TRUE(loose.empty()) << "each " << kind << " that leads nowhere:\n" << lines(loose);
    }
};

// One type with such a handler is enough. Whether an object of that type receives the call is not
// looked at.
static bool anyoneHandles(const std::string& name) {
    auto types = Type::all();
    return std::any_of(types.begin(), types.end(), [&](auto* type) { return type->handler(name); });
}

TEST_F(LooseEnds, WhateverIsCalledByNameIsHeard) {
    Names events = after(code, "raise(\""), heard = after(code, "listen(\"");
    std::istringstream motions(allIn(CONTENT_FOLDER "/motions", ".txt"));
    // A line such as "event 0.4 Step" gives Step. The words are split at blanks, so a name ends at
    // the first one.
    for (std::string line, word, when, name; std::getline(motions, line);)
        if (std::istringstream words(line); words >> word >> when >> name && word == "event") events.insert(name);
    expectNoneLoose("event", events, [&](auto& name) { return heard.contains(name) || anyoneHandles(name); });
    // Here a listen() does not count: what is sent needs a handler on some type.
    expectNoneLoose("call", after(code, "send(\""), anyoneHandles);
}

TEST_F(LooseEnds, EveryButtonDoesSomething) {
    Names buttons = after(data, "\"button\": \"");
    std::ifstream play(CONTENT_FOLDER "/interface/play-buttons.tsv");
    int number = 0;
    // Skips two rows, then takes the column behind the first: "Jump", tab, "Space" gives Space.
    // The tab added at the end closes a name that stands in the last column.
    for (std::string line; std::getline(play, line);)
        if (++number > 2) buttons.merge(after(line + "\t", line.substr(0, line.find('\t') + 1), "\t"));
    expectNoneLoose("button", buttons, [&](auto& name) {
        return inCode(name) || data.find("\"m_InputName\": \"" + name + '"') != data.npos ||
               data.find("Axis\": \"" + name + '"') != data.npos || data.find('"' + name + "\"}}, \"Page\"") != data.npos;
    });

    for (const char* field : {"\"press\": \"", "\"changed\": \"", "\"ended\": \""})
        for (auto& call : after(data, field, "(\"")) {
            // For "Door.Open(2)" the search stops at the bracket, so Door is looked up as a type
            // and Open as its handler.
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
        // A key ending in a backslash was cut at an escaped quote and cannot be looked up. The
        // start of a numbered set is enough: Greeting passes if the table has Greeting1.
        for (auto& key : after(code, std::string("Localize::") + ask + "(\"")) EXPECT_TRUE(key.empty() || key.ends_with('\\') || keys.contains(key) || keys.contains(key + "1")) << ask << " " << key;
    }
}

namespace {
/// Asked for a value, it only notes whether objects are wanted.
struct Probe : FieldReader {
    bool reference = false, many = false;

    // Thrown as soon as the kind of value is known, so the read ends before it gets anything to
    // store.
    struct Seen {};
    Ref<Object>    object() override { reference = true; throw Seen(); }
    Ref<Component> component(bool (*)(Component&)) override { reference = true; throw Seen(); }
    // Notes the list first, as the item usually throws, then hands itself on to learn what the
    // list holds.
    void           each(const std::function<void(FieldReader&)>& item) override { many = true; item(*this); }
    bool           boolean() override { throw Seen(); }
    double         number() override { throw Seen(); }
    std::string    text() override { throw Seen(); }
    std::vector<float> numbers() override { throw Seen(); }
    Colour         colour() override { throw Seen(); }
    void           members(const std::function<void(const std::string&, FieldReader&)>&) override { throw Seen(); }
    std::string    where() const override { return {}; }

    Probe(const Type& type, const Field& field) {
        auto one = type.make();
        try {
            field.read(one.get(), *this);
        } catch (const Seen&) {
        }
        reference &= field.offset > 0;                 // else it is a question to the component
        // If the list of a fresh component already holds an address, that address proves nothing
        // about its contents, and isFilled() has to look one step further.
        shared = many && reference && word(one.get(), field.offset);
    }
    /// Each begins with an address: of the thing, of the first of many, or of a list that holds that address.
    bool isFilled(const Component& one, const Field& field) const {
        auto first = word(&one, field.offset);
        return first && (!shared || word(first, 0));
    }

private:
    bool shared = false;
    // Reads raw memory, so it relies on reference fields beginning with a pointer. Another layout
    // of Ref or List would need another test here.
    static const void* word(const void* at, size_t offset) { return *reinterpret_cast<const void* const*>(static_cast<const char*>(at) + offset); }
};

/// What has stood in the game so far, and which of its references led somewhere.
struct Seen {
    std::set<const Type*>            types;
    std::set<const Field*>           filled;
    std::map<const Field*, Probe>    references;

    Seen() {
        // Types without make are left out, since a Probe has to build a component to try its
        // fields on.
        for (auto* type : Type::all())
            for (auto& field : type->fields)
                if (type->make)
                    if (Probe probe(*type, field); probe.reference) references.emplace(&field, probe);
    }
    void look(const Object& root) {
        root.visit([&](const Object& object) {
            // Climbs from the component's own type through its bases, so an inherited field is
            // found under the type that declares it, and a base counts as standing wherever a
            // derived component does.
            for (auto& one : object.components())
                for (auto* type = &one->type(); type; type = type->base) {
                    types.insert(type);
                    for (auto& field : type->fields)
                        if (auto known = references.find(&field); known != references.end() && known->second.isFilled(*one, field)) filled.insert(&field);
                }
            return true;
        });
    }
};
}

/// A reference that nobody fills is skipped without a word, and a button is dead: it is to be filled, or to go with its
/// code. The same for components that stand nowhere. What comes only with an event, or as somebody acts, is named elsewhere.
TEST_F(LooseEnds, EveryReferenceIsFilledAndEveryComponentStandsSomewhere) {
    TestWorld town("12:30");
    Seen      seen;
    RuntimeInitializer::InitializeBeforeSceneLoad();
    // What is seen adds up over the scenes: a reference needs to be filled in just one of them.
    for (auto* scene : {"Title", "CharaMake", "Hollowmere"}) {
        Scenes::load(scene);
        town.run(1);
        for (auto& root : World::roots()) seen.look(*root);
    }
    for (const char* ending : {".tsv", ".txt", ".plan"}) data += allIn(CONTENT_FOLDER, ending);
    // Tries each start with each end: for Door, "<" and ">()" look for <Door>().
    auto isNamed = [](const std::string& text, const std::string& name, std::initializer_list<const char*> before, std::initializer_list<const char*> after) {
        return std::ranges::any_of(before, [&](auto* from) { return std::ranges::any_of(after, [&](auto* to) { return text.find(from + name + to) != text.npos; }); });
    };
    const Names spare{"AIAgent", "ChangeBgmOnDamage", "SpringChain", "EnterTriggerResources.Trms", "EnterTriggerResources.m_sitObjects", "UFO_AI.EnemySpawnPoint", "Joint.Connected"};   // for scenes to come
    Names empty, nowhere;
    for (auto* type : Type::all()) {
        if (!type->make || !inCode(type->name)) continue;              // it is one of a test
        // A type that stands in no scene still passes if the content names it or the code has it
        // in angle brackets before a call.
        if (!seen.types.contains(type) && !isNamed(data, type->name, {"\"", "+", " "}, {"\"", "\n", "."}) && !isNamed(code, type->name, {"<"}, {">(*", ">()"})) nowhere.insert(type->name);
        bool hub = type->name == "SystemManager";      // lacks nothing from the start
        for (auto& field : type->fields) {
            if (!seen.references.contains(&field) || seen.filled.contains(&field)) continue;
            // A field named in the content or assigned somewhere in the code may be filled later,
            // so it is not reported, except on the hub.
            bool later = isNamed(data, field.name, {"\"", "."}, {"\"", "\t", " "}) || isNamed(code, field.name, {" ", ".", ">", "("}, {" = ", "[0] = ", ".push_back(", ".add("}) ||
                         isNamed(code, field.name, {"*this, ", ", &Info::"}, {","});
            if (hub || !later) empty.insert(type->name + "." + field.name);
        }
    }
    for (auto* all : {&empty, &nowhere}) std::erase_if(*all, [&](auto& name) { return spare.contains(name); });
    EXPECT_TRUE(empty.empty()) << "references that nobody fills:\n" << lines(empty);
    EXPECT_TRUE(nowhere.empty()) << "components that stand nowhere:\n" << lines(nowhere);
}
