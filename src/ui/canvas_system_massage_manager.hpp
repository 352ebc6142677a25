#pragma once
#include "platform/component.hpp"

#include <string>

class Text;

/// A line for short messages that any scene may hold.
class CanvasSystemMassageManager : public Component {
public:
    static inline Ref<CanvasSystemMassageManager> Instance;

    Ref<Text>   textMes;
    Ref<Object> SetumeiObj;                            ///< the picture that explains saving

    void Show(const std::string& text, float seconds); ///< real seconds: also while the game is paused
    void Hide();

    void onWake() override;

private:
    int shown_ = 0;                                    // messages so far
};
