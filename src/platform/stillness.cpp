#include "platform/stillness.hpp"

#include "platform/object.hpp"

static std::vector<uint32_t> held;             // ids by their low part; 0 is nobody. Empty while time runs for all
constexpr uint32_t           Places = 1 << 20;

void setStill(Object& top, bool on) {
    if (!on && held.empty()) return;
    held.resize(Places);
    top.visit([&](const Object& one) {
        held[one.id() % Places] = on ? one.id() : 0;
        return true;
    });
}

bool isStill(const Object& thing) { return !held.empty() && thing.id() && held[thing.id() % Places] == thing.id(); }

void endStillness() { held = {}; }
