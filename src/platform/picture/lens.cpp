#include "platform/picture/lens.hpp"

#include "platform/log.hpp"
#include "platform/picture/programs.hpp"

#include <filesystem>
#include <fstream>
#include <sstream>

using Filters = std::vector<Camera::Filter>;

static const char* const Sheltered = "sheltered";        // what weather's filters know

static void plain(Ogre::Pass* pass) {
    pass->setDepthCheckEnabled(false);
    pass->setDepthWriteEnabled(false);
}

Lens::Lens(Stage& stage, Ogre::RenderTarget& screen, bool smooth) : stage_(stage), screen_(stage.view(screen)), smooth_(smooth) {
    copy_ = Programs::make("screen", "copy", {{"source", nullptr, Programs::Picture::Clamped}});
    plain(copy_);
}

bool Lens::direct(const Filters& filters) const { return filters.empty() && Screen::renderScale() == 1 && !smooth_; }

void Lens::resize(int width, int height) {
    if (width == width_ && height == height_) return;
    width_ = width;
    height_ = height;
    for (Target& target : targets_) {
        if (target.texture) Ogre::TextureManager::getSingleton().remove(target.texture);
        target = {};
    }
}

/// Made when it is first drawn into: without filters one is enough.
const Lens::Target& Lens::target(size_t index) {
    static int number = 0;
    Target& target = targets_[index];
    if (!target.texture) {
        target.texture = Ogre::TextureManager::getSingleton().createManual("world " + std::to_string(number++), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                                                                           static_cast<Ogre::uint>(width_), static_cast<Ogre::uint>(height_), 0,
                                                                           Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET, nullptr, false,
                                                                           smooth_ && index == 0 ? 4 : 0);
        target.view = stage_.view(*target.texture->getBuffer()->getRenderTarget(), index == 0 ? Stage::Deep : Stage::Flat);
    }
    return target;
}

Ogre::Viewport& Lens::world(const Filters& filters) {
    if (direct(filters)) return *screen_;
    auto share = [](int pixels) { return std::max(16, static_cast<int>(std::lround(static_cast<float>(pixels) * Screen::renderScale()))); };
    resize(share(Screen::width()), share(Screen::height()));
    return *target(0).view;
}

/// What stands in the files: what may be set, with its usual value, and the lines that make the colour.
struct Written {
    std::map<std::string, float> values;
    std::string                  lines;
};

// Headers that follow each other share the lines below them.
static void readFilters(const std::filesystem::path& path, std::map<std::string, Written>& all) {
    std::ifstream         file(path);
    std::vector<Written*> now;
    bool                  inHeader = false;
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with("//= ")) {
            inHeader = false;
            for (Written* one : now) one->lines += line + "\n";
            continue;
        }
        std::istringstream words(line.substr(4));
        std::string        name, value;
        words >> name;
        if (!std::exchange(inHeader, true)) now.clear();
        now.push_back(&all[name]);
        for (float usual; words >> value >> usual;) now.back()->values[value] = usual;
    }
}

static const std::map<std::string, Written>& written() {
    static const std::map<std::string, Written> all = [] {
        std::map<std::string, Written> read;
        for (auto& file : std::filesystem::directory_iterator(CONTENT_FOLDER "/filters")) readFilters(file.path(), read);
        return read;
    }();
    return all;
}

const Lens::Filter& Lens::filter(const std::string& name) {
    auto [found, fresh] = filters_.try_emplace(name);
    Filter& filter = found->second;
    if (!fresh) return filter;
    auto lines = written().find(name);
    if (lines == written().end()) {
        logWarning("There is no filter \"" + name + "\"");
        return filter;
    }
    std::string source;
    filter.values = lines->second.values;
    for (auto& [value, usual] : filter.values) source += "uniform float " + value + ";\n";
    source += lines->second.lines + "void main() { picture = vec4(seen(at), 1.); }\n";
    filter.pass = Programs::make("screen", "filter", {{"source", nullptr, Programs::Picture::Clamped}}, name, source);
    plain(filter.pass);
    return filter;
}

Ogre::Pass* Lens::another() {
    for (const char* name : {"RainOnTheLens", "SnowOnTheLens", "Blizzard"})
        if (!filters_.contains(name)) return filter(name).pass;
    return nullptr;
}

void Lens::show(const Filters& filters, float sheltered) {
    if (direct(filters)) return;
    Programs::set("pixels", Ogre::Vector4(static_cast<float>(width_), static_cast<float>(height_), 1.f / static_cast<float>(width_), 1.f / static_cast<float>(height_)));
    const Target* last = &target(0);
    for (auto& wanted : filters) {
        const Filter& known = filter(wanted.name);
        bool          isWeather = known.values.contains(Sheltered);
        if (!known.pass || (isWeather && sheltered == 1)) continue;
        Programs::setPicture(*known.pass, "source", last->texture);
        auto values = known.pass->getFragmentProgramParameters();
        for (auto& [name, usual] : known.values) {
            auto set = wanted.values.find(name);
            values->setNamedConstant(name, Ogre::Real(set == wanted.values.end() ? usual : set->second));
        }
        if (isWeather) values->setNamedConstant(Sheltered, sheltered);
        last = &target(last == &targets_[1] ? 2 : 1);
        stage_.drawWhole(*last->view, known.pass);
    }
    Programs::setPicture(*copy_, "source", last->texture);
    stage_.drawWhole(*screen_, copy_);
}
