#pragma once
#include <string>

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
