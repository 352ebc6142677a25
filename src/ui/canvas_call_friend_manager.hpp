#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class Text;
class Toggle;

enum class CallCharaType { Followers, N1, Friends, BestFriends };

/// The window from which friends are called.
class CanvasCallFriendManager : public Component {
public:
    static inline Ref<CanvasCallFriendManager> Instance;

    Ref<Object>              CallButtonBase;
    std::vector<Ref<Toggle>> toggles;
    CallCharaType            callCharaType = CallCharaType::Friends;
    Ref<Text>                callText;

    void SetText(const std::string& text, Colour colour);

    void onWake() override { Instance = this; }
};
