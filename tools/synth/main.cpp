// synth TEXTS CLIPS plays what the texts describe into a folder of clips, with a list of them: sounds.tsv.
// Clips are kept under ~/.cache/hollowmere by what they are made from, so no work tree pays for one twice.
#include "ogg.hpp"
#include "play.hpp"

#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <thread>

namespace fs = std::filesystem;

namespace {

struct Job {
    const std::string* name;
    const Sound*       sound;
    fs::path           kept;                        // where the cache holds it
};

}

static fs::path cacheFolder(const fs::path& clips) {
    const char* cache = std::getenv("XDG_CACHE_HOME");
    const char* home = std::getenv("HOME");
    fs::path    all = cache && *cache ? fs::path(cache) : home && *home ? fs::path(home) / ".cache" : clips / ".cache";
    return all / "hollowmere" / "sounds";
}

/// Clips that no work tree has asked for in a month.
static void forgetOld(const fs::path& cache) {
    auto old = fs::file_time_type::clock::now() - std::chrono::hours(24 * 30);
    std::error_code gone;                           // another build may be tidying up too
    for (auto& kept : fs::directory_iterator(cache))
        if (kept.last_write_time(gone) < old) fs::remove(kept, gone);
}

static std::string contentOf(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

/// Files appear whole or not at all: other builds may be reading them.
template <class Write>
static void replace(const fs::path& file, Write write) {
    fs::create_directories(file.parent_path());
    fs::path fresh = file.string() + "." + std::to_string(getpid());
    write(fresh);
    fs::rename(fresh, file);
}

static bool bring(const Job& job, const fs::path& clips) {
    bool known = fs::exists(job.kept);
    if (known) fs::last_write_time(job.kept, fs::file_time_type::clock::now());
    else
        replace(job.kept, [&](const fs::path& fresh) { writeOgg(fresh, play(*job.sound)); });
    replace(clips / (*job.name + ".ogg"), [&](const fs::path& fresh) { fs::copy_file(job.kept, fresh); });
    return !known;
}

static void writeList(const fs::path& file, const Texts& texts) {
    std::ofstream out(file);
    out << "name\tkind\tseconds\tloop\tchannels\n";
    for (auto& [name, sound] : texts.sounds)
        out << name << '\t' << sound.kind << '\t' << sound.seconds << '\t' << sound.loop << '\t' << 1 + sound.stereo << '\n';
}

int main(int count, char** words) try {
    if (count != 3) throw std::runtime_error("synth TEXTS CLIPS");
    fs::path    clips = words[2], cache = cacheFolder(clips);
    Texts       texts = readTexts(words[1]);
    std::string program = contentOf(fs::read_symlink("/proc/self/exe"));

    std::vector<Job> jobs;
    for (auto& [name, sound] : texts.sounds) {
        // A clip depends on its words and on this very program.
        size_t key = std::hash<std::string>()(program + name + ":" + sound.written);
        jobs.push_back({&name, &sound, cache / (std::to_string(key) + ".ogg")});
    }
    // The longest first, or the last core would still be playing it when the others are done.
    std::sort(jobs.begin(), jobs.end(), [](const Job& a, const Job& b) { return a.sound->seconds > b.sound->seconds; });

    std::atomic<size_t>      next = 0;
    std::atomic<int>         played = 0;
    std::vector<std::string> faults(jobs.size());
    std::vector<std::thread> cores(std::max(1u, std::thread::hardware_concurrency()));
    for (std::thread& core : cores)
        core = std::thread([&] {
            for (size_t i; (i = next++) < jobs.size();)
                try {
                    played += bring(jobs[i], clips);
                } catch (const std::exception& fault) {
                    faults[i] = fault.what();
                }
        });
    for (std::thread& core : cores) core.join();
    for (const std::string& fault : faults)
        if (!fault.empty()) throw std::runtime_error(fault);

    forgetOld(cache);
    replace(clips / "sounds.tsv", [&](const fs::path& fresh) { writeList(fresh, texts); });
    if (played) std::cout << "Played " << played << " of " << jobs.size() << " sounds\n";
} catch (const std::exception& fault) {
    std::cerr << fault.what() << '\n';
    return 1;
}
