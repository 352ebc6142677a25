/*
 * Declares a switch that lays out a list of things on entering and clears them on leaving, both as
 * routines that run on past the call.
 */
#pragma once
#include "platform/list.hpp"
#include "things/desk_obj_type.hpp"
#include "zones/switch_select_trigger.hpp"

#include <vector>

/// A switch that puts things out and clears them away again.
class ItemObjMakeTrigger : public SwitchSelectTrigger {
public:
    struct MakeItemObjs {
        DeskObjType MakeItemsTypes = DeskObjType::None;
        Ref<Object> trm;                               ///< where to
    };

    std::vector<MakeItemObjs> mMakeItemObjs;
    // AutoSize gives each thing the local scale of its marker.
    bool              Maked = false, AutoSize = false;
    // Holds only what was really made, so it can be shorter than mMakeItemObjs.
    List<Ref<Object>> makedObjs;

    void StartMake();
    void StartRemove();

protected:
    void entered() override { StartMake(); }
    void left() override { StartRemove(); }

private:
    Routine MakeItemObjsRoutine();
    Routine RemoveItemObjsRoutine();
};
