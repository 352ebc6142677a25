#pragma once
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <vector>

class CharacterAI;
class Object;

/// Who stands before a stage: whoever is in the hall, and people of the town who were free and come to listen.
class Audience {
public:
    void Gather(Object& singer);
    void Fill();                                       ///< once a frame: one more comes in wherever nobody looks
    void SetSpeed(float speed);
    void CallOut();                                    ///< once a frame: now and then somebody does
    void Applaud();                                    ///< each at their own pace, with both hands
    void GoHome();                                     ///< and on with their day

    const std::vector<Ref<CharacterAI>>& People() const { return people_; }

private:
    void Cheer(CharacterAI& who);

    Ref<Object>                   singer_;
    std::vector<Vec3>             places_;             // on the floor, still free
    std::vector<Ref<CharacterAI>> coming_, people_;
    float                         speed_ = 1;
    double                        nextCall_ = 0;
};
