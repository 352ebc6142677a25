#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <memory>
#include <optional>
#include <vector>

struct Material;

/// The colours of a thing that can be chosen, and the parts that belong to an outfit.
class MaterialChangeColorInfo : public Component {
public:
    std::vector<std::shared_ptr<Material>> m_mate;     ///< drawn with outlines when people are
    Ref<Object> HairAcce, Glasses, Mask, BodyAcce, Wings, Tail, Ears, HairAcceBone;
    std::vector<Colour> StartColor;
    std::vector<int>    StartColorNum;
    std::vector<Vec2>   Offsets;                       ///< of a patterned outfit's texture
    bool SetStartColorFlag = false, MakeInstance = false, AddReleaseInstanceMaterialScript = false;

    int  Colors() const;                               ///< that can be chosen: one or two
    void Paint(int slot, std::optional<Colour> colour);                ///< none brings back the thing's own
    bool SetStartColor();                              ///< false if it has none
    void DestroyOptions();

    void onWake() override;

private:
    std::optional<Colour> first_, second_;
};
