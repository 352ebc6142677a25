/*
 * Turns values of data files and cells of tables into what fields need, behind the common
 * FieldReader interface. Both readers carry the place of their value for complaints and the object
 * from which references start. Object references end in objectMeant, which walks a path name by
 * name; component references take it from there and count the fitting components. Lists and named
 * fields are read by handing a smaller reader for each item to the caller's function.
 */
#include "platform/content/field_readers.hpp"

#include "platform/resources.hpp"
#include "platform/world_parts.hpp"

#include <sstream>

[[noreturn]] static void fail(const std::string& where, const std::string& reason) {
    throw std::invalid_argument(where + ": " + reason);
}

// ---- References ----

Ref<Object> objectMeant(const std::string& path, const Object& own, const std::string& where) {
    // An empty path is a reference to nothing, not a fault. A path that leads nowhere throws.
    if (path.empty()) return {};
    if (path.starts_with("template:")) {
        auto found = Resources::object(path.substr(9));
        if (!found) fail(where, "there is no " + path);
        return found;
    }
    // Null stands for the level above the scene's roots: "/Canvas/Map" starts there and finds
    // Canvas among the roots, then Map among its children.
    const Object*     at = path[0] == '/' ? nullptr : &own;
    std::stringstream words(at ? path : path.substr(1));
    for (std::string word; std::getline(words, word, '/');) {
        const Object* next = nullptr;
        // "../Door" goes to the parent and then to its child Door. A step up from a root gives
        // null and so ends in the complaint below. Among children of the same name the first is
        // taken.
        if (word == "." || word == "..") next = word == "." ? at : at->parent().get();
        else
            for (auto& child : at ? at->children() : own.scene()->roots())
                if (child->name() == word) {
                    next = child.get();
                    break;
                }
        if (!next) fail(where, "there is no \"" + word + "\" on the way to \"" + path + "\"");
        at = next;
    }
    return const_cast<Object*>(at);
}

static Ref<Component> componentMeant(std::string path, bool (*fits)(Component&), const Object& own, const std::string& where) {
    if (path.empty()) return {};
    // Counts from 1, and without a mark the first is meant. "Bulb#2" is the second fitting
    // component of Bulb, "#2" alone the second of the own object. A number of 0 or less matches
    // none and ends in the complaint.
    int wanted = 1;
    if (size_t mark = path.rfind('#'); mark != path.npos) {
        wanted = toInt(path.substr(mark + 1));
        path = mark == 0 ? "." : path.substr(0, mark);
    }
    auto object = objectMeant(path, own, where);
    // The count goes down only for components that fit, so others in between do not matter.
    for (auto& component : object->components())
        if (fits(*component) && --wanted == 0) return component.get();
    fail(where, "\"" + path + "\" has no such component");
}

// ---- Data files ----

static const char* kind(const Json& value) { return value.type_name(); }

bool JsonReader::boolean() {
    if (!value_.is_boolean()) fail("true or false is wanted, not " + std::string(kind(value_)));
    return value_.get<bool>();
}

double JsonReader::number() {
    if (!value_.is_number()) fail("a number is wanted, not " + std::string(kind(value_)));
    return value_.get<double>();
}

std::string JsonReader::text() {
    if (!value_.is_string()) fail("a text is wanted, not " + std::string(kind(value_)));
    return value_.get<std::string>();
}

std::vector<float> JsonReader::numbers() {
    // A single number is good as a list of one, so that 2 can stand where [2] is meant.
    if (value_.is_number()) return {value_.get<float>()};
    if (!value_.is_array()) fail("a list of numbers is wanted, not " + std::string(kind(value_)));
    std::vector<float> all;
    for (auto& one : value_) {
        if (!one.is_number()) fail("a list of numbers is wanted");
        all.push_back(one.get<float>());
    }
    return all;
}

Colour JsonReader::colour() {
    if (value_.is_string()) return Colour::hex(text().c_str());
    auto n = numbers();
    if (n.size() < 3 || n.size() > 4) fail("a colour has three or four numbers");
    // Without a fourth number the colour is opaque: [1, 0.5, 0] gets an alpha of 1.
    return {n[0], n[1], n[2], n.size() == 4 ? n[3] : 1};
}

Ref<Object> JsonReader::object() { return value_.is_null() ? nullptr : objectMeant(text(), own_, where_); }

Ref<Component> JsonReader::component(bool (*fits)(Component&)) {
    return value_.is_null() ? nullptr : componentMeant(text(), fits, own_, where_);
}

void JsonReader::each(const std::function<void(FieldReader&)>& item) {
    if (!value_.is_array()) fail("a list is wanted, not " + std::string(kind(value_)));
    for (auto& one : value_) {
        // The reader refers to the item and does not copy it, so it must not outlive the document.
        // Items keep the place of their list, whereas named fields add their name to it.
        JsonReader reader(one, own_, where_);
        item(reader);
    }
}

void JsonReader::members(const std::function<void(const std::string&, FieldReader&)>& member) {
    if (!value_.is_object()) fail("named fields are wanted, not " + std::string(kind(value_)));
    for (auto& [name, one] : value_.items()) {
        JsonReader reader(one, own_, where_ + "." + name);
        member(name, reader);
    }
}

// ---- Cells ----

bool CellReader::boolean() {
    if (cell_ == "yes" || cell_ == "true") return true;
    if (cell_ == "no" || cell_ == "false") return false;
    fail("\"" + cell_ + "\" is neither yes nor no");
}

double CellReader::number() {
    try {
        return toFloat(cell_);
    } catch (const std::invalid_argument& failure) {
        fail(failure.what());
    }
}

std::vector<float> CellReader::numbers() {
    std::vector<float> all;
    std::istringstream words(cell_);
    // Each word gets a reader of its own with the same place, so "1 x" is complained about as a
    // single bad number would be.
    for (std::string word; words >> word;) all.push_back(static_cast<float>(CellReader(word, where_).number()));
    return all;
}

Colour CellReader::colour() { return Colour::hex(cell_.c_str()); }
// Asked only when a reference is read, so a cell without an object can still give numbers, texts
// and colours.
const Object& CellReader::own() const {
    if (!own_) fail("no object can be meant here");
    return *own_;
}
Ref<Object> CellReader::object() { return objectMeant(cell_, own(), where_); }
Ref<Component> CellReader::component(bool (*fits)(Component&)) { return componentMeant(cell_, fits, own(), where_); }

void CellReader::each(const std::function<void(FieldReader&)>& item) {
    // An empty cell has no items, but "a|" has two, the second empty. For "a|b" the first round
    // takes "a" and goes on at 2; the second finds no further bar, takes the rest and ends the
    // loop.
    for (size_t from = 0, to = 0; !cell_.empty() && to != cell_.npos; from = to + 1) {
        to = cell_.find('|', from);
        // The copy keeps the object and the place; only the text is narrowed to the item.
        CellReader reader(*this);
        reader.cell_ = cell_.substr(from, to - from);
        item(reader);
    }
}

void CellReader::members(const std::function<void(const std::string&, FieldReader&)>&) {
    fail("a cell holds no named fields");
}
