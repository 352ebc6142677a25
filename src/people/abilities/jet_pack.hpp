/*
 * Declares two components that refer to each other: the pack lights the flames when it has
 * unfolded, and the flames have it fold up once they are out.
 */
#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class JetPackOpenClose;
class Renderer;

/// The flames of a jet pack or of rocket boots.
class JetPackFire : public Component {
public:
    enum JetKind { Jet1, Foot };
    // The order counts: AnimeWeekLoop takes anything up to state_ON as not burning yet.
    static constexpr int state_OFF = 0, state_ON = 1, state_Weak = 2, state_Strong = 3;

    JetKind jetType = Jet1;
    int     state = state_OFF;
    Ref<JetPackOpenClose> m_JetPack;
    Ref<Object> jetL, jetR, BoostL, BoostR;
    // Resting places, read in onWake; the animations place the flames relative to them.
    Vec3    m_JetFirePosition, JetLStart, JetRStart;
    bool    IsTwinJet = false;

    void AnimeStart();
    void AnimeWeekLoop();
    void AnimeStrongLoop();
    void AnimeStop();
    void BoostONOFF(bool on);
    void HideFlame();

    void onWake() override;
    void onStart() override;

private:
    void ShowFlames(bool on);
    // Defined in the .cpp, so it can be used only there.
    template<class Does> void ForFlames(Does does);
    Routine HideLater();
};

/// Unfolds and folds a jet pack.
class JetPackOpenClose : public Component {
public:
    Ref<JetPackFire> m_JetPackFire;
    Ref<Renderer>    PackMesh;
    std::vector<Ref<Object>> Fins;                     ///< left and right: they unfold
    bool  Open = false, Close = false, Visible = true;
    float OpenWeight = 0;                              ///< 0 folded to 100

    void OpenStart();
    void CloseStart();
    void Reset();

    void onStart() override;
    void onPhysicsStep() override;

private:
    void ShowWeight(float weight);
};
