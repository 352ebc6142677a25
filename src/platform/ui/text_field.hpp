#pragma once
#include "platform/ui/controls.hpp"

/// A line that the player types; shown by the text below it.
class TextField : public Control {
public:
    std::string text, hint;                               ///< the hint shows while it is empty
    int         most = 0;                                 ///< characters; 0: any number
    bool        secret = false;                           ///< shows as dots
    std::string ended;                                    ///< called with the text when typing ends

    static Ref<TextField> open();                         ///< the one that is typed into; phones show their keyboard for it

    void type(const std::string& letters);
    void compose(const std::string& letters) { composed_ = letters; }  ///< a word of Japanese or Chinese in the making
    void erase();                                         ///< the last character
    void finish();

    void onClick() override;
    void onDisable() override;
    Mood mood() const override;
    void measure() override;
    void paintOver(Painter& painter, const Spot& spot) override;

private:
    std::string shown() const;
    std::string composed_;
};
