/*
 * Loads the shared table of places at first use and searches either of its lists for a kind. The
 * first place that names the kind wins, so order matters where two do. The pointer find() returns
 * points into the list it was given.
 */
#include "catalogue/thing_places.hpp"

#include "platform/resources.hpp"

static const RegisterRecord<ThingPlace> place([](Fields<ThingPlace>& it) {
    it.field("Kinds", &ThingPlace::Kinds);
    it.field("At", &ThingPlace::At);
    it.field("Turn", &ThingPlace::Turn);
    it.field("Uncovered", &ThingPlace::Uncovered);
});
static const Register<ThingPlaces> type("ThingPlaces", [](Fields<ThingPlaces>& it) {
    it.field("InHand", &ThingPlaces::InHand);
    it.field("BeforeSeat", &ThingPlaces::BeforeSeat);
});

const ThingPlaces& ThingPlaces::all() {
    static const Ref<ThingPlaces> places = Resources::object("Catalogue/Places")->get<ThingPlaces>();
    return *places;
}

const ThingPlace* ThingPlaces::find(const std::vector<ThingPlace>& places, DeskObjType kind) {
    for (auto& one : places)
        if (std::find(one.Kinds.begin(), one.Kinds.end(), kind) != one.Kinds.end()) return &one;
    return nullptr;
}
