#pragma once
#include "platform/component.hpp"

class Text;

/// The page on which one builds. It stands beside the town, so that one can walk around what grows there.
class PropsPage : public Component {
public:
    Ref<Text> Title, Count;                            ///< of the layout, and how many things may stand

    void onEnable() override;
    void onStep() override;

private:
    int shown_ = -1;
};
