#pragma once
#include <cstdint>
#include <string>
#include <vector>

class OvrelWeb;

/// The sign that something is on its way, for as long as this lives. It says so itself where there is no network.
class Connecting {
public:
    Connecting();
    Connecting(const Connecting&) = delete;
    ~Connecting();
    explicit operator bool() const { return possible_; }

private:
    bool possible_;
};

/// In the dialog for long messages: the entry of the message table, or the text itself.
void tellPlayer(const std::string& message);
/// Whether the answer can be read. If not, the player hears why.
bool hasAnswer(const OvrelWeb& request);
/// Before anything is sent: false, and the player hears so, where this game has no service to share with.
bool hasService();

/// What the server says, by its form. Much else comes with a friendly face, a hotel's welcome page for one: that is none of it.
namespace answers {

/// "a,b,c": at least so many, else none at all.
std::vector<std::string> fields(const std::string& text, size_t count);
bool                     agrees(const std::string& text);              ///< "OK"
bool                     isPlain(const std::string& text);             ///< a short line of words
/// The number of a layout, if it begins with one.
int64_t                  number(const std::string& text);
/// Of names and titles, in one line and no longer than there is room for.
std::string              line(const std::string& text, int letters);
/// Tells the player why not: in the server's own words, if it has refused with some.
void                     tellRefusal(const std::string& text, const char* otherwise = "The server could not do that.");
}
