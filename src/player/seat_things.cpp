#include "platform/content/tree_builder.hpp"
#include "platform/resources.hpp"
#include "platform/thing_body.hpp"
#include "player/sit_object.hpp"

// Chairs, benches and beds: things whose rows in content/things/seats.tsv and beds.tsv tell where one sits or lies on them.

static std::multimap<std::string, std::pair<std::shared_ptr<const Table>, const Table::Row*>> readPlaces() {
    std::multimap<std::string, std::pair<std::shared_ptr<const Table>, const Table::Row*>> all;
    for (const char* file : {CONTENT_FOLDER "/things/seats.tsv", CONTENT_FOLDER "/things/beds.tsv"}) {
        auto table = Table::read(file);
        for (auto& row : table->rows) all.emplace(row.cells[0], std::pair(table, &row));
    }
    return all;
}

static bool makeSeat(const std::string& path, Object& made) {
    static const auto places = readPlaces();
    auto [from, to] = places.equal_range(path);
    if (from == to || !buildThing(path, made)) return false;
    TreeBuilder builder(WorldParts::templates);
    for (; from != to; from++) builder.add(from->second.first, *from->second.second, &made);
    builder.finish();
    for (auto& seat : made.allInChildren<SitObject>(true)) seat->ChairParent = &made;
    return true;
}

static const bool joined = (Resources::addSource(8, makeSeat), true);          // before plain things
