#pragma once
#include <map>
#include <string>

class TestWorld;

/// Tells what is left of something that is over: all that is seen, heard or pressed in the town and on the player's body, against
/// how it usually is there.
class Remains {
public:
    void        learn();                               ///< this is usual, too
    std::string found(TestWorld& town);                ///< a line for each, if it is still there a while later

private:
    using Count = std::map<std::string, int>;
    std::string compare(const Count& now);

    std::map<std::string, std::pair<int, int>> usual_; // the fewest and the most of each
};
