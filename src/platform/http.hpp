#pragma once
#include <memory>
#include <string>
#include <vector>

/// A field of a form: a text, or the bytes of a file.
struct FormField {
    std::string name, value;
    bool        isFile = false;
};

/// Fields are sent in this order, and a name may come twice.
using Form = std::vector<FormField>;

enum class HttpState {
    Waiting,
    Answered,   ///< by a server, whatever its status
    Failed,     ///< no connection, no such host, not an http address
    TimedOut,
};

/// One request on its way. Ask for its state once a frame: that moves it on and never waits.
/// Destroying it gives it up.
class HttpRequest {
public:
    /// Posts the form, or asks for the page if there is none. Zero seconds wait for ever. An answer of more bytes fails.
    HttpRequest(const std::string& address, const Form& form, double seconds, size_t most = 64 << 20);
    ~HttpRequest();

    HttpState state();

    int                status() const;   ///< 200 and the like, once answered
    const std::string& answer() const;
    const std::string& error() const;    ///< why it failed, in words

private:
    struct Transfer;
    std::unique_ptr<Transfer> transfer;
};

/// Nobody on the way can read what goes there: https, or this machine itself.
bool isPrivate(const std::string& address);
