#pragma once
#include "platform/component.hpp"

class Button;
class Canvas;
template<class T> class Present;

/// Below a page's cross, beside a touch button that nobody sees. In play one page is open at a time: whichever opens takes
/// the place of the one before, and windows that only ask something lie over it. Escape presses the uppermost cross.
class Page : public Component {
public:
    static Ref<Object> open();                         ///< the page over play, none while one plays
    static bool        takesEscape();                  ///< whether this frame's press is for a page that lies open

    void onEnable() override;
    void onDisable() override;
    void onStep() override;

private:
    friend class Present<Page>;
    int place_ = -1;                                   // among those that lie open
    Ref<Button> cross() const;
    Ref<Canvas> canvas() const;
    bool        isWindow() const;
    bool        isLeft() const;                        ///< by Escape, in this frame
    static void keepNewest();
    int         opened_ = 0;                           ///< a higher number: later
    bool        new_ = false;
};
