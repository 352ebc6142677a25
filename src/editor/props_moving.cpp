/*
 * Steps from the buttons go through Move, which asks TargetNow whether one thing, the selected
 * group or everything is meant, and scales the step to suit. Around the change it wakes sleepers,
 * keeps the target apart from others and reports the ways as changed. Mirroring and refitting of
 * effects alone do without it. Groups are moved by a parent they hang from, and the last part puts
 * these parents where one wants to turn or grow from.
 */
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/keep_apart.hpp"
#include "editor/resized.hpp"
#include "editor/worn_item.hpp"
#include "effects/effect_triggers.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_status.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "things/color_changed_script.hpp"
#include "town/town_player.hpp"

/// What the buttons move now. Groups and everything together turn about a point of their own, in finer steps.
struct PropsMoving::Target {
    // Null if there is nothing to move, and then Move does nothing.
    Ref<Object> object;
    bool        group = false;
    float       turn = 1, grow = 1;                    // share of a step
};

PropsMoving::Target PropsMoving::TargetNow() {
    auto& it = editor();
    if (it.itemParentType != ItemParentType::Props) {
        auto item = it.GetItemEquip({});
        return {item ? Ref<Object>(item->object()) : nullptr};
    }
    auto prop = it.Current();
    // The selected group goes before everything together, and needs a current prop to count at
    // all.
    if (it.NowMultiSelect) return {prop ? it.MultiParent : nullptr, true, 1, .1f};
    // A turn of 45 degrees becomes 4.5 here, and a growth of .1 becomes .01, since far-off things
    // travel a long way about a common point.
    if (PropsAllEdit) return {it.PropslistObjs.empty() ? nullptr : it.PropsParent, true, .1f, .1f};
    bool letters = prop && prop->get<ItemSub>() && prop->get<ItemSub>()->objType == DeskObjType::Obj_Text;
    return {prop, false, 1, letters ? .2f : 1};
}

/// Whoever sleeps in a bed that is moved gets up.
static void wakeThoseIn(const Object& things) {
    for (auto& bed : things.allInChildren<SleepObject>(true))
        if (auto sleep = bed->SleepHuman ? bed->SleepHuman->get<Sleep>() : nullptr) sleep->StopAbility(true);
}

template<class Change> void PropsMoving::Move(Change change) {
    auto& it = editor();
    auto  target = TargetNow();
    if (!target.object) return;
    bool stands = it.itemParentType == ItemParentType::Props;
    if (stands) {
        // Told before and after the change, so that the collected box covers both the place it
        // leaves and the one it comes to.
        it.WaysChange(*target.object);
        wakeThoseIn(*target.object);
    }
    keepApart(*target.object, [&] { change(target); });
    if (stands) it.WaysChange(*target.object);
}

void PropsMoving::SetItemPosAdd(float x, float y, float z) {
    Move([&](const Target& target) {
        Object& thing = *target.object;
        // The step is turned by the thing's own rotation, so x is its own side and not the
        // picture's.
        if (PropsLocalMove) return thing.move(thing.rotation() * Vec3{x, y, z});
        auto camera = Camera::main();
        Vec3 right = camera ? camera->object()->right() : Right, ahead = camera ? camera->object()->forward() : Forward;
        // Without its height the camera's direction stays level, and normalising it gives a full
        // step even when one looks steeply down. Up and down come from y alone.
        ahead.y = 0;
        thing.move(right * x + normalised(ahead) * z + Up * y);
    });
}

void PropsMoving::SetItemRotateAdd(float x, float y, float z) {
    Move([&](const Target& target) { target.object->turn(Vec3{x, y, z} * target.turn); });
}

void PropsMoving::SetItemMirror(Ref<Object> prop) {
    auto& it = editor();
    if (it.itemParentType == ItemParentType::Props && !it.Current()) return;
    auto item = it.GetItemEquip(prop);
    if (!item) return;
    Vec3 size = item->object()->localScale();
    item->object()->setLocalScale({-size.x, size.y, size.z});
}

