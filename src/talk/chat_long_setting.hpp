#pragma once
#include "platform/component.hpp"

class ScrubManager;

/// Two who have more to say than others: the one who plays tag, and the cat that hides.
class ChatLongSetting : public Component {
public:
    bool Chat();                                       ///< true if it had something to say

    void ReleaseSitAfterReward();
    void ResumeSitAfterReward();

private:
    bool offerTag();
    bool talkAsHiddenCat();
    void thankFor(ScrubManager& scrubs);
};
