#pragma once
#include "platform/ref.hpp"

#include <string>

class GenericAnime;

/// What a body is to play. A part without a name goes on as before: an arm holds up its umbrella, so who takes something else in
/// hand names the right arm, too. A clip that does not loop ends by itself.
struct Motion {
    std::string base{}, upper{}, rightArm{}, leftArm{}, face{};
    bool walks = false;                                ///< it may walk on meanwhile
    bool keepsItem = false;                            ///< what it holds stays in its hand
    bool once = false;                                 ///< a loop ends after one round

    static Motion whole(const std::string& clip) { return {.base = clip, .upper = clip}; }
};

/// One motion of one body, kept by whoever began it: ends that one and no other. Once it is over, or another has begun, it does nothing.
class Playing {
public:
    Playing() = default;
    bool goesOn() const;
    void end();
    void holdBack(bool on);                            ///< it goes on, but meanwhile the body only stands there

private:
    friend GenericAnime;
    Playing(GenericAnime& body, int number);

    Ref<GenericAnime> body_;
    int               number_ = 0;
};
