#pragma once
#include <functional>
#include <string>

#include "platform/log.hpp"

/// What only the window or a service can do. Until somebody plugs it in, a call gives nothing
/// and the log says "not available", so every caller survives.
template <class Call>
class Seam;

template <class Result, class... Arguments>
class Seam<Result(Arguments...)> {
public:
    explicit Seam(const char* name) : name(name) {}
    Seam& operator=(std::function<Result(Arguments...)> means) { does = std::move(means); return *this; }

    explicit operator bool() const { return bool(does); }
    Result operator()(Arguments... arguments) const {
        if (does) return does(arguments...);
        logOnce(std::string(name) + ": not available");
        return Result();
    }

private:
    const char*                         name;
    std::function<Result(Arguments...)> does;
};

enum class AdvertNews { Started, Finished, Failed, Closed };
enum class BannerNews { Loaded, Failed, Opened, Closed };

/// The machine under the game. The window adds what it knows of the screen and plugs itself in.
struct Device {
    std::string model;                      ///< as its maker names it, or empty
    std::string graphics;                   ///< the adapter's name
    std::string language = "English";       ///< or "Japanese", "Chinese"
    int         memory = 0;                 ///< MB
    int         width = 0, height = 0;      ///< of the screen
    float       lean = 0;                   ///< how far it is tilted to the right, -1 to 1
    bool        keyboard = true;            ///< else there are only fingers
    float       pictured = 1;               ///< the share of its width that a screenshot shows, from the left

    Seam<bool()> online{"Network"};

    Seam<void()>                                     onLowMemory{"Low-memory help"};   ///< the game plugs in, the window calls
    Seam<bool()>                                     shareScreenshot{"Sharing"};
    Seam<void(const std::string& file)>              onScreenshot{"Word of screenshots"};  ///< the game plugs in: where it lies
    Seam<bool(const std::string&)>                   copy{"Clipboard"};
    Seam<std::string()>                              paste{"Clipboard"};
    Seam<bool(const std::string&)>                   browser{"Browser"};               ///< called by `openInBrowser`
    Seam<bool()>                                     advertReady{"Adverts"};
    Seam<bool(std::function<void(AdvertNews)>)>      playAdvert{"Adverts"};
    Seam<bool(std::function<void(BannerNews)>)>      loadBanner{"Banners"};            ///< anew, hidden, at the lower edge
    Seam<void(bool)>                                 showBanner{"Banners"};
};

Device& device();

/// Only private web addresses pass: others could start a program, or be read on the way. True if a browser took it.
bool openInBrowser(const std::string& address);
