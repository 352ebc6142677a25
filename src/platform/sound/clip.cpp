#include "platform/log.hpp"
#include "platform/sound.hpp"

#include <fstream>
#include <sstream>

// The build lists what it has played.
static const std::map<std::string, ClipRef>& clips() {
    static const std::map<std::string, ClipRef> all = [] {
        std::map<std::string, ClipRef> read;
        std::ifstream                  list(BUILT_FOLDER "/sounds/sounds.tsv");
        std::string                    line;
        for (std::getline(list, line); std::getline(list, line);) {
            std::istringstream cells(line);
            auto               clip = std::make_shared<Clip>();
            std::getline(cells, clip->name, '\t');
            std::getline(cells, clip->kind, '\t');
            cells >> clip->seconds >> clip->loop >> clip->channels;
            read[clip->name] = clip;
        }
        return read;
    }();
    return all;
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
