/*
 * Builds a scene's objects from data files and tables in small steps. The add and fill functions
 * only queue tasks, and step runs one of them. Tasks in objects_ make and describe objects and
 * their components, and may queue more; tasks in fields_ set component fields and wait until no
 * object task is left, so that a field can refer to objects that come later in the files. Tasks
 * keep bare pointers to parents and components, which must live until the queues are empty.
 */
#include "platform/content/tree_builder.hpp"

#include "platform/content/field_readers.hpp"
#include "platform/resources.hpp"

// ---- Words that objects in data files use ----

using Word = std::function<void(Object&, FieldReader&)>;

// Made at the first call, so that an ObjectWord in another source file can register at any time
// during the start. A word registered again replaces the former one.
static std::map<std::string, Word>& words() {
    static std::map<std::string, Word> all = {
        {"name", [](Object& object, FieldReader& from) { object.setName(from.text()); }},
        {"tag", [](Object& object, FieldReader& from) { object.setTag(from.text()); }},
        {"active", [](Object& object, FieldReader& from) { object.setActive(from.boolean()); }},
        {"at", [](Object& object, FieldReader& from) {
            Vec3 at;
            FieldKind<Vec3>::read(at, from);
            object.setLocalPosition(at);
        }},
        {"turn", [](Object& object, FieldReader& from) {
            auto angles = from.numbers();
            if (angles.size() != 1 && angles.size() != 3) from.fail("a turn has one angle or three");
            // A single angle turns about the upright axis: 90 means (0, 90, 0).
            object.setLocalAngles(angles.size() == 1 ? Vec3{0, angles[0], 0} : Vec3{angles[0], angles[1], angles[2]});
        }},
        {"scale", [](Object& object, FieldReader& from) {
            auto size = from.numbers();
            if (size.size() != 1 && size.size() != 3) from.fail("a scale has one number or three");
            // A single number scales all three axes alike: 2 means (2, 2, 2).
            object.setLocalScale(size.size() == 1 ? Ones * size[0] : Vec3{size[0], size[1], size[2]});
        }},
        {"layer", [](Object& object, FieldReader& from) {
            int layer = layerNamed(from.text());
            if (layer < 0) from.fail("there is no layer \"" + from.text() + "\"");
            object.setLayer(layer);
        }},
    };
    return all;
}

ObjectWord::ObjectWord(const char* word, std::function<void(Object&, FieldReader&)> use) { words()[word] = std::move(use); }

// ---- The order of the work ----

void TreeBuilder::add(std::shared_ptr<const DataFile> file, const Json& node, Object* parent) {
    all_++;
    // The task refers to the node inside the file, and its copy of the shared pointer keeps that
    // file alive until then.
    objects_.push_back([this, file, &node, parent] { build(file, node, parent); });
}

void TreeBuilder::fill(std::shared_ptr<const DataFile> file, const Json& node, Object& object) {
    all_++;
    objects_.push_back([this, file, &node, &object] { describe(file, node, object); });
}

void TreeBuilder::add(std::shared_ptr<const Table> table, Object* parent) {
    for (auto& row : table->rows) add(table, row, parent);
}

void TreeBuilder::add(std::shared_ptr<const Table> table, const Table::Row& row, Object* parent) {
    all_++;
    // The row is a reference into the table, so it must be one of this table's own; the shared
    // pointer in the task keeps both.
    objects_.push_back([this, table, &row, parent] { buildRow(*table, row, parent); });
}

bool TreeBuilder::step() {
    // Fields get their turn only when the object queue is empty. Were the two mixed, a reference
    // to an object further down would not be found.
    auto& work = objects_.empty() ? fields_ : objects_;
    if (work.empty()) return false;
    // The task leaves the queue before it runs, because describe swaps that queue away and puts
    // new tasks in front.
    auto task = std::move(work.front());
    work.pop_front();
    task();
    done_++;
    return !objects_.empty() || !fields_.empty();
}

