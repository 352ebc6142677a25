#include "platform/registry.hpp"

#include "platform/component.hpp"

#include <cstdio>
#include <cstdlib>

static std::map<std::string, const Type*>& byName() {
    static std::map<std::string, const Type*> types;
    return types;
}

Type::Type() {
    static uint32_t count = 0;
    number_ = count++;
}

void Type::announce(const char* wanted) {
    name = wanted;
    if (!byName().emplace(name, this).second) {
        std::fprintf(stderr, "Two component types are called %s\n", wanted);
        std::abort();
    }
}

const Type* Type::find(const std::string& name) {
    auto found = byName().find(name);
    return found == byName().end() ? nullptr : found->second;
}

std::vector<const Type*> Type::all() {
    std::vector<const Type*> types;
    for (auto& [name, type] : byName()) types.push_back(type);
    return types;
}

const Field* Type::field(const std::string& wanted) const {
    for (const Type* type = this; type; type = type->base)
        for (auto& field : type->fields)
            if (field.name == wanted) return &field;
    return nullptr;
}

const Handler* Type::handler(const std::string& wanted) const {
    for (const Type* type = this; type; type = type->base)
        if (auto found = type->handlers.find(wanted); found != type->handlers.end()) return &found->second;
    return nullptr;
}

void Handler::call(Component& on, std::span<const Value> given) const {
    if (static_cast<int>(given.size()) < wants)
        throw std::invalid_argument(name + " wants " + std::to_string(wants) + " values and got " + std::to_string(given.size()));
    run(*this, on, given.data());
}

uint8_t& Type::derives(const Type& other) const {
    if (derives_.size() <= other.number_) derives_.resize(other.number_ + 1);
    return derives_[other.number_];
}

const Field& fieldNamed(const std::vector<Field>& fields, const std::string& name, FieldReader& from) {
    for (auto& field : fields)
        if (field.name == name) return field;
    from.fail("there is no field \"" + name + "\"");
}
