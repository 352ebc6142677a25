#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/mesh.hpp"

#include <memory>
#include <optional>
#include <vector>

struct Material;
class Shape;

/// The colours of a thing that can be chosen, and the parts that belong to an outfit.
class MaterialChangeColorInfo : public Component {
public:
    std::vector<std::shared_ptr<Material>> m_mate;     ///< the main colour, then the second
    Ref<Object> HairAcce, Glasses, Mask, BodyAcce, Wings, Tail, Ears, HairAcceBone;
    std::vector<Colour> StartColor;
    std::vector<int>    StartColorNum;
    std::vector<Vec2>   Offsets;                       ///< of a patterned outfit's texture
    bool SetStartColorFlag = false, MakeInstance = false, AddReleaseInstanceMaterialScript = false;

    /// Finds the two colours that cover most of the thing, unless its template names them.
    void FindColors();
    /// All that has this colour, lighter and darker shades too; none brings back the thing's own.
    void Paint(int slot, std::optional<Colour> colour);
    bool SetStartColor();                              ///< false if it has none
    void DestroyOptions();

    void onWake() override;

private:
    /// As it came, before anybody painted it.
    struct Plain {
        Ref<Shape> shape;
        MeshRef    mesh, farMesh;
    };
    std::vector<Plain> plain_;
};
