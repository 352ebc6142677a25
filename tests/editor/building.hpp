#pragma once
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/props_item_select_list.hpp"
#include "inventory/item_sub.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "tests/test_world.hpp"
#include "things/desk_obj_manager.hpp"

/// A meadow on which somebody builds, with the switches that the page has.
struct Meadow {
    TestWorld town;
    Ref<Object>                 ground = town.ground();
    Ref<DeskObjManager>         things = town.add<DeskObjManager>("Catalogue");
    Ref<PropsItemSelectList>    list = town.add<PropsItemSelectList>("List");
    Ref<CanvasCharaEditManager> editor = town.add<CanvasCharaEditManager>("Editor");
    Ref<Object>                 builder = makeObject("Builder");

    Meadow() {
        editor->PropsParent = makeObject("PropsParent");
        editor->SharePropsParent = makeObject("SharePropsParent");
        editor->MultiParent = makeObject("MultiParent");
        editor->EditChara = builder;
        for (auto toggle : {&editor->togglePhysics, &editor->toggleCollision, &editor->toggleTrigger, &editor->AvoidCamera})
            *toggle = makeObject("Switch", makeObject("Row"))->add<Toggle>();
        editor->itemParentType = ItemParentType::Props;
        town.frames(1);
    }
    Ref<Object> put(int item, Vec3 at = {}) {
        editor->SetItemObj(item, 0);
        auto prop = editor->PropslistObjs[editor->PropslistObjs.size() - 1];
        prop->setPosition(at);
        return prop;
    }
    int count() const { return editor->PropslistObjs.size(); }
};

enum Items { Chair = 10062, Cube = 10076, Letters = 10068, Ball = 10015, Beam = 10357, Pole = 10363, Spot = 10356, Bed = 10200 };
