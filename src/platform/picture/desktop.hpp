#pragma once

class Picture;

/// What the desktop around the window offers: a clipboard, a browser, a place for screenshots, and what is known
/// of the screen. Plugs it all into `device()` while it lives.
class Desktop {
public:
    explicit Desktop(Picture& picture);
    ~Desktop();

    void afterDrawing();                                 ///< before the picture is shown: a screenshot that was asked for

private:
    Picture& picture_;
    bool     wanted_ = false;
};
