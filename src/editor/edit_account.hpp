#pragma once
#include "editor/edit_side.hpp"
#include "platform/ref.hpp"

class Object;
class Text;
class TextField;

/// The account that sharing needs: the page to log in, make one, or change its name.
class EditAccount : public EditSide<EditAccount> {
public:
    Ref<Object>    LoginWindow, PanelLogin, PanelMakeLoginID, PanelChangeNameLoginID;
    Ref<Object>    SharePropsNowConnectingWindow;
    Ref<Text>      IDCheckText, PassCheckText;         ///< the password shows as dots until asked for
    Ref<TextField> InputHandleName;                    ///< of who is logged in
    Ref<TextField> InputHandleNameF;                   ///< of who will be
    Ref<TextField> IDInput, PassInput;

    void ShowLoginPanel(Ref<Object> panel);            ///< one of the three
    void HideLoginWindow();
    void ShowPassword(bool plain);
};
