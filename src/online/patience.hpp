#pragma once
#include <functional>
#include <string>

/// Waits for content, a frame at a time: says how far it is, and gives up offline or when it takes too long. Game time
/// counts, so nobody runs out of patience while the game is paused.
///
///     Patience patience({.offline = 3, .most = 5, .every = 180});
///     while (!mesh) {
///         if (!patience.goesOn("Loading... 1/3")) co_return;
///         co_await nextFrame();
///     }
class Patience {
public:
    struct Limits {
        float offline;                                 ///< seconds until a missing network counts
        float most;                                    ///< seconds in all
        int   every;                                   ///< frames from one message to the next
    };
    explicit Patience(Limits limits) : limits_(limits) {}

    bool goesOn(const std::string& progress);          ///< false: it has said why not
    static std::string Loading(int done, int all);     ///< the message
    static void        StopSaying();
    static void        NotFound();                     ///< says that it is nowhere

private:
    Limits limits_;
    float  waited_ = 0;
    int    frames_ = 0;
};
