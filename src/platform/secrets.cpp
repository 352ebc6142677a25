/*
 * Keeps named secrets in memory, hands changes to the libsecret service and holds in a file what
 * the service has not yet confirmed. keep and recall first call begin, which reads that file into
 * known; from then on the file is rewritten from known. handOver sends a request, and its answer
 * arrives through the GLib main loop in handedOver, which confirms the value or sends a newer one.
 * A failed request leaves the value unconfirmed, so it stays in the file and is offered again
 * after the next start.
 */
#include "platform/secrets.hpp"

#include "platform/file_copies.hpp"
#include "platform/files.hpp"
#include "platform/log.hpp"
#include "platform/world.hpp"

#include <filesystem>
#include <memory>

#include <libsecret/secret.h>

namespace {
const std::string File = "Account";

const SecretSchema Schema{"hollowmere", SECRET_SCHEMA_NONE, {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}, {}}, 0, 0, 0, 0, 0, 0, 0, 0};

struct Known {
    std::string value;
    bool        confirmed = false;                     // the service has it: the file need not
    // At most one request per name is out, so that an older value cannot overtake a newer one.
    bool        underWay = false;
    bool        heard = false;                         // only then an empty one means that it is to be forgotten
};
std::map<std::string, Known> known;
bool                         begun = false, wantsService = true;

// ---- The file ----

// What was to be written with a save is not there if that save failed: the file itself says what it lacks.
void writeFile() {
    FileCopies waiting;
    // An unconfirmed empty value is written too: after a restart it still tells the service to
    // clear the name.
    for (auto& [name, secret] : known)
        if (!secret.confirmed) waiting[name].bytes = secret.value;
    auto wanted = waiting.empty() ? std::nullopt : std::optional(packed(waiting));
    if (files::readIfThere(File) == wanted) return;
    wanted ? files::write(File, *wanted) : files::remove(File);
    files::forgetFormer(File);
}

// ---- The service, which answers between two frames ----

// Without a session bus the library would start one.
bool hasService() {
    const char *address = std::getenv("DBUS_SESSION_BUS_ADDRESS"), *runtime = std::getenv("XDG_RUNTIME_DIR");
    std::error_code none;
    bool bus = (address && *address) || (runtime && std::filesystem::exists(std::filesystem::path(runtime) / "bus", none));
    static bool listens = false;
    // Joined once, however often this is asked. The answers come through GLib's default main
    // context, and false keeps an iteration from blocking the frame.
    if (bus && wantsService && !std::exchange(listens, true))
        World::join(World::Stage::Input, [](float) { g_main_context_iteration(nullptr, false); });
    return bus && wantsService;
}

struct Question {
    std::string                             name, value;
    std::function<void(const std::string&)> then;
};

// Whether the service did what it was asked for.
bool succeeded(GError* problem) {
    if (problem) logOnce(std::string("The secret service: ") + problem->message);
    bool good = !problem;
    g_clear_error(&problem);
    return good;
}

void handOver(const std::string& name);

void handedOver(const Question& question, GError* problem) {
    Known& secret = known[question.name];
    secret.underWay = false;
    if (!succeeded(problem)) return;
    // keep changed the value while the old one was on its way: the newer one goes out now, and
    // nothing is confirmed yet.
    if (secret.value != question.value) return handOver(question.name);
    secret.confirmed = true;
    // GLib's C code calls this, and no exception may unwind through it.
    try {
        writeFile();
    } catch (const std::exception& failure) {          // a full disk, for one: then it lies there until the next start
        logWarning(failure.what());
    }
}

void handOver(const std::string& name) {
    Known& secret = known[name];
    if (secret.underWay || !hasService()) return;
    secret.underWay = true;
    // Holds the value as sent, to compare with the one known when the answer comes. The callback
    // takes ownership.
    auto question = new Question{name, secret.value, {}};
    if (secret.value.empty())
        secret_password_clear(&Schema, nullptr, [](GObject*, GAsyncResult* result, void* asked) {
            std::unique_ptr<Question> own(static_cast<Question*>(asked));
            GError* problem = nullptr;
            secret_password_clear_finish(result, &problem);
            handedOver(*own, problem);
        }, question, "name", name.c_str(), nullptr);
    else
        secret_password_store(&Schema, SECRET_COLLECTION_DEFAULT, ("Hollowmere: " + name).c_str(), secret.value.c_str(), nullptr,
                              [](GObject*, GAsyncResult* result, void* asked) {
            std::unique_ptr<Question> own(static_cast<Question*>(asked));
            GError* problem = nullptr;
            secret_password_store_finish(result, &problem);
            handedOver(*own, problem);
        }, question, "name", name.c_str(), nullptr);
}

void askFor(const std::string& name, std::function<void(const std::string&)> then) {
    secret_password_lookup(&Schema, nullptr, [](GObject*, GAsyncResult* result, void* asked) {
        std::unique_ptr<Question> own(static_cast<Question*>(asked));
        GError* problem = nullptr;
        char*   secret = secret_password_lookup_finish(result, &problem);
        std::string value = secret ? secret : "";
        secret_password_free(secret);
        if (!succeeded(problem) || value.empty()) return;
        if (!known.contains(own->name)) known[own->name] = {value, true, false, true};
        // Two recalls before the first answer both get it: the first fills known, the second finds
        // the same value there. If keep has put in another one meanwhile, the answer is dropped.
        if (known[own->name].value == value) own->then(value);
    }, new Question{name, "", std::move(then)}, "name", name.c_str(), nullptr);
}

// What the last run could not hand over is offered again.
void begin() {
    // Must come before the first writeFile, which writes from known alone and would drop what
    // still waits in the file.
    if (std::exchange(begun, true)) return;
    auto waiting = unpacked(files::readIfThere(File).value_or(""));
    for (auto& [name, copy] : waiting ? *waiting : FileCopies()) known[name].value = copy.bytes.value_or("");
    for (auto& [name, copy] : waiting ? *waiting : FileCopies()) handOver(name);
}
}

namespace secrets {

void keep(const std::string& name, const std::string& value) {
    begin();
    auto at = known.find(name);
    // An empty value counts only if the old one was heard: if the file brought in "abc" and nobody
    // has recalled it, keep with "" changes nothing. For an unknown name an empty value is no news
    // either.
    bool isNews = at == known.end() ? !value.empty() : at->second.value != value && (!value.empty() || at->second.heard);
    if (isNews) {
        // underWay is carried over, so handOver sends nothing while a request is out; its answer
        // then finds the new value.
        known[name] = {value, false, at != known.end() && at->second.underWay, true};
        handOver(name);
    }
    writeFile();
}

void recall(const std::string& name, std::function<void(const std::string& value)> then) {
    begin();
    if (auto at = known.find(name); at != known.end()) {
        at->second.heard = true;
        if (!at->second.value.empty()) then(at->second.value);
    } else if (hasService()) askFor(name, std::move(then));
}

void startWith(bool service) {
    known.clear();
    begun = false;
    wantsService = service;
}

}
