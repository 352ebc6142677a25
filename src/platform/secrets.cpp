#include "platform/secrets.hpp"

#include <filesystem>
#include <future>
#include <thread>

#include <libsecret/secret.h>

#include "platform/log.hpp"

namespace {
// Long enough for a player to unlock the keyring; a service that is silent for longer is left alone.
constexpr std::chrono::seconds Patience{20};

const SecretSchema Schema{"hollowmere", SECRET_SCHEMA_NONE, {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}, {}}, 0, 0, 0, 0, 0, 0, 0, 0};

struct Known {
    std::string value;
    bool        confirmed;
};
std::map<std::string, Known> known;
bool                         serviceAnswers = true;

// Without a session bus the library would start one, or wait for one.
bool hasSessionBus() {
    const char *address = std::getenv("DBUS_SESSION_BUS_ADDRESS"), *runtime = std::getenv("XDG_RUNTIME_DIR");
    std::error_code none;
    return (address && *address) || (runtime && std::filesystem::exists(std::filesystem::path(runtime) / "bus", none));
}

// The question runs on a thread of its own, which is left behind if the service never answers.
template <class Answer>
std::optional<Answer> ask(std::function<Answer(GError**)> question) {
    if (serviceAnswers && hasSessionBus()) {
        std::packaged_task<std::optional<Answer>()> task([question] {
            GError* problem = nullptr;
            Answer  answer = question(&problem);
            bool    failed = problem;
            g_clear_error(&problem);
            return failed ? std::nullopt : std::optional(answer);
        });
        auto answer = task.get_future();
        std::thread(std::move(task)).detach();
        if (answer.wait_for(Patience) == std::future_status::ready)
            if (auto given = answer.get()) return given;
    }
    serviceAnswers = false;
    logOnce("No secret service answers: passwords last for this run only");
    return {};
}
}

namespace secrets {

bool keep(const std::string& name, const std::string& value) {
    auto at = known.find(name);
    if (at != known.end() && at->second.confirmed && at->second.value == value) return true;
    bool confirmed = ask<bool>([=](GError** problem) {
        return secret_password_store_sync(&Schema, SECRET_COLLECTION_DEFAULT, ("Hollowmere: " + name).c_str(), value.c_str(),
                                          nullptr, problem, "name", name.c_str(), nullptr) != 0;
    }).value_or(false);
    known[name] = {value, confirmed};
    return confirmed;
}

std::string recall(const std::string& name) {
    if (!known.contains(name)) {
        auto found = ask<std::string>([=](GError** problem) {
            char*       secret = secret_password_lookup_sync(&Schema, nullptr, problem, "name", name.c_str(), nullptr);
            std::string value = secret ? secret : "";
            secret_password_free(secret);
            return value;
        });
        known[name] = {found.value_or(""), found.has_value()};
    }
    return known[name].value;
}

void lastForThisRunOnly() {
    known.clear();
    serviceAnswers = false;
}

}
