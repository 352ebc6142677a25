#pragma once
#include "player/health.hpp"
#include "traffic/car_kind.hpp"

#include <memory>
#include <string>

class IsRendered;
class Particles;
struct Material;

/// How much a vehicle still bears: it smokes, burns, explodes, and is gone until somebody mends it.
class CarHealth : public Health {
public:
    bool  DamagedEffectON = true;                      ///< off: it never becomes a wreck
    bool  DamageMaterialMetalic = false;               ///< it flashes when hit
    bool  DamageSE_ON = true, DamageVOICE_ON = false;
    bool  isEnemyRobot = false;                        ///< can be hurt also while nobody sees it
    bool  LoadResObjFlag = false;                      ///< made by the game: it fetches its saved colour itself
    std::string DamageSE, DamageVOICE, BrokenSE, BrokenVOICE;
    Ref<Object> DamageSmokeTrm, DamageFireTrm, BrokenFireTrm;          ///< none: the vehicle itself
    CarKind     cartype = CarKind::None;
    MobCarModel wtype = MobCarModel::None;

    using Health::Damage;
    void Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitGameObject) override;
    void Heal(float amount) override;
    void ExplosionStart(bool newEffect);
    bool isWreck() const { return wreck_; }

    void EnabledONlate();                              ///< its engine runs again a moment later
    void EnableVehicleController();
    void HideCar();                                    ///< if it is still a wreck
    void HideAIPatoCar();
    void RestoreMetallic();

    void onWake() override;
    void onStart() override;

private:
    void ShowDamage();
    void BecomeWreck();
    void ThrowOutDriver();
    Ref<Particles> smoke_, fire_, explosion_;
    Ref<IsRendered> visibility_;
    std::shared_ptr<Material> paint_;
    float baseMetallic_ = 0;
    bool  wreck_ = false;
};