float TreeBuilder::progress() const {
    // Work is counted as it is found, so the share can fall: at 1 of 2 it is 0.5, and if the next
    // task adds four children, it is 2 of 6, about 0.33. With nothing queued at all it is 1.
    return all_ == 0 ? 1 : static_cast<float>(done_) / static_cast<float>(all_);
}

// ---- Objects ----

Object& TreeBuilder::start(const std::string& templatePath, Object* parent) {
    Object* made;
    if (templatePath.empty()) {
        made = WorldParts::makeObject("Object");
        WorldParts::join(*made, parent, &scene_);
    } else {
        auto original = Resources::object(templatePath);
        if (!original) throw std::invalid_argument("there is no template \"" + templatePath + "\"");
        made = WorldParts::copyAsleep(*original, parent, &scene_);
    }
    // Only objects without a parent count here, and the first of them stays noted.
    if (!parent && !first_) first_ = made;
    return *made;
}

void TreeBuilder::build(const std::shared_ptr<const DataFile>& file, const Json& node, Object* parent) {
    if (!node.is_object()) throw std::invalid_argument(file->name + ": an object is wanted, not " + node.dump());
    std::string name = node.value("name", "");
    // For complaints only: the name, else the template, else these words.
    std::string told = node.value("name", node.value("template", "an object without a name"));
    try {
        // A child named like one that its template has changes that one.
        Object* same = parent && !name.empty() ? parent->find(name).get() : nullptr;
        // A node that names a template makes a new object even where a child of that name exists.
        // Without a parent nothing is looked for, so roots are made anew as well.
        describe(file, node, same && !node.contains("template") ? *same : start(node.value("template", ""), parent));
    } catch (const std::invalid_argument& failure) {
        std::string text = failure.what();
        // What was told with its file is passed on as it is, so the place is not put in front
        // twice.
        throw std::invalid_argument(text.starts_with(file->name) ? text : file->name + ", " + told + ": " + text);
    }
}

void TreeBuilder::describe(const std::shared_ptr<const DataFile>& file, const Json& node, Object& object) {
    // The children go before whatever waits already, in their own order.
    std::deque<std::function<void()>> later;
    // The queue is emptied for the while, so that the children land in it alone, and what waited
    // is put behind them. If B and C wait while A with children A1 and A2 is described, the queue
    // becomes A1, A2, B, C: all below A is finished before B begins.
    std::swap(later, objects_);
    std::string place = file->name + ", " + node.value("name", object.name());
    // The words take effect in the order of the file, which the ordered JSON type keeps.
    for (auto& [word, value] : node.items()) {
        JsonReader reader(value, object, place + "." + word);
        if (word == "template" || word == "note") continue;
        if (word == "components") addComponents(file, value, object);
        else if (word == "children")
            for (auto& child : value) add(file, child, &object);
        else if (word == "table") {            // or several, one after the other
            // Rows are queued like children and become objects below this one.
            auto addTable = [&](FieldReader& from) { add(Table::read(std::string(CONTENT_FOLDER "/") + from.text()), &object); };
            value.is_array() ? reader.each(addTable) : addTable(reader);
        }
        else if (word == "scene") {            // all that another scene holds, below this object
            auto other = DataFile::read(std::string(CONTENT_FOLDER "/scenes/") + reader.text() + ".json");
            // Each child's task gets the other file, not this one, so complaints name the scene in
            // which the fault stands.
            for (auto& child : other->json) add(other, child, &object);
        }
        else if (auto use = words().find(word); use != words().end()) use->second(object, reader);
        else reader.fail("objects have no \"" + word + "\"");
    }
    objects_.insert(objects_.end(), std::make_move_iterator(later.begin()), std::make_move_iterator(later.end()));
}

static Component& componentNamed(const std::string& name, Object& object, const std::string& where) {
    const Type* type = Type::find(name);
    if (!type) throw std::invalid_argument(where + ": there is no component type \"" + name + "\"");
    // The very same type is wanted: a component of a derived type does not count, and a new one is
    // added beside it. Of several the first is taken.
    for (auto& one : object.components())
        if (&one->type() == type) return *one;
    return *object.add(*type);
}

