/*
 * Lets two sets of lights at a crossing take turns and shows on the lamps what each light tells
 * its cars. The group writes the stop flags, and each light turns its own flag and the time since
 * it was set into a colour. Both sides count the same two seconds: as long as one set shows orange
 * after a change, the other is still held.
 */
#include "traffic/street_traffic_light.hpp"

#include "platform/object.hpp"
#include "platform/world.hpp"

static const Register<StreetTrafficLight> light("StreetTrafficLight", [](Fields<StreetTrafficLight>& it) {
    it.field("greenLights", &StreetTrafficLight::greenLights);
    it.field("orangeLights", &StreetTrafficLight::orangeLights);
    it.field("redLights", &StreetTrafficLight::redLights);
    it.field("greenLightsWalk", &StreetTrafficLight::greenLightsWalk);
    it.field("redLightsWalk", &StreetTrafficLight::redLightsWalk);
});
static const Register<StreetTrafficLightGroup> group("StreetTrafficLightGroup", [](Fields<StreetTrafficLightGroup>& it) {
    it.field("trafficLightsGroup1", &StreetTrafficLightGroup::trafficLightsGroup1);
    it.field("trafficLightsGroup2", &StreetTrafficLightGroup::trafficLightsGroup2);
    it.field("switchDelay", &StreetTrafficLightGroup::switchDelay);
});
static const Register<LimitedSpeedZone> zone("LimitedSpeedZone", [](Fields<LimitedSpeedZone>& it) { it.field("maxSpeed", &LimitedSpeedZone::maxSpeed); });

constexpr float OrangeSeconds = 2;

static void show(const std::vector<Ref<Object>>& lamps, bool on) {
    for (auto& lamp : lamps)
        if (lamp) lamp->setActive(on);
}

void StreetTrafficLight::onStep() {
    // Goes back to 0 as soon as the cars may go, so each new stop begins with orange.
    stopTimer = stop ? stopTimer + Time::step() : 0;
    Show(!stop ? Shows::Green : stopTimer < OrangeSeconds ? Shows::Orange : Shows::Red);
}

/// While the cars see orange, those on foot see what they saw before.
void StreetTrafficLight::Show(Shows colour) {
    // Lamps are touched just when the colour changes; shown_ starts as Nothing, so the first call
    // gets through.
    if (std::exchange(shown_, colour) == colour) return;
    show(greenLights, colour == Shows::Green);
    show(orangeLights, colour == Shows::Orange);
    show(redLights, colour == Shows::Red);
    if (colour == Shows::Orange) return;
    show(greenLightsWalk, colour == Shows::Red);
    show(redLightsWalk, colour != Shows::Red);
}

/// For a moment after each change nobody may go.
void StreetTrafficLightGroup::onStep() {
    phaseTimer += Time::step();
    if (phaseTimer >= switchDelay) {
        group1Green = !group1Green;
        phaseTimer = 0;
    }
    for (auto& light : group1Green ? trafficLightsGroup2 : trafficLightsGroup1)
        if (light) light->stop = true;
    // With a switchDelay of 10 both sets stand for 2 seconds, then one has green for 8.
    if (phaseTimer < OrangeSeconds) return;
    for (auto& light : group1Green ? trafficLightsGroup1 : trafficLightsGroup2)
        if (light) light->stop = false;
}
