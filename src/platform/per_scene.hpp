#pragma once
#include <functional>
#include <tuple>

/// Values that all of the game shares as long as a scene lasts. When another takes its place they are as they were at
/// first: static const EndsWithScene swimming(SwimModeNow, DiveModeNow);
class EndsWithScene {
public:
    template<class... T> explicit EndsWithScene(T&... values)
        : EndsWithScene(std::function<void()>([&values..., first = std::tuple<T...>(values...)] { std::tie(values...) = first; })) {}
    explicit EndsWithScene(std::function<void()> beginAnew);

    static void beginAnew();                             ///< all: the old scene is gone, the new one still asleep
};