/// What a value is not good for is told with its place.
static void readField(const Field& field, Component* component, FieldReader& value) {
    try {
        field.read(component, value);
    } catch (const std::invalid_argument& fault) {
        // A reader further inside has a longer place that begins with this one, so its complaint
        // is complete already.
        if (std::string_view(fault.what()).starts_with(value.where())) throw;
        value.fail(fault.what());
    }
}

// One that the template has already is changed; "+Type" adds a further one.
void TreeBuilder::addComponents(const std::shared_ptr<const DataFile>& file, const Json& list, Object& object) {
    std::string place = file->name + ", " + object.name();
    if (!list.is_array()) throw std::invalid_argument(place + ": components are a list");
    for (auto& entry : list) {
        bool        plain = entry.is_string();
        // An entry is a bare type name, or an object whose one member is the type with its fields.
        if (!plain && !(entry.is_object() && entry.size() == 1)) throw std::invalid_argument(place + ": " + entry.dump() + " is no component");
        std::string name = plain ? entry.get<std::string>() : entry.begin().key();
        // The component itself is made now and only its fields wait, so that fields of others can
        // refer to it by the time they are read.
        Component*  component = name.starts_with('+') ? object.add(name.substr(1)).get() : &componentNamed(name, object, place);
        if (plain) continue;
        all_++;
        // The fields are referred to inside the file, which the captured pointer keeps alive. The
        // place is copied, as the texts it is made of are gone when the task runs.
        fields_.push_back([file, &fields = entry.begin().value(), component, where = place + "." + name] {
            // Paths in the fields start from the object the component sits on.
            JsonReader reader(fields, *component->object(), where);
            reader.members([&](const std::string& field, FieldReader& value) {
                auto known = component->type().field(field);
                if (!known) value.fail(component->type().name + " has no field \"" + field + "\"");
                readField(*known, component, value);
            });
        });
    }
}

// ---- Rows of tables ----

// A column is a word of objects, "Component.Field", or either of them behind "Child/Path:".
void TreeBuilder::buildRow(const Table& table, const Table::Row& row, Object* parent) {
    std::string where = table.name + ":" + std::to_string(row.line);
    Object&     made = start(table.templatePath, parent);
    for (size_t i = 0; i < row.cells.size(); i++) {
        // An empty cell leaves what the template has.
        if (row.cells[i].empty()) continue;
        std::string column = table.columns[i], place = where + ", " + column;
        Object*     object = &made;
        if (size_t colon = column.find(':'); colon != column.npos) {
            // "Arm/Bulb:Light.colour" means the field colour of Light on the child Arm/Bulb. The
            // path is followed at once, so the child must be in the template; what a later task
            // makes is not there yet.
            object = objectMeant(column.substr(0, colon), made, place).get();
            column = column.substr(colon + 1);
        }
        if (column == "path" || column == "note") continue;
        CellReader reader(row.cells[i], *object, place);
        // Words go first; only what is none of them is taken apart as component and field.
        if (auto use = words().find(column); use != words().end()) {
            use->second(*object, reader);
            continue;
        }
        size_t dot = column.find('.');
        if (dot == column.npos) reader.fail("objects have no \"" + column + "\"");
        Component* component = &componentNamed(column.substr(0, dot), *object, place);
        // The first dot parts the two, so a field's name may hold further dots. The component is
        // added if the object has none of that type.
        auto       field = component->type().field(column.substr(dot + 1));
        if (!field) reader.fail(component->type().name + " has no field \"" + column.substr(dot + 1) + "\"");
        all_++;
        // The reader is copied with its text and place, so the task needs nothing more of the
        // table. It is mutable because reading is not const.
        fields_.push_back([field, component, reader]() mutable { readField(*field, component, reader); });
    }
}
