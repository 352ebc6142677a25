#pragma once
#include "platform/component.hpp"

#include <vector>

class Text;

/// The help pages.
class CanvasHelpManager : public Component {
public:
    static inline Ref<CanvasHelpManager> Instance;

    std::vector<Ref<Object>> Pages;
    Ref<Text> PageText, PageMax;
    bool      CloseWhenFinished = false;
    int       pageNum = 0, lastPage = 0;

    void Show();

    void onWake() override { Instance = this; }
};
