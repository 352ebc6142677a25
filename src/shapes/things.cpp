#include "shapes/things.hpp"

#include "platform/sight/mesh_drawer.hpp"
#include "shapes/text_page.hpp"
#include "shapes/thing_builder.hpp"

#include <mutex>

const Thing::Part* Thing::part(std::string_view name) const {
    auto it = std::find_if(parts.begin(), parts.end(), [&](const Part& p) { return p.name == name; });
    return it == parts.end() ? nullptr : &*it;
}

Vec3 Thing::point(std::string_view name) const {
    auto find = [&](const auto& all, Vec3& at, int& parent) {
        auto it = std::find_if(all.begin(), all.end(), [&](const auto& one) { return one.name == name; });
        if (it == all.end()) return false;
        at = it->at;
        parent = it->parent;
        return true;
    };
    Vec3 at;
    int  parent;
    if (!find(points, at, parent) && !find(parts, at, parent)) {
        Vec3 middle = bounds.middle();
        return {middle.x, bounds.high.y, middle.z};
    }
    for (; parent >= 0; parent = parts[parent].parent) at = parts[parent].at + parts[parent].turn * at;
    return at;
}

namespace {

void collect(const std::vector<ThingLine>& lines, std::set<std::string>& texts) {
    for (const ThingLine& it : lines) {
        if (it.word == ThingLine::Word::Text) texts.insert(it.name);
        collect(it.inner, texts);
    }
}

struct Shelf {
    ThingTexts texts = ThingTexts::folder(CONTENT_FOLDER "/things");
    TextPage   page{written(texts)};
    std::mutex mutex;
    std::unordered_map<std::string, std::unique_ptr<const Thing>> built;

    static std::set<std::string> written(const ThingTexts& things) {
        std::set<std::string> texts;
        for (const auto& [path, thing] : things.all()) collect(thing.lines, texts);
        return texts;
    }
};

Shelf& shelf() {
    static Shelf shelf;
    return shelf;
}

std::unique_ptr<const Thing> build(const Shelf& all, const std::string& path, std::span<const Colour> colours = {}) {
    auto thing = std::make_unique<const Thing>(buildThing(all.texts, all.page, path, colours));
    for (auto& mesh : {thing->near, thing->far}) layAside(mesh);
    for (auto& part : thing->parts)
        for (auto& mesh : {part.near, part.far}) layAside(mesh);
    return thing;
}

bool isShared(const std::string& path) { return path.starts_with('_'); }   // only for `use` in other texts

} // namespace

const Thing* Things::find(const std::string& path) {
    return find(path, {});
}

const Thing* Things::find(const std::string& path, std::span<const Colour> colours) {
    Shelf& all = shelf();
    if (isShared(path) || !all.texts.find(path)) return nullptr;
    std::string key = path;
    for (Colour colour : colours) key += "#" + std::to_string(packed(colour));
    std::lock_guard lock(all.mutex);
    auto& thing = all.built[key];
    if (!thing) thing = build(all, path, colours);
    return thing.get();
}

const Thing& Things::made(const std::string& lines) {
    Shelf& all = shelf();
    std::lock_guard lock(all.mutex);
    auto& thing = all.built[lines];
    if (thing) return *thing;
    std::string path = "_made" + std::to_string(all.built.size());
    all.texts.read("lines", "thing " + path + "\n" + lines);
    thing = build(all, path);
    return *thing;
}

const std::string& Things::described(const std::string& path) {
    if (isShared(path) || !shelf().texts.find(path)) throw std::invalid_argument("no text in " CONTENT_FOLDER "/things describes \"" + path + "\"");
    return path;
}

std::vector<std::string> Things::paths() {
    std::vector<std::string> paths;
    for (const auto& [path, thing] : shelf().texts.all())
        if (!isShared(path)) paths.push_back(path);
    return paths;
}

Pixels TownPictures::texts() {
    return shelf().page.paint();
}
