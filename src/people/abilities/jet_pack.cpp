/*
 * Two components call each other in a ring. JetPackOpenClose unfolds the pack in its physics steps
 * once OpenStart has been called, then calls AnimeStart on the flames. These run as tweens on
 * JetPackFire, weak or strong, until AnimeStop lets them shrink and HideFlame calls CloseStart,
 * which folds the pack again. Either reference may be null, so flames work without a pack and a
 * pack without flames.
 */
#include "people/abilities/jet_pack.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/tween.hpp"
#include "platform/world.hpp"

// The pack unfolds, the flames dance, and both go away again.

static const Register<JetPackFire> fire("JetPackFire", [](Fields<JetPackFire>& it) {
    it.field("jetType", &JetPackFire::jetType);
    it.field("m_JetPack", &JetPackFire::m_JetPack);
    it.field("jetL", &JetPackFire::jetL);
    it.field("jetR", &JetPackFire::jetR);
    it.field("BoostL", &JetPackFire::BoostL);
    it.field("BoostR", &JetPackFire::BoostR);
});
static const Register<JetPackOpenClose> pack("JetPackOpenClose", [](Fields<JetPackOpenClose>& it) {
    it.field("m_JetPackFire", &JetPackOpenClose::m_JetPackFire);
    it.field("PackMesh", &JetPackOpenClose::PackMesh);
    it.field("Fins", &JetPackOpenClose::Fins);
    it.field("Visible", &JetPackOpenClose::Visible);
});

// ---- Flames ----

void JetPackFire::onWake() {
    m_JetFirePosition = object()->localPosition();
    // A null jetL means that the component's own object is the one flame; jetR alone does not make
    // a pair.
    IsTwinJet = jetL != nullptr;
    if (jetL) JetLStart = jetL->localPosition();
    if (jetR) JetRStart = jetR->localPosition();
}

void JetPackFire::onStart() {
    if (state == state_OFF) ShowFlames(false);
}

void JetPackFire::ShowFlames(bool on) {
    if (jetL) jetL->setActive(on);
    if (jetR) jetR->setActive(on);
    if (!IsTwinJet) object()->setActive(on);
}

template<class Does> void JetPackFire::ForFlames(Does does) {
    if (!IsTwinJet) return does(Ref<Object>(object()), m_JetFirePosition);
    does(jetL, JetLStart);
    if (jetR) does(jetR, JetRStart);
}

void JetPackFire::AnimeStart() {
    ShowFlames(true);
    AnimeWeekLoop();
}

void JetPackFire::AnimeWeekLoop() {
    // Also cancels a HideLater still waiting after AnimeStop, which would put out the flames
    // again.
    stopRoutines();
    // Read before state changes below. Coming from off, a flame is put home and punched upwards;
    // one that burns already only changes size, such as twin Foot flames going from a y scale of
    // 4.3 to 2.8 in 2.2 seconds.
    bool foot = jetType == Foot, fresh = state <= state_ON;
    ForFlames([&](Ref<Object> flame, Vec3 home) {
        if (fresh) {
            flame->setLocalPosition(home);
            float size = foot && IsTwinJet ? 1.2f : 0.8f;
            start(scaleTo(flame, {1, size, size}, foot ? 0.6f : 0.2f));
            start(punch(flame, {0, foot ? 0.06f : 0.03f, 0}, 0.4f, true));
        } else
            start(scaleTo(flame, foot && IsTwinJet ? Vec3{1, 2.8f, 2.99f} : Vec3{1, 0.8f, 0.99f}, foot ? 2.2f : 0.2f));
    });
    state = state_Weak;
}

void JetPackFire::AnimeStrongLoop() {
    stopRoutines();
    state = state_Strong;
    ForFlames([&](Ref<Object> flame, Vec3 home) {
        start(scaleTo(flame, Ones * (jetType == Foot ? 4.3f : 1), jetType == Foot ? 2 : 0.2f));
        flame->setLocalPosition(home);
    });
}

void JetPackFire::AnimeStop() {
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("fireboo1");
    stopRoutines();
    ForFlames([&](Ref<Object> flame, Vec3 home) {
        Vec3 size = flame->localScale();
        start(scaleTo(flame, {size.x, size.y, jetType == Foot ? 1.2f : 0.72f}, jetType == Foot ? 1 : 0.2f));
        start(moveTo(flame, home + Up * 0.1f, 0.4f));
    });
    start(HideLater());
}

Routine JetPackFire::HideLater() {
    co_await seconds(0.4f);
    HideFlame();
}

void JetPackFire::HideFlame() {
    // state_OFF makes the next AnimeWeekLoop start afresh. Hiding comes last, because a lone flame
    // switches off the very object this component sits on.
    state = state_OFF;
    if (m_JetPack) m_JetPack->CloseStart();
    ShowFlames(false);
}

void JetPackFire::BoostONOFF(bool on) {
    for (auto& one : {BoostL, BoostR})
        for (auto& effect : one ? one->allInChildren<Particles>(true) : std::vector<Ref<Particles>>()) on ? effect->play() : effect->stop();
}

// ---- The pack ----

void JetPackOpenClose::onStart() {
    if (Open || object()->localScale().x <= 0) return;
    object()->setLocalScale({});
    if (PackMesh) PackMesh->setEnabled(false);
}

void JetPackOpenClose::OpenStart() {
    setEnabled(true);
    Open = true;
    Close = false;
    OpenWeight = 0;
}

void JetPackOpenClose::CloseStart() {
    setEnabled(true);
    // Open is left alone and onPhysicsStep looks at it first, so a pack still unfolding finishes
    // that before it folds.
    Close = true;
}

void JetPackOpenClose::Reset() { ShowWeight(0); }

void JetPackOpenClose::ShowWeight(float weight) {
    OpenWeight = weight;
    constexpr float folded = 75;               // degrees
    // At weight 50 the first fin stands at 37.5 degrees and the other at -37.5; at 100 both are at
    // 0.
    for (size_t i = 0; i < Fins.size(); i++) Fins[i]->setLocalAngles({0, 0, (i ? -1 : 1) * folded * (1 - weight / 100)});
}

void JetPackOpenClose::onPhysicsStep() {
    constexpr float growth = 0.25f, folding = 300;       // a step; a second
    float size = object()->localScale().x;
    if (Open) {
        if (PackMesh && Visible) PackMesh->setEnabled(true);
        // From zero, full size takes four steps whatever their length, while the fins need 100 /
        // 300, a third of a second.
        object()->setLocalScale(Ones * std::min(size + growth, 1.f));
        ShowWeight(std::min(OpenWeight + folding * Time::step(), 100.f));
        if (OpenWeight < 100) return;
        Open = false;
        if (m_JetPackFire) m_JetPackFire->AnimeStart();
    } else if (Close) {
        ShowWeight(std::max(OpenWeight - folding * Time::step(), 0.f));
        if (OpenWeight > 0) return;
        object()->setLocalScale(Ones * std::max(size - growth, 0.f));
        // Here size is from before this step's shrinking: 1, 0.75 and 0.5 return, while 0.25, just
        // brought to 0, goes on to hide the mesh.
        if (size > growth) return;
        if (PackMesh && Visible) PackMesh->setEnabled(false);
        // The next step finds neither flag set and disables the component, which is why OpenStart
        // and CloseStart enable it first.
        Close = false;
    } else setEnabled(false);
}
