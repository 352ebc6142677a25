#pragma once
#include "platform/component.hpp"

#include <vector>

/// A flag's cloth, as strips called Fold that hang on each other from the pole outwards. It hangs in folds while there is no
/// wind; the stronger that is, the straighter and faster the cloth flies, to where the wind blows.
class FlagCloth : public Component {
public:
    void onStart() override;
    void onStep() override;

private:
    std::vector<Ref<Object>> folds_;
    float start_ = 0, hung_ = 0;                       // its own moment in the waves; degrees from its pole's front
};
