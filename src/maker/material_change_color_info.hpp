#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <memory>
#include <vector>

struct Material;

/// Which of a model's materials can be coloured, and the parts that belong to an outfit.
class MaterialChangeColorInfo : public Component {
public:
    std::vector<std::shared_ptr<Material>> m_mate;     ///< the main colour, then the second
    Ref<Object> HairAcce, Glasses, Mask, BodyAcce, Wings, Tail, Ears, HairAcceBone;
    std::vector<Colour> StartColor;
    std::vector<int>    StartColorNum;
    std::vector<Vec2>   Offsets;                       ///< of a patterned outfit's texture
    bool SetStartColorFlag = false, MakeInstance = false, AddReleaseInstanceMaterialScript = false;

    bool SetStartColor();
    void DestroyOptions();
};
