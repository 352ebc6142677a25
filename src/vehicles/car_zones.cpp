/*
 * Sells paint and repairs to the player who drives into a trigger zone. Both zones first make sure
 * that the visitor is the player's vehicle and that there is something to do, and only then take
 * the money; the work itself is left to the colour editor or to the vehicle, which is told by
 * message.
 */
#include "vehicles/car_zones.hpp"

#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/material_change_color_info.hpp"
#include "music/sound_manager.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_damage.hpp"

static const Register<CarColorChange> booth("CarColorChange", [](Fields<CarColorChange>& it) { it.field("Price", &CarColorChange::Price); });
static const Register<CarRepairTrigger> garage("CarRepairTrigger", [](Fields<CarRepairTrigger>& it) {
    it.field("Price_CarRepair", &CarRepairTrigger::Price_CarRepair);
});

/// The vehicle that the player drives, if that is what came.
static Ref<Object> drivenBy(const Contact& visitor) {
    // Trigger colliders are passed over, so a car's own zones do not count as its arrival. The
    // player's character has to be below the visitor in the hierarchy; a car that somebody else
    // drives gets nothing.
    auto town = TownPlayer::here();
    if (!town || !town->m_Character || !visitor.other || visitor.other->isTrigger() || !visitor.otherObject) return {};
    return town->m_Character->isBelow(visitor.otherObject.get()) ? visitor.otherObject : Ref<Object>();
}

/// True if that could be paid; else the player hears that it could not.
static bool pay(int price, const std::string& forWhat) {
    constexpr float shown = 3;
    auto& town = TownMessages::now();
    // Exactly the price is enough: with 1000 in hand a price of 1000 is paid, with 999 it is
    // refused.
    if (TownPlayer::now().m_CharacterStatus->Money < price) {
        town.MessageAdd(Localize::FindKey("You dont have enough money"), shown);
        if (auto sounds = SoundManager::Instance()) sounds->PlaySe("buis");
        return false;
    }
    town.MessageAdd(forWhat + "\n-￥" + std::to_string(price), shown);
    town.MoneyAddPay(-price, true);
    return true;
}

void CarColorChange::onTriggerEnter(const Contact& visitor) {
    auto vehicle = drivenBy(visitor);
    auto editor = CanvasCharaEditManager::Instance;
    // All this is checked before paying, so that a vehicle without paintable parts, or one already
    // being painted, costs nothing.
    if (!vehicle || !editor || editor->PaintsCar || !vehicle->inChildren<MaterialChangeColorInfo>(true)) return;
    if (!pay(Price, "")) return;
    vehicle->send("StopVehicle");
    editor->ShowCar();
    if (auto cars = CarManager::Instance) cars->SaveFlag = true;
}

void CarRepairTrigger::onTriggerEnter(const Contact& visitor) {
    constexpr float pause = 5;
    auto vehicle = drivenBy(visitor);
    if (!vehicle || Time::now() - lastUse_ < pause) return;
    // The pause starts before the damage and the money are looked at, so even a refused visit
    // keeps the garage quiet for 5 seconds.
    lastUse_ = Time::now();
    auto health = vehicle->get<CarHealth>();
    auto dents = vehicle->get<VehicleDamage>();
    // A missing part counts as undamaged; either lost health or a dent alone is enough to be
    // charged.
    bool whole = (!health || health->m_CurrentHealth >= health->m_MaxHealth) && (!dents || dents->damage() == 0);
    if (whole || !pay(Price_CarRepair, Localize::FindKey("Car Repaired!"))) return;
    vehicle->send("Repair");
}
