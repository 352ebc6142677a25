#pragma once
#include "editor/edit_side.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

class ColorChangedScript;
class Object;

/// What things are made of: colour, material, how its texture lies.
class PropsMaterials : public EditSide<PropsMaterials> {
public:
    void   SetItemColor(Colour colour);
    void   SetItemColor(Ref<Object> prop, Colour colour, bool keepAlpha, bool wholeObject);
    bool   UVscaleSpd10 = false, UVoffsetSpd10 = false;        ///< ten times as far a step

    bool   HasChangedItemColor(Ref<Object> chara);
    Colour GetItemColor(Ref<Object> chara);
    void   ChangeMaterialUV(Ref<Object> prop, float u, float v, bool add);
    void   ChangeMaterialUVoffset(Ref<Object> prop, float u, float v, bool add);
    void   ChangeMaterial(int kind);
    void   ChangeMaterial(Ref<Object> prop, int kind);

    static bool TakesMaterial(const Object& thing);
    static void Repaint(Object& thing);                ///< as its record tells

private:
    void LayPicture(Ref<Object> prop, Vec2 ColorChangedScript::* what, Vec2 by, bool add);
};
