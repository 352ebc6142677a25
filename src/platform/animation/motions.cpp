#include "platform/animation/clip_reader.hpp"
#include "platform/log.hpp"
#include "platform/whole_text.hpp"

#include <filesystem>

// Which motions there are, and by what numbers their bones and shapes are known.

static int indexOf(const std::vector<std::string>& names, const std::string& name) {
    auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

Motions::Motions() {
    for (int i = 0; i < static_cast<int>(Bone::Count); i++) bones.push_back(boneName(static_cast<Bone>(i)));
}

void Motions::read(const std::string& file, std::string_view text) { ClipReader(*this, file, text); }

static Motions readFolder() {
    Motions all;
    std::vector<std::filesystem::path> files;
    for (auto& file : std::filesystem::directory_iterator(CONTENT_FOLDER "/motions"))
        if (file.path().extension() == ".txt") files.push_back(file.path());
    std::sort(files.begin(), files.end());     // "_shared.txt" comes first: it names what the others use
    for (auto& file : files) all.read("content/motions/" + file.filename().string(), wholeText(file));
    return all;
}

const Motions& Motions::all() {
    static const Motions motions = readFolder();
    return motions;
}

MotionRef Motions::find(const std::string& skeleton, const std::string& name) const {
    auto found = motions.find(skeleton + "/" + name);
    return found == motions.end() ? nullptr : found->second;
}

int Motions::boneNumber(const std::string& name) const { return indexOf(bones, name); }
int Motions::shapeNumber(const std::string& name) const { return indexOf(shapes, name); }

const std::string& motionNamed(const std::string& name) {
    if (!name.empty() && !Motions::all().find("human", name)) throw std::invalid_argument("there is no motion \"" + name + "\"");
    return name;
}

template<> AnimationClipRef resourceAt<const AnimationClip>(const std::string& path) {
    std::string name = path.substr(path.find_last_of('/') + 1);
    MotionRef   found = Motions::all().find("human", name);
    if (!found) logOnce("There is no motion \"" + name + "\"");
    return found ? found->parts[0].clip : nullptr;
}
