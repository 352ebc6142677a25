/*
 * Zones that change the fog or light the rooms while the camera or a guest is inside, and lamps
 * that join those of the night. ChangeFogDistance sets the fog at once and on leaving has TownSky
 * set it anew. FogTrigger merely notes a wish on entering; its onStep then fades towards it and
 * switches itself off when done. The wish, the air outside and the progress are shared by all such
 * zones, so one can take over a fade where another left it.
 */
#include "effects/air_and_light.hpp"

#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "town/town_hours.hpp"
#include "town/town_sky.hpp"
#include "zones/zone_guests.hpp"

static const Register<ChangeFogDistance> haze("ChangeFogDistance", [](Fields<ChangeFogDistance>& it) {
    it.field("StartDis", &ChangeFogDistance::StartDis);
    it.field("EndDis", &ChangeFogDistance::EndDis);
    it.field("AutoMinusStart", &ChangeFogDistance::AutoMinusStart);
    it.field("SetEndDisCameraFarClipPlane", &ChangeFogDistance::SetEndDisCameraFarClipPlane);
    it.field("_color", &ChangeFogDistance::_color);
});
static const Register<FogTrigger> dark("FogTrigger", [](Fields<FogTrigger>& it) {
    it.field("FogON", &FogTrigger::FogON);
    it.field("OffOnExit", &FogTrigger::OffOnExit);
    it.field("EndDis", &FogTrigger::EndDis);
});
static const Register<RoomLightTrigger> room("RoomLightTrigger", [](Fields<RoomLightTrigger>& it) { it.field("Force", &RoomLightTrigger::Force); });
static const Register<AddNightLight>    lamp("AddNightLight");

// ---- Smoke and mist ----

void ChangeFogDistance::onTriggerEnter(const Contact& eye) {
    constexpr float usualView = 70;                    // metres
    auto camera = Camera::main();
    if (!isEye(eye) || !camera) return;
    inside_ = true;
    auto& now = Surroundings::now();
    now.fog = true;
    now.fogColour = _color;
    // With StartDis -15 and a far plane of 140 the fog begins at -30.
    now.fogFrom = AutoMinusStart ? StartDis * camera->farPlane / usualView : StartDis;
    now.fogTo = SetEndDisCameraFarClipPlane ? camera->farPlane : EndDis;
    now.fogMost = 1;
}

void ChangeFogDistance::onTriggerLeave(const Contact& eye) {
    if (isEye(eye)) clear();
}
void ChangeFogDistance::onDisable() { clear(); }

void ChangeFogDistance::clear() {
    // inside_ is cleared first, so leaving and then being disabled restores the fog just once, and
    // a zone that never set it leaves it alone.
    if (auto sky = TownSky::here(); std::exchange(inside_, false) && sky) sky->NightFog(sky->isMidnightOn);
}

// ---- Into the dark ----

struct Air {
    Colour colour;
    float  from, to, most;
};
static Air   outside, inside{{0.03f, 0.03f, 0.05f, 1}, 4, 70, 1};
static float share = 0;                                // of the way into the dark

static void becomeDark(float now) {
    share = now;
    auto& air = Surroundings::now();
    air.fogColour = lerp(outside.colour, inside.colour, share);
    air.fogFrom = lerp(outside.from, inside.from, share);
    air.fogTo = lerp(outside.to, inside.to, share);
    air.fogMost = lerp(outside.most, inside.most, share);
    auto sky = TownSky::here();
    // Night is told by the saved fog colour, opaque black. If that no longer agrees with the sky
    // on the way out, the saved air is out of date and NightFog replaces it.
    bool wasNight = outside.colour == Colour{0, 0, 0, 1};
    if (share == 0 && sky && sky->isMidnightOn != wasNight) sky->NightFog(!wasNight);  // it fell or ended meanwhile
}

void FogTrigger::want(bool fog) {
    FogON = fogActive = fog;
    setEnabled(true);
}

void FogTrigger::onTriggerEnter(const Contact& guest) {
    // Leaving sets FogON to false, so it is OffOnExit that brings the fog again at the next visit.
    if (isPlayer(guest) || isDriven(guest)) want(FogON || OffOnExit);
}
void FogTrigger::onTriggerLeave(const Contact& guest) {
    if (OffOnExit && (isPlayer(guest) || isDriven(guest))) want(false);
}

void FogTrigger::onStep() {
    constexpr float whole = 0.5f;                      // seconds
    float goal = FogON ? 1 : 0;
    if (FogON != fogActive || share == goal) return setEnabled(false);             // another zone has its say, or it is done
    // Only at 0 is the air still untouched; saved in mid-fade, a half-dark tunnel would pass for
    // the outside.
    if (share == 0) {
        auto& now = Surroundings::now();
        outside = {now.fogColour, now.fogFrom, now.fogTo, now.fogMost};
        inside.to = EndDis;
    }
    // A step of 0.02 seconds moves share by 0.04, so the whole way takes 25 of them.
    becomeDark(moveTowards(share, goal, Time::step() / whole));
}

void FogTrigger::onDestroy() {
    fogActive = false;
    // No further step will come from this zone, so the air outside returns at once instead of
    // fading.
    if (share > 0) becomeDark(0);
}

// ---- Lamps ----

static void lightRooms(bool on) {
    if (auto sky = TownSky::here()) sky->LightRoomONForce = on;
}

void RoomLightTrigger::onTriggerEnter(const Contact& eye) {
    auto settings = SettingManager::Instance;
    // forcing_ notes that this zone lit the rooms; one that did not will not darken them on
    // leaving.
    if (isEye(eye) && (Force || !settings || settings->RoomLight)) lightRooms(forcing_ = true);
}
void RoomLightTrigger::onTriggerLeave(const Contact& eye) {
    if (isEye(eye)) onDisable();
}
void RoomLightTrigger::onDisable() {
    if (std::exchange(forcing_, false)) lightRooms(false);
}

void AddNightLight::onStart() {
    TownSky::now().Lights_Night.push_back(object());
    // A lamp that arrives at night must burn straight away, so its state is set from the present
    // hour.
    object()->setActive(TownHours::now().isNight());
}
