/*
 * Declares the ability to fly: an Ability that overrides the hooks for starting, stopping, the
 * ground check and movement. Jump and JumpOFF merely set and clear JumpON, so a jump takes effect
 * only where that flag is read. The flags and speeds are public, so code outside the class can
 * change them during a flight.
 */
#pragma once
#include "people/abilities/ability.hpp"

// Both stay forward declarations, since the header holds them only through Ref.
class JetPackFire;
class JetPackOpenClose;

/// Flies: with a jet pack, on a broom or by wings.
class Fly : public Ability {
public:
    Ref<JetPackFire>      m_JetPackFire;
    Ref<JetPackOpenClose> m_JetPack;
    float m_FlySpeed = 3, OriginalSpeed = 0;
    bool  m_Flying = false, JumpON = false, JumpUP = false, Flied = false, BigFlag = false;
    float OriginalColRadius = 0.3f;
    float BoostBai = 1, BoostY = 0;                    ///< faster and higher while it boosts
    bool  MajoFlag = false, MadoshiFlag = false, WingsFlag = false, JetpackFlag = true;

    void SetJetPack(Ref<JetPackFire> fire, Ref<JetPackOpenClose> pack);
    void Jump() { JumpON = true; }
    void JumpOFF() { JumpON = false; }
    void ChangeColSize(bool on);
    void Boost(bool on);
    void OnStartFly();
    void OnGrounded(bool grounded);

    std::string GetDestinationState(int layer) override;
    // Flying puts no condition of its own on a start; the overload below answers separately about
    // another ability.
    bool CanStartAbility() override { return true; }
    bool CanStartAbility(Ability& other) override;
    bool ShouldProceedWithStop() override;             ///< nobody drops out of the sky: it comes down first
    bool CheckGround() override;
    bool CheckMovement() override;
    bool UpdateMovement() override;
    void AbilityStarted() override;
    void AbilityStopped() override;

    void Initialize();
    void onWake() override;

private:
    void PlayerTakesOff();
    void FreeTheBody();
    void ShowBroom(bool on);
    void LetSkirtSway(bool on);
    void PlayWings(const char* state);
    void ShowBoostButton(bool on);
    void ShowFlames(Vec3 step);
    bool ShowsPack() const;
    bool WallAhead(float far) const;
    bool Steered() const;
    bool IsLow() const;

    bool lands_ = false;
};
