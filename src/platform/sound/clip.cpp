#include "platform/content/table.hpp"
#include "platform/log.hpp"
#include "platform/sound/clip_reader.hpp"

// The build lists what it has played.
static const std::map<std::string, ClipRef>& clips() {
    static const std::map<std::string, ClipRef> all = [] {
        std::map<std::string, ClipRef> read;
        for (auto& row : Table::plain(BUILT_FOLDER "/sounds/sounds.tsv").rows) {
            auto& cells = row.cells;
            read[cells[0]] = std::make_shared<Clip>(Clip{cells[0], cells[1], std::stof(cells[2]), cells[3] == "1", std::stoi(cells[4]), {}});
        }
        return read;
    }();
    return all;
}

bool Clip::known(const std::string& name) { return clips().contains(name); }

ClipRef Clip::fromFile(const std::string& name, const std::string& file) {
    auto clip = std::make_shared<Clip>();
    clip->name = name;
    clip->kind = "music";
    clip->file = file;
    return ClipReader::measure(*clip) ? clip : ClipRef();
}

ClipRef Clip::find(const std::string& name) {
    auto found = clips().find(name);
    if (found != clips().end()) return found->second;
    logOnce("There is no sound \"" + name + "\"");
    return {};
}

std::vector<ClipRef> Clip::all(const std::string& kind) {
    std::vector<ClipRef> found;
    for (auto& [name, clip] : clips())
        if (clip->kind == kind) found.push_back(clip);
    return found;
}
