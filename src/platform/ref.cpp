#include "platform/ref.hpp"

#include "platform/list.hpp"

#include <cxxabi.h>
#include <deque>
#include <memory>

// Cells never go back to the system, so a stale reference always finds one to read.
static std::deque<uint32_t>& cells() {
    static std::deque<uint32_t> all;
    return all;
}

static std::vector<uint32_t*>& freeCells() {
    static std::vector<uint32_t*> all;
    return all;
}

Living::Living() {
    auto& free = freeCells();
    if (free.empty()) life_ = &cells().emplace_back(1);
    else {
        life_ = free.back();
        free.pop_back();
    }
    born_ = *life_;
}

Living::~Living() {
    endLife();
    freeCells().push_back(life_);
}

void Living::endLife() {
    if (*life_ == born_) ++*life_;
}

std::string plainName(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type.name();
}

void throwMissing(const std::type_info& type) {
    throw MissingReference("a reference to a " + plainName(type) + " is missing");
}

void throwOutside(long long index, size_t size) {
    throw std::out_of_range("index " + std::to_string(index) + " is outside an array of " + std::to_string(size));
}
