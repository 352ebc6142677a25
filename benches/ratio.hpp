#pragma once
#include <functional>
#include <memory>
#include <string>

/// Our own way of doing something beside the bare work that it rests on. Both run in turn on the same machine, so the
/// ratio of their times means the same everywhere.
struct Comparison {
    virtual ~Comparison() = default;
    virtual void ours() = 0;
    virtual void bare() = 0;
};

/// static const Ratio<Crowd> crowd("a physics step with 150 people", 1.5);
struct AnyRatio {
    AnyRatio(std::string work, double atMost, std::function<std::unique_ptr<Comparison>()> make);
};
template<class T> struct Ratio : AnyRatio {
    Ratio(std::string work, double atMost) : AnyRatio(std::move(work), atMost, [] { return std::make_unique<T>(); }) {}
};
