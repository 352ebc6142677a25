/*
 * Fills one Device at the first call of device() and hands out that same object from then on, so
 * what is plugged in later reaches all callers. Model, memory and language are read once, while
 * online looks at the network links anew at each call.
 */
#include "platform/device.hpp"

#include <fstream>

#include <ifaddrs.h>
#include <net/if.h>
#include <unistd.h>

namespace {
std::string systemLanguage() {
    // The first setting that is not empty decides, even if it only leads to English: ja_JP in
    // LC_ALL wins over zh_CN in LANG.
    for (const char* setting : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(setting); value && *value) {
            std::string_view language(value);
            return language.starts_with("ja") ? "Japanese" : language.starts_with("zh") ? "Chinese" : "English";
        }
    return "English";
}

bool hasNetwork() {
    ifaddrs* links = nullptr;
    if (getifaddrs(&links) != 0) return false;
    bool found = false;
    for (ifaddrs* link = links; link; link = link->ifa_next)
        found |= link->ifa_addr && (link->ifa_addr->sa_family == AF_INET || link->ifa_addr->sa_family == AF_INET6) &&
                 (link->ifa_flags & IFF_RUNNING) && !(link->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(links);
    return found;
}
}

Device& device() {
    static Device it = [] {
        Device machine;
        std::ifstream model("/sys/class/dmi/id/product_name");
        std::getline(model, machine.model);
        // The product is taken in 64 bits before the shift: 4194304 pages of 4096 bytes give 16384
        // MB.
        machine.memory = int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
        machine.language = systemLanguage();
        machine.online = hasNetwork;
        return machine;
    }();
    return it;
}

bool openInBrowser(const std::string& address) {
    if (!address.starts_with("https://")) {
        logWarning("No web address: " + address);
        return false;
    }
    return device().browser(address);
}
