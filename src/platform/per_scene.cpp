#include "platform/per_scene.hpp"

#include <vector>

// They are made before main runs, in any order.
static std::vector<std::function<void()>>& all() {
    static std::vector<std::function<void()>> values;
    return values;
}

EndsWithScene::EndsWithScene(std::function<void()> beginAnew) { all().push_back(std::move(beginAnew)); }

void EndsWithScene::beginAnew() {
    for (auto& one : all()) one();
}
