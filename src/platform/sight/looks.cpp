#include "platform/log.hpp"
#include "platform/picture.hpp"

#include <png.h>

// Pictures and materials by the names that data files use. Each is made once and shared.

static std::shared_ptr<Texture> readPicture(const std::string& path) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    std::string file = std::string(CONTENT_FOLDER "/pictures/") + path + ".png";
    if (path.find("..") != path.npos || !png_image_begin_read_from_file(&image, file.c_str())) return nullptr;
    image.format = PNG_FORMAT_RGBA;
    auto picture = std::make_shared<Texture>();
    picture->name = path;
    picture->width = static_cast<int>(image.width);
    picture->height = static_cast<int>(image.height);
    picture->pixels.resize(PNG_IMAGE_SIZE(image));
    return png_image_finish_read(&image, nullptr, picture->pixels.data(), 0, nullptr) ? picture : nullptr;
}

template<> std::shared_ptr<const Texture> resourceAt<const Texture>(const std::string& path) {
    static std::map<std::string, std::weak_ptr<const Texture>> known;
    auto picture = known[path].lock();
    if (!picture) known[path] = picture = readPicture(path);
    if (!picture) logOnce("There is no picture \"" + path + "\"");
    return picture;
}

// Kept for good: the whole town may have been repainted through it.
template<> std::shared_ptr<Material> resourceAt<Material>(const std::string& path) {
    static std::map<std::string, MaterialRef> known;
    MaterialRef& material = known[path];
    if (!material) {
        material = std::make_shared<Material>();
        material->name = path;
    }
    return material;
}
