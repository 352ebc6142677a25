#pragma once
#include <map>
#include <set>
#include <string>

/// Which keys are down, read as the buttons and axes that `content/interface/keys.txt` gives them.
class KeyBoard {
public:
    void down(const std::string& key);
    void up(const std::string& key);
    void nextFrame();

    bool  pressed(const std::string& button) const { return any(came, button); }
    bool  held(const std::string& button) const { return any(downNow, button); }
    bool  released(const std::string& button) const { return any(went, button); }
    float push(const std::string& axis) const;             ///< -1 to 1
    bool  anyDown() const { return !downNow.empty(); }

    static void check(bool (*isThere)(const std::string& key));        ///< throws, with file and row, for a key that keyboards lack

private:
    using Keys = std::set<std::string>;
    static bool any(const Keys& keys, const std::string& button);

    Keys downNow, came, went;
};
