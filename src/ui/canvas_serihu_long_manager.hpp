#pragma once
#include "platform/component.hpp"

#include <string>

class Text;

/// The dialog for long messages and failures. It starts hidden; a scene's close button hides it again.
class CanvasSerihuLongManager : public Component {
public:
    static inline Ref<CanvasSerihuLongManager> Instance;

    Ref<Text>   Sname, Schat, ButtonText;
    Ref<Object> ButtonCopy;
    bool        CopyMode = false;                      ///< its button copies the title instead of sending a report

    void Show(const std::string& title, const std::string& text, bool showButton, bool copyMode);
    void Copy();

    void onWake() override;

private:
    Routine SendToDeveloper(std::string address);
    bool sending_ = false;                             // what it shows now
};
