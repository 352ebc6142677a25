#pragma once
#include "platform/component.hpp"

#include <vector>

class Text;

/// The help pages.
class CanvasHelpManager : public Component {
public:
    static inline Ref<CanvasHelpManager> Instance;

    std::vector<Ref<Object>> Pages;                    ///< none named: all below its object "Pages"
    Ref<Text> PageText, PageMax;
    bool      CloseWhenFinished = false;               ///< a guide that is open from the start and closes behind its last page
    int       pageNum = 0, lastPage = 0;

    void Show();                                       ///< the page that was open last; time has to stand still
    void NextPage();                                   ///< behind the last comes the first
    void PrevPage();
    void Close();

    void onWake() override;

private:
    void Turn(int pages);
};
