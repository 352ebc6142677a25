#pragma once
#include "editor/edit_side.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <string>
#include <vector>

class Object;
class Renderer;
enum class EditType;

/// Colours and patterns of clothes, hair, eyes, things, cars and scenery. The player's own are kept.
class EditColours : public EditSide<EditColours> {
public:
    EditType EdittingType{};                           ///< what the next colour goes to
    int EditCharaNum = 0;                              ///< the playable body
    int LoadedMateCharaNum = -1;                       ///< whose choices were read last
    bool PaintsCar = false;
    Ref<Object> ColorParts;                            ///< tells what that is
    Ref<Object> ColorPanel, ColorPanelEye;             ///< one of them shows
    std::vector<Ref<Object>> PanelsHoldHand;

    void ChangeColor(int code, EditType type, bool save);
    void ChangeEyeMate(int preset, bool save);
    void ShowColorPanel(EditType type);
    void ColourPeople();                               ///< the next colour goes to the part of them that is marked, whatever was coloured before
    void ChooseItemColour();                           ///< the next colour goes to the thing, to the part of it that is marked
    void WashOff();                                    ///< the colour of "Everything": somebody was dyed from head to foot for a picture
    void ShowCar();                                    ///< the canvas as a paint shop
    void LeaveCar();
    static void ClothUVOffsetSet(Ref<Object> body, bool applyOnly);   ///< no body: the edited one
    void LoadMate();
    static std::string CharaSaveKeyPrefix(int chara);
    void RefreshPanelsHoldHands();

private:
    struct Dyed {
        Ref<Renderer> look;
        Colour        before, now;
    };
    void choose(EditType type);
    void dyeAll(const Object& who, Colour colour);
    std::vector<Dyed> dyed_;
    void paintCar(Colour colour);
    void keep(int code, EditType type);
};
