#include "platform/remote_content.hpp"

#include "platform/ciphers.hpp"
#include "platform/deployment.hpp"
#include "platform/files.hpp"
#include "platform/http.hpp"
#include "platform/log.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"

#include <fstream>

namespace fs = std::filesystem;

// A key never becomes a file's name: its sum does.
static fs::path kept(const std::string& key, const char* ending) {
    fs::path folder = files::cacheFolder();
    return folder.empty() ? fs::path() : folder / "content" / (md5(key) + ending);
}

struct Fetched {
    std::unique_ptr<HttpRequest> request;
    fs::path                     to;
    std::function<void(bool)>    then;
};

static void finish(Fetched& one) {
    bool        good = one.request->state() == HttpState::Answered && one.request->status() < 400 && !one.to.empty();
    std::string half = one.to.string() + ".half";
    if (good) {
        std::error_code problem;
        fs::create_directories(one.to.parent_path(), problem);
        std::ofstream file(half, std::ios::binary);
        file << one.request->answer();
        file.close();
        good = bool(file);
        if (good) fs::rename(half, one.to, problem);
        good = good && !problem;
    }
    one.then(good);
}

static std::vector<Fetched>& underWay() {
    static std::vector<Fetched> all;
    static bool joined = (World::join(World::Stage::Input, [](float) {
        std::vector<Fetched> done;
        for (size_t i = 0; i < all.size();) {
            if (all[i].request->state() == HttpState::Waiting) {
                i++;
                continue;
            }
            done.push_back(std::move(all[i]));
            all.erase(all.begin() + static_cast<long>(i));
        }
        for (auto& one : done) finish(one);
    }), true);
    (void)joined;
    return all;
}

// Keys are names, with blanks and in any language.
static std::string inAddress(const std::string& key) {
    constexpr std::string_view plain = "/-_.~", digits = "0123456789ABCDEF";
    std::string                text;
    for (char letter : key) {
        auto byte = static_cast<unsigned char>(letter);
        if (byte < 0x80 && (std::isalnum(byte) || plain.find(letter) != plain.npos)) text += letter;
        else text += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return text;
}

static void fetch(const std::string& key, fs::path to, std::function<void(bool)> then) {
    constexpr double patience = 120;
    std::string      from = deployment("content");
    bool             possible = isPrivate(from) && key.find("..") == key.npos;
    if (!possible) logOnce("There is no content \"" + key + "\"");
    underWay().push_back({std::make_unique<HttpRequest>(possible ? from + inAddress(key) : "", Form{}, patience), std::move(to), std::move(then)});
}

static std::string path(const std::string& key) {
    constexpr std::string_view ending = ".template";
    return key.ends_with(ending) ? key.substr(0, key.size() - ending.size()) : key;
}

void remote_content::forget(const std::string& key) {
    std::error_code none;
    for (const char* ending : {".json", ".ogg"}) fs::remove(kept(key, ending), none);
}

void remote_content::forgetAll() {
    std::error_code none;
    if (fs::path folder = kept("", "").parent_path(); !folder.empty()) fs::remove_all(folder, none);
}

bool remote_content::exists(const std::string& key) {
    return Clip::known(key) || Resources::exists(path(key)) || fs::exists(kept(key, ".json")) || fs::exists(kept(key, ".ogg"));
}

void remote_content::object(const std::string& key, std::function<void(Ref<Object>)> then) {
    std::string name = path(key);
    if (Resources::exists(name)) return Resources::objectLater(name, std::move(then));
    fs::path file = kept(key, ".json");
    auto     read = [=](bool there) {
        if (!there) return then({});
        try {
            if (!Resources::exists(name)) Resources::addFile(file.string());       // two may have asked
            if (!Resources::exists(name)) throw std::runtime_error("It is not in its own file");
            Resources::objectLater(name, then);
        } catch (const std::exception& problem) {          // half of it, or somebody's error page
            std::error_code none;
            fs::remove(file, none);
            logError(key + ": " + problem.what());
            then({});
        }
    };
    fs::exists(file) ? read(true) : fetch(key, file, read);
}

void remote_content::clip(const std::string& key, std::function<void(ClipRef)> then) {
    if (Clip::known(key)) return then(Clip::find(key));
    fs::path file = kept(key, ".ogg");
    auto     read = [=](bool there) {
        auto            clip = there ? Clip::fromFile(key, file.string()) : ClipRef();
        std::error_code none;
        if (there && !clip) fs::remove(file, none);        // no music: next time it is fetched anew
        then(clip);
    };
    fs::exists(file) ? read(true) : fetch(key, file, read);
}
