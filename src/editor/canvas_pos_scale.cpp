#include "editor/canvas_pos_scale.hpp"

#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/keep_apart.hpp"
#include "editor/read_out.hpp"
#include "editor/resized.hpp"
#include "looks/markers.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "town/town_messages.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

struct PosScaleRegistration {
    static void describe(Fields<CanvasPosScale>& it) {
        it.field("titleText", &CanvasPosScale::titleText);
        it.field("Inputs", &CanvasPosScale::Inputs);
        it.field("WholeSize", &CanvasPosScale::WholeSize);
        it.field("LocalMove", &CanvasPosScale::LocalMove);
    }
    static inline const Calls<CanvasPosScale> buttons{
        {"Show", &CanvasPosScale::ShowType},
        {"StepMore", &CanvasPosScale::StepMore},
        {"StepLess", &CanvasPosScale::StepLess},
        {"BigSteps", &CanvasPosScale::BigSteps},
        {"MoveLocally", &CanvasPosScale::MoveLocally},
    };
};
static const Register<CanvasPosScale> type("CanvasPosScale", PosScaleRegistration::describe);

void CanvasPosScale::onWake() {
    Instance = this;
    object()->setActive(false);
}

// ---- What it is about ----

template<class Marker> static Ref<Object> firstOf(const Object& who) {
    auto found = who.inChildren<Marker>();
    return found ? found->object() : Ref<Object>();
}

static Ref<Object> partOf(const Ref<Object>& who, EditType type) {
    if (!who || type == EditType::Chara) return who;
    if (type == EditType::Mask) return firstOf<MaskScript>(*who);
    if (type == EditType::Glasses) return firstOf<GlassesScript>(*who);
    if (type != EditType::HairAcce) return {};
    auto worn = firstOf<HairAcceScript>(*who);
    return worn ? worn : firstOf<BoushiScript>(*who);
}

void CanvasPosScale::Show(EditType kind) {
    auto editor = CanvasCharaEditManager::Instance;
    auto part = partOf(editor ? editor->EditChara : Ref<Object>(), kind);
    if (!part) {
        if (auto town = TownMessages::here()) town->AddSystemMessage(Localize::FindMessage("Not worn right now."), 3);
        return ButtonSetting::PlayButtonSoundBu();
    }
    mtype = kind;
    Target = part;
    if (titleText) titleText->text = Localize::FindKey(enumName(kind));
    for (auto& input : Inputs)
        if (input) input->interactable = kind != EditType::Chara;      // people keep a size that one can live with
    UpdateNumText();
    object()->setActive(true);
}

bool CanvasPosScale::HasTarget() const {
    if (!Target) ButtonSetting::PlayButtonSoundBu();
    return Target.alive();
}

// ---- Steps ----

template<class Does> void CanvasPosScale::Change(Does step) {
    if (mtype != EditType::Chara) step();
    else if (!keepApart(*Target, step)) UpdateNumText();
}

void CanvasPosScale::Step(int number, bool more) {
    ButtonSetting::PlayButtonSound();
    float side = more ? 1.f : -1.f;
    int   axis = number % 3;
    Vec3  way{axis == 0 ? side : 0, axis == 1 ? side : 0, axis == 2 ? side : 0};
    if (number < 3) SetItemPosAdd(way * ItemPosSpd);
    else if (number < 6) SetItemRotateAdd(way * ItemRotationSpd);
    else SetItemScaleXYZ(number < Numbers ? axis : -1, more);
}

void CanvasPosScale::SetItemPosAdd(Vec3 by) {
    if (!HasTarget()) return;
    if (mtype != EditType::Chara) by *= 0.1f;
    auto camera = Camera::main();
    Change([&] {
        if (LocalMove || !camera) Target->move(Target->rotation() * by);
        else {
            Vec3 ahead = normalised(flat(camera->object()->forward()));
            Target->move(camera->object()->right() * by.x + ahead * by.z + Up * by.y);
        }
        Target->setLocalPosition(mtype == EditType::Chara ? hundredths(Target->localPosition()) : hundredths(Target->localPosition() * 10) / 10);
    });
    UpdateNumText();
}

void CanvasPosScale::SetItemRotateAdd(Vec3 by) {
    if (!HasTarget()) return;
    Change([&] {
        Target->turn(by);
        Target->setLocalAngles(hundredths(Target->localAngles()));
    });
    UpdateNumText();
}

void CanvasPosScale::SetItemScaleXYZ(int axis, bool grow) {
    constexpr float smallestPerson = 0.7f, largestPerson = 1.2f;
    if (!HasTarget()) return;
    Vec3  now = hundredths(Target->localScale());
    float step = grow ? ItemScaleSpd : -ItemScaleSpd;
    std::array<float, 3> by{}, size{now.x, now.y, now.z};
    for (size_t i = 0; i < 3; i++)
        if (axis == -1 || axis == static_cast<int>(i)) by[i] = step;
    if (mtype == EditType::Chara)
        for (size_t i = 0; i < 3; i++)
            if ((by[i] < 0 && size[i] + by[i] < smallestPerson) || (by[i] > 0 && size[i] + by[i] > largestPerson)) {
                ButtonSetting::PlayButtonSoundBu();
                by[i] = 0;
            }
    now = resized(now, {by[0], by[1], by[2]});
    Change([&] { Target->setLocalScale(hundredths(now)); });
    UpdateNumText();
}

void CanvasPosScale::BigSteps(bool on) {
    ItemPosSpd = on ? 0.1f : 0.01f;
    ItemRotationSpd = on ? 15 : 2;
    ItemScaleSpd = on ? 0.1f : 0.01f;
}

// ---- Typed ----

static float& axisOf(Vec3& v, int axis) { return axis == 0 ? v.x : axis == 1 ? v.y : v.z; }

void CanvasPosScale::SetTransformPos(float value, int field) {
    if (!HasTarget() || !std::isfinite(value) || field < 0 || field > 2) return;
    Vec3 at = Target->localPosition();
    axisOf(at, field) = value;
    Change([&] { Target->setLocalPosition(at); });
}

void CanvasPosScale::SetTransformRotate(float value, int field) {
    if (!HasTarget() || !std::isfinite(value) || field < 3 || field > 5) return;
    Vec3 turned = Target->localAngles();
    axisOf(turned, field - 3) = value;
    Change([&] { Target->setLocalAngles(turned); });
}

void CanvasPosScale::SetTransformScale(float value, int field) {
    if (!HasTarget() || !std::isfinite(value) || field < 6 || field > 8) return;
    Vec3 size = Target->localScale();
    axisOf(size, field - 6) = value;
    Change([&] { Target->setLocalScale(size); });
}

void CanvasPosScale::UpdateNumText() {
    if (!Target) return;
    Vec3 at = Target->localPosition(), turned = Target->localAngles(), size = Target->localScale();
    const float numbers[Numbers]{at.x, at.y, at.z, turned.x, turned.y, turned.z, size.x, size.y, size.z};
    for (size_t i = 0; i < Inputs.size() && i < Numbers; i++)
        if (Inputs[i]) Inputs[i]->text = readOut(hundredths(numbers[i]));
    if (WholeSize) WholeSize->text = readOut(hundredths(size.y));
}
