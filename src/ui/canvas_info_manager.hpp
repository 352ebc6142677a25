#pragma once
#include "platform/component.hpp"

class Text;

/// The counts and marks at the edge of the screen.
class CanvasInfoManager : public Component {
public:
    static inline Ref<CanvasInfoManager> Instance;

    Ref<Text>   Text_Enemy, Text_Friend, Text_Pop, Text_BestFriend, Text_Dead;
    Ref<Object> ImageDead, FPS, MessageProcessing;

    void MessageProcessingShow(bool on);

    void onWake() override;
};
