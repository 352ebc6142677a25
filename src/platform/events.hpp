#pragma once
#include "platform/value.hpp"

#include <functional>
#include <map>
#include <vector>

class Component;

/// Named events of one object, with up to four values. `object()->events()`.
class Events {
public:
    using Arguments = std::vector<Value>;

    /// Calls a handler registered under `method` by the listener's type. Twice counts once; ends with the listener.
    void listen(const std::string& event, Ref<Component> listener, const std::string& method);
    void ignore(const std::string& event, Ref<Component> listener, const std::string& method);
    /// Listeners may come and go while it runs: who goes is not called any more, who comes waits for the next.
    void raise(const std::string& event, const Arguments& arguments = {});

private:
    struct Listener {
        Ref<Component> who;
        std::string    method;
    };
    std::map<std::string, std::vector<Listener>> listeners_;
};
