#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <array>
#include <optional>
#include <vector>

/// The colours of a thing that players choose, and the parts that belong to an outfit.
class MaterialChangeColorInfo : public Component {
public:
    Ref<Object> HairAcce, Glasses, Mask, BodyAcce, Wings, Tail, Ears;
    std::vector<Colour> StartColor;
    bool SetStartColorFlag = false;

    int  Colors() const;                               ///< that can be chosen: one or two
    void Paint(int slot, std::optional<Colour> colour);                ///< none brings back the thing's own
    std::optional<Colour> Painted(int slot) const;     ///< none if it has its own
    bool SetStartColor();                              ///< false if it has none
    void DestroyOptions();

    void onWake() override;

private:
    std::array<std::optional<Colour>, 2> chosen_;
};
