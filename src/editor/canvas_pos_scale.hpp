#pragma once
#include "looks/edit_type.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class Object;
class Text;
class TextField;

/// Shows in numbers where and how big somebody or something they wear is, steps them and takes typed ones.
class CanvasPosScale : public Component {
public:
    static inline Ref<CanvasPosScale> Instance;
    static constexpr int Numbers = 9;                  ///< position, turn and size, x to z each

    EditType    mtype = EditType::None;
    Ref<Object> Target;
    Ref<Text>   titleText;
    std::vector<Ref<TextField>> Inputs;                ///< by their numbers
    Ref<Text>   WholeSize;                             ///< beside the buttons for all three sides at once, number 9
    bool  LocalMove = true;                            ///< along its own directions, not the camera's
    float ItemPosSpd = 0.01f, ItemRotationSpd = 2, ItemScaleSpd = 0.01f;

    void Show(EditType type);
    void Step(int number, bool more);
    void SetItemPosAdd(Vec3 by);
    void SetItemRotateAdd(Vec3 by);
    void SetItemScaleXYZ(int axis, bool grow);         ///< -1: all
    void UpdateNumText();
    bool HasTarget() const;                            ///< else it refuses aloud

    // Typed numbers; those that are none are refused
    void SetTransformPos(float value, int field);
    void SetTransformRotate(float value, int field);
    void SetTransformScale(float value, int field);

    void onWake() override;

private:
    template<class Does> void Change(Does step);
    void ShowType(int type) { Show(static_cast<EditType>(type)); }
    void StepMore(int number) { Step(number, true); }
    void StepLess(int number) { Step(number, false); }
    void BigSteps(bool on);
    void MoveLocally(bool on) { LocalMove = on; }
    friend struct PosScaleRegistration;
};
