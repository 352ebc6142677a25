#pragma once
#include "platform/component.hpp"

class InputManager;
class Text;

/// Asks for a title before a layout is saved.
class PropsSaveWindowManager : public Component {
public:
    static inline Ref<PropsSaveWindowManager> Instance;

    Ref<Text>         mSlotText;
    Ref<Object>       mMessageText;                    ///< says that the slot is taken
    Ref<InputManager> mInputManager;

    void Show();
    void ShowMessage(bool on);

    void onWake() override;                            ///< hidden until somebody saves
    void onEnable() override { Show(); }
};
