#include "platform/picture/lens.hpp"

#include "platform/log.hpp"
#include "platform/picture/programs.hpp"

#include <filesystem>
#include <fstream>

using Filters = std::vector<Camera::Filter>;

static void plain(Ogre::Pass* pass) {
    pass->setDepthCheckEnabled(false);
    pass->setDepthWriteEnabled(false);
}

Lens::Lens(Stage& stage, Ogre::RenderTarget& screen) : stage_(stage), screen_(stage.view(screen)) {
    copy_ = Programs::make("screen", "copy", {{"source", nullptr, Programs::Picture::Clamped}});
    plain(copy_);
}

void Lens::resize(int width, int height) {
    if (width == width_ && height == height_) return;
    width_ = width;
    height_ = height;
    static int number = 0;
    for (Target& target : targets_) {
        if (target.texture) Ogre::TextureManager::getSingleton().remove(target.texture);
        target.texture = Ogre::TextureManager::getSingleton().createManual("world " + std::to_string(number++), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                                                                           static_cast<Ogre::uint>(width), static_cast<Ogre::uint>(height), 0,
                                                                           Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
        target.view = stage_.view(*target.texture->getBuffer()->getRenderTarget());
    }
}

Ogre::Viewport& Lens::world(const Filters& filters) {
    if (filters.empty() && Screen::renderScale() == 1) return *screen_;
    auto share = [](int pixels) { return std::max(16, static_cast<int>(std::lround(static_cast<float>(pixels) * Screen::renderScale()))); };
    resize(share(Screen::width()), share(Screen::height()));
    return *targets_[0].view;
}

Lens::Filter& Lens::filter(const std::string& name) {
    auto [found, fresh] = filters_.try_emplace(name);
    Filter& filter = found->second;
    std::string file = CONTENT_FOLDER "/filters/" + name + ".frag";
    if (!fresh) return filter;
    if (name.find('/') != name.npos || !std::filesystem::exists(file)) {
        logWarning("There is no filter \"" + name + "\"");
        return filter;
    }
    filter.pass = Programs::make("screen", "../filters/" + name, {{"source", nullptr, Programs::Picture::Clamped}});
    plain(filter.pass);
    std::ifstream in(file);
    std::string   mark, value;
    for (float usual; in >> mark && mark == "//:" && in >> value >> usual;) filter.values[value] = usual;
    return filter;
}

void Lens::show(const Filters& filters) {
    if (filters.empty() && Screen::renderScale() == 1) return;
    Programs::set("screen", Ogre::Vector4(static_cast<float>(width_), static_cast<float>(height_), 1.f / static_cast<float>(width_), 1.f / static_cast<float>(height_)));
    for (auto& wanted : filters) {
        Filter& known = filter(wanted.name);
        if (!known.pass) continue;
        Programs::setPicture(*known.pass, "source", targets_[0].texture);
        auto values = known.pass->getFragmentProgramParameters();
        for (auto& [name, usual] : known.values) {
            auto set = wanted.values.find(name);
            values->setNamedConstant(name, Ogre::Real(set == wanted.values.end() ? usual : set->second));
        }
        stage_.drawWhole(*targets_[1].view, known.pass);
        std::swap(targets_[0], targets_[1]);
    }
    Programs::setPicture(*copy_, "source", targets_[0].texture);
    stage_.drawWhole(*screen_, copy_);
}
