#pragma once
#include "combat/health.hpp"
#include "vehicles/car_kind.hpp"

#include <memory>
#include <string>

class IsRendered;
class Particles;
struct Material;

/// How much a vehicle still bears: it smokes, burns, explodes, and is gone until it is mended.
class CarHealth : public Health {
public:
    bool  DamagedEffectON = true;                      ///< off: it never becomes a wreck
    bool  DamageSE_ON = true, DamageVOICE_ON = false;
    bool  DamageMaterialMetalic = true;                ///< its paint flashes at each hit
    bool  isEnemyRobot = false;                        ///< can be hurt also while nobody sees it
    std::string DamageSE, DamageVOICE, BrokenSE, BrokenVOICE;
    Ref<Object> DamageSmokeTrm, DamageFireTrm, BrokenFireTrm;          ///< none: its bonnet
    CarKind     cartype = CarKind::None;               ///< with whom the town lists it
    bool        OfThePolice = false;                   ///< who takes it before an officer's eyes is run after
    bool        LoadResObjFlag = false;                ///< it came with an area, and would go with it

    using Health::Damage;
    void Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) override;
    void Heal(float amount) override;
    void Repair() { Heal(m_MaxHealth); }
    void ExplosionStart(bool newEffect);
    bool isWreck() const { return wreck_; }

    void RestoreMetallic();                            ///< the flash fades
    void HideCar();                                    ///< if it is still a wreck

    void onWake() override;
    void onStart() override;

private:
    void ShowDamage();
    void LetDriverCry(const std::string& voice) const;         ///< an empty car is silent
    void FlashPaint();
    void BecomeWreck(Ref<Object> attacker);
    void ThrowOutDriver(Ref<Object> attacker);
    Ref<Particles>  smoke_, fire_, explosion_;
    Ref<IsRendered> visibility_;
    std::shared_ptr<Material> flash_;                  // lies over the paint while it lasts
    float glint_ = 0;                                  // 1 at the hit, 0 when it is over
    bool  wreck_ = false;
};
