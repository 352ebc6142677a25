#pragma once
#include <string>

#include "platform/log.hpp"

/// Reads as 0, false, an empty text or list, or none, whatever the caller returns.
/// Only a `std::optional` wants to be told: `notBuilt("Train::NextStop"); return {};`
struct NotBuilt {
    template <class T>
    operator T() && { return T(); }
};

/// Stands in for an operation that nobody has written yet: `return notBuilt("Train::Depart");`
/// The log names it once, and the game goes on.
inline NotBuilt notBuilt(const char* operation) {
    logOnce(std::string("Not built yet: ") + operation);
    return {};
}
