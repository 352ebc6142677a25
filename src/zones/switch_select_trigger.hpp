#pragma once
#include "people/abilities/generic_action_type.hpp"
#include "platform/component.hpp"
#include "town/action_switch_type.hpp"

#include <memory>
#include <string>
#include <vector>

class SceneOperation;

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
    void GetResObj(int option);                        ///< in place of what another option has made
    void DestroyObj();
    void OFF();                                        ///< as if the player had left
    void ResetTrigger();                               ///< whoever stands in it enters anew after a second
    void ColliderOn();

    void onStart() override;
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

protected:
    virtual void entered() { GetResObj(0); }           ///< an area that needs no button
    virtual void left() { DestroyObj(); }              ///< one that clears up behind its guest

private:
    void switchLasers();
    void throwBalls();
    void changeScene();

    std::shared_ptr<SceneOperation> sceneOperation_;   // under way
};

/// Here the player can do something: lift weights, read, work at a computer.
class ActionTrigger : public Component {
public:
    GenericActionType atype = GenericActionType::None;
    bool              FlyCancel = true;                ///< who flies comes down

    void onTriggerEnter(const Contact& guest) override;
    void onTriggerStay(const Contact& guest) override; ///< again and again
    void onTriggerLeave(const Contact& guest) override;
};
