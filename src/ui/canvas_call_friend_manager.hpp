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

    Ref<Object>              CallButtonBase;           ///< hidden; the others are its copies
    std::vector<Ref<Toggle>> toggles;                  ///< followers, friends
    CallCharaType            callCharaType = CallCharaType::Friends;
    Ref<Text>                callText;
    bool                     ready = false;

    void RefreshList();
    void SetText(const std::string& text, Colour colour);      ///< what the called one answers
    void Shrink();

    void onWake() override;
    void onEnable() override;
    void onDisable() override;

private:
    void Write(const std::string& text, Colour colour);        ///< without words there is no strip for them
};