void PropsMoving::SetItemScaleXYZ(int axis, bool grow, bool effectsOnly, Ref<Object> prop) {
    auto& it = editor();
    if (effectsOnly) {
        // The size stays as it is, so the step is nothing and only the effects are fitted to it
        // again.
        if (auto item = it.GetItemEquip(prop)) Fit(item, true, {});
        return;
    }
    Move([&](const Target& target) {
        Object& thing = *target.object;
        float   by = (grow ? ItemScaleSpd : -ItemScaleSpd) * target.grow;
        // Axis 1, shrinking letters with a speed of .1, gives {0, -.02, 0}. Axis -1 fills all
        // three.
        Vec3    step{axis == 0 || axis == -1 ? by : 0, axis == 1 || axis == -1 ? by : 0, axis == 2 || axis == -1 ? by : 0};
        Vec3    size = thing.localScale();
        // A group has no single item whose effects could be fitted.
        auto    item = target.group ? Ref<ItemEquipPosemode>() : it.GetItemEquip(prop);
        Vec3    now = resized(size, step);
        thing.setLocalScale(now);
        // What really changed is passed on, not what was asked for, so effects and texture do not
        // run ahead of a size that stayed.
        if (item && now != size) Fit(item, false, now - size);
    });
}

/// Hair, steam, fire and texture go with the size.
void PropsMoving::Fit(Ref<ItemEquipPosemode> item, bool effectsOnly, Vec3 step) {
    if (auto sway = item->object()->inChildren<YureManager>(true)) sway->RefreshAll();
    EffectScaleSet(item, effectsOnly, step.x, step.y, step.z);
    auto record = item->object()->get<ColorChangedScript>();
    // The tiling grows by the same amount as the size: from 1 to 1.1 in width adds .1, so the
    // pattern is repeated and not stretched.
    if (!effectsOnly && record && record->MateChanged) editor().ChangeMaterialUV(item->object(), step.x, step.y, true);
}

void PropsMoving::EffectScaleSet(Ref<ItemEquipPosemode> item, bool effectsOnly, float x, float y, float z) {
    auto effect = item->object()->inChildren<Particles>(true);
    if (!effect) return;
    if (!effectsOnly && item->object()->inChildren<YugePos>(true)) effect->object()->setLocalScale(effect->object()->localScale() + Vec3{x, y, z});
    // At half height the weight is -.1, and from full height on it stays at -.2.
    if (auto fire = item->object()->inChildren<FirePos>(true); fire && !fire->Smoke)
        effect->weight = -.2f * std::min(item->object()->localScale().y, 1.f);
}

/// A friend's copy of what the edited person has is as much larger or smaller.
void PropsMoving::SetItemSameScale(const ItemEquipPosemode& own, const ItemEquipPosemode& theirs) {
    // Own size 1.5 where it once was 1 makes a copy of .8 into 1.2. An axis that began at 0 has no
    // ratio and is left alone.
    Vec3 now = own.object()->localScale(), once = own.OriginalSize, size = theirs.object()->localScale();
    for (int i = 0; i < 3; i++)
        if (once[i] != 0) size[i] *= now[i] / once[i];
    theirs.object()->setLocalScale(size);
}

void PropsMoving::SetParentPropsParent(Ref<Object> prop) {
    if (auto& parent = editor().PropsParent) prop->setParent(parent);
}

// ---- Everything together ----

/// The things stay where they are, only what they turn about and grow from moves.
void PropsMoving::PutPropsParent(Vec3 at) {
    auto& it = editor();
    if (!it.PropsParent) return;
    auto props = it.PropsParent->children();
    // They hang from nothing while the parent moves, or they would be carried along and resized
    // with it.
    for (auto& prop : props) prop->setParent({});
    it.PropsParent->setPose(at, {});
    // Growing everything starts from 1 again, while the things keep the size they have reached.
    it.PropsParent->setLocalScale(Ones);
    for (auto& prop : props) prop->setParent(it.PropsParent);
}

void PropsMoving::PropsParentTrmSetPlayerPos() {
    if (auto town = TownPlayer::here(); town && town->m_Character) PutPropsParent(town->m_Character->position());
}

void PropsMoving::PropsParentTrmReset() { PutPropsParent({}); }

void PropsMoving::MultiParentPositionToCharacterFront() {
    auto& it = editor();
    auto  town = TownPlayer::here();
    // One unit before the character, and turned as they are.
    if (it.MultiParent && town && town->m_Character) it.MultiParent->setPose(town->m_Character->toWorld({0, 0, 1}), town->m_Character->rotation());
}
