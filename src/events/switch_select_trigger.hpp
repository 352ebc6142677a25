#pragma once
#include "core/action_switch_type.hpp"
#include "platform/component.hpp"

#include <string>
#include <vector>

/// An area in which the action button switches something.
class SwitchSelectTrigger : public Component {
public:
    ActionSwitchType Atype = ActionSwitchType::Danro;
    bool ON = false;
    std::vector<Ref<Object>> gobj;                     ///< what it acts on
    std::vector<std::string> AddScenes, ResourcePath, ResourcePathSub;
    std::vector<Ref<Object>> Robjs, RobjSubs;          ///< what each option has made
    bool isHideUIObj = false;                          ///< hidden with the interface
    bool Auto = false, AutoRemove = false;             ///< entering and leaving are enough

    void ChangeSwitch(bool on);
    void GetResObj(int option);
    void DestroyObj();
};
