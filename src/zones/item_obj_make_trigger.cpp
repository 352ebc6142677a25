/*
 * Lays things out at their markers, one entry a frame, and destroys them again on removal.
 * StartMake and StartRemove only start routines, which share makedObjs, the things put out, and
 * Maked, which turns true after the last entry.
 */
#include "zones/item_obj_make_trigger.hpp"

#include "platform/object.hpp"
#include "things/desk_obj_manager.hpp"

static const RegisterRecord<ItemObjMakeTrigger::MakeItemObjs> place([](Fields<ItemObjMakeTrigger::MakeItemObjs>& it) {
    it.field("MakeItemsTypes", &ItemObjMakeTrigger::MakeItemObjs::MakeItemsTypes);
    it.field("trm", &ItemObjMakeTrigger::MakeItemObjs::trm);
});
static const Register<ItemObjMakeTrigger, SwitchSelectTrigger> type("ItemObjMakeTrigger", [](Fields<ItemObjMakeTrigger>& it) {
    it.field("mMakeItemObjs", &ItemObjMakeTrigger::mMakeItemObjs);
    it.field("AutoSize", &ItemObjMakeTrigger::AutoSize);
});

void ItemObjMakeTrigger::StartMake() {
    if (!Maked) start(MakeItemObjsRoutine());
}

void ItemObjMakeTrigger::StartRemove() { start(RemoveItemObjsRoutine()); }

// One thing a frame: a whole party at once would be felt.
Routine ItemObjMakeTrigger::MakeItemObjsRoutine() {
    // The loop walks a copy, because the routine sleeps between entries and the list could change
    // meanwhile.
    for (auto& [kind, marker] : std::vector(mMakeItemObjs)) {
        // An entry without a marker makes nothing but still takes its frame. DeskObjManager must
        // exist by now.
        auto thing = marker ? DeskObjManager::Instance->GetObj(marker, kind, true, 0) : Ref<Object>();
        if (thing) {
            thing->setLocalPose({}, {});
            if (AutoSize) thing->setLocalScale(marker->localScale());
            thing->setActive(true);
            makedObjs.add(thing);
        }
        co_await nextFrame();
    }
    Maked = true;
}

Routine ItemObjMakeTrigger::RemoveItemObjsRoutine() {
    for (auto& thing : makedObjs)
        if (thing) thing->destroy();
    makedObjs.clear();
    co_await nextFrame();
    // Maked falls a frame after the things are gone, so a StartMake in between does nothing.
    Maked = false;
}
