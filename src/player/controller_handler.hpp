#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

class HeldItemType;
class Inventory;
class Item;
class RigidbodyCharacterController;

/// Marks a body that is steered by hand.
class PlayerInput : public Component {};

/// Passes the stick and the buttons on to the body's motor and abilities.
class ControllerHandler : public Component {
public:
    bool AllowGameplayInput = true;

    void OnAllowGameplayInput(bool allow);

    void onWake() override;
    void onStep() override;
    void onPhysicsStep() override;

private:
    bool IsSecondPress(const std::string& button);
    Ref<RigidbodyCharacterController> m_Controller;
    std::string lastPressed_;
    double      pressedAt_ = -1;
};

/// Passes the buttons on to the held item.
class InventoryHandler : public Component {
public:
    bool AllowGameplayInput = true;

    void OnAllowGameplayInput(bool allow);
    void Zoom(bool on);                                ///< looks closer, and aims what can be aimed

    void onWake() override;
    void onStep() override;

private:
    std::vector<Ref<HeldItemType>> Others() const;
    void TakeNext();
    void SayIfEmpty(const Item& item);
    void ShowWeapons();
    void Choose(int option);
    Ref<Inventory>                 m_Inventory;
    std::vector<Ref<HeldItemType>> offered_;           ///< until one is chosen
    bool                           zoomed_ = false, saidEmpty_ = false;
};
