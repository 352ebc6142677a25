#include "platform/resources.hpp"

#include "platform/content/tree_builder.hpp"
#include "platform/log.hpp"
#include "platform/whole_text.hpp"

#include <filesystem>
#include <set>

namespace fs = std::filesystem;

Scene WorldParts::templates(true);

/// Where a template stands: in a data file, or as a row of a table.
struct TemplatePlace {
    std::shared_ptr<const DataFile> file;
    const Json*                     node = nullptr;
    std::shared_ptr<const Table>    table;
    const Table::Row*               row = nullptr;
};
static std::map<std::string, TemplatePlace> places;
static std::map<std::string, Ref<Object>>   known;

static void note(const std::string& path, TemplatePlace place, const std::string& where) {
    if (!places.emplace(path, std::move(place)).second) throw std::runtime_error(where + ": \"" + path + "\" is described twice");
}

static void noteAllIn(const fs::path& path) {
    if (path.extension() == ".json") {
        auto file = DataFile::read(path);
        for (auto& [name, node] : file->json.items()) note(name, {file, &node, {}, nullptr}, file->name);
    } else if (path.extension() == ".tsv") {
        auto table = Table::read(path);
        auto column = std::find(table->columns.begin(), table->columns.end(), "path") - table->columns.begin();
        if (column == static_cast<long>(table->columns.size())) throw std::runtime_error(table->name + ": there is no column \"path\"");
        for (auto& row : table->rows) note(row.cells[static_cast<size_t>(column)], {{}, nullptr, table, &row}, table->name);
    }
}

// "Obj/Ball (Red)" stands in content/objects/Obj.json, Obj.tsv or in a file of the folder Obj; "Localize" in Start.json.
static void noteGroup(const std::string& path) {
    static std::set<std::string> noted;
    size_t      slash = path.find('/');
    std::string group = slash == path.npos ? "Start" : path.substr(0, slash);
    if (!noted.insert(group).second) return;
    fs::path base = fs::path(CONTENT_FOLDER) / "objects" / group;
    for (const char* ending : {".json", ".tsv"})
        if (fs::exists(base.string() + ending)) noteAllIn(base.string() + ending);
    if (!fs::is_directory(base)) return;
    std::set<fs::path> files;
    for (auto& entry : fs::directory_iterator(base)) files.insert(entry.path());
    for (auto& file : files) noteAllIn(file);
}

static std::multimap<int, Resources::Source>& sources() {
    static std::multimap<int, Resources::Source> all;
    return all;
}

void Resources::addSource(int rank, Source source) { sources().emplace(rank, std::move(source)); }

static Object* newTemplate(const std::string& path) {
    Object* made = WorldParts::makeObject(path.substr(path.rfind('/') + 1));
    WorldParts::join(*made, nullptr, &WorldParts::templates);
    return made;
}

static Ref<Object> makeTemplate(const std::string& path) {
    noteGroup(path);
    if (auto place = places.find(path); place != places.end()) {
        TreeBuilder builder(WorldParts::templates);
        auto&       [file, node, table, row] = place->second;
        file ? builder.add(file, *node, nullptr) : builder.add(table, *row, nullptr);
        builder.finish();
        Ref<Object> made = builder.first();
        if (!file || !node->contains("name")) made->setName(path.substr(path.rfind('/') + 1));
        return made;
    }
    for (auto& [rank, source] : sources()) {
        Ref<Object> made = newTemplate(path);
        if (source(path, *made)) return made;
        made->destroyNow();
    }
    return {};
}

Ref<Object> Resources::object(const std::string& path) {
    if (auto found = known.find(path); found != known.end()) {
        if (!found->second && places.contains(path)) throw std::runtime_error("the template \"" + path + "\" is made of itself");
        return found->second;
    }
    known[path] = nullptr;
    Ref<Object> made = makeTemplate(path);
    if (!made) logOnce("There is no resource \"" + path + "\"");
    return known[path] = made;
}

static fs::path textFile(const std::string& path) {
    if (path.find("..") != path.npos) return {};
    for (const char* ending : {".txt", ".tsv", ".json", ".csv"})
        if (fs::path file = std::string(CONTENT_FOLDER "/") + path + ending; fs::exists(file)) return file;
    return {};
}

bool Resources::hasText(const std::string& path) { return !textFile(path).empty(); }

std::string Resources::text(const std::string& path) {
    fs::path file = textFile(path);
    if (file.empty()) {
        logOnce("There is no text \"" + path + "\"");
        return "";
    }
    return wholeText(file);
}

void Resources::addFile(const std::string& path) {
    auto file = DataFile::read(path);
    for (auto& [name, node] : file->json.items()) {
        note(name, {file, &node, {}, nullptr}, file->name);
        known.erase(name);                                 // who asked too early found none
    }
}

bool Resources::exists(const std::string& path) {
    noteGroup(path);
    return places.contains(path) || !textFile(path).empty() || object(path);
}

static std::vector<std::pair<int, std::function<void()>>>& waiting() {
    static std::vector<std::pair<int, std::function<void()>>> all;
    static bool joined = (World::join(World::Stage::Input, [](float) {
        std::vector<std::function<void()>> due;
        std::erase_if(all, [&](auto& one) {
            if (one.first > Time::frame()) return false;
            due.push_back(std::move(one.second));
            return true;
        });
        for (auto& call : due) call();
    }), true);
    (void)joined;
    return all;
}

void Resources::objectLater(const std::string& path, std::function<void(Ref<Object>)> then) {
    waiting().emplace_back(Time::frame() + 2, [path, then] { then(object(path)); });
}

static std::vector<std::function<void()>>& releases() {
    static std::vector<std::function<void()>> all;
    return all;
}

void Resources::onRelease(std::function<void()> release) { releases().push_back(std::move(release)); }

void Resources::releaseUnused() {
    for (auto& release : releases()) release();
}
