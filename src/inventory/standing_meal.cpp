/*
 * Chooses how a food is eaten while standing and starts the motion: of() turns the Served value of
 * the goods table into a clip and cutlery, and play() hands these to the body.
 */
#include "inventory/standing_meal.hpp"

#include "inventory/goods.hpp"
#include "people/body/rigidbody_character_controller.hpp"

StandingMeal StandingMeal::of(DeskObjType food) {
    auto good = Good::of(food);
    // A food without an entry counts as InHand, so it ends at eat_stand below.
    switch (good ? good->served : Served::InHand) {
    case Served::OnStick: return {.clip = "eat stand_Oden"};
    case Served::OnDish: return {.fromDish = true, .cutlery = DeskObjType::Hasi, .clip = "eat_bento"};
    case Served::InBowl: return {.fromDish = true, .cutlery = DeskObjType::Spoon, .clip = "eat_bento"};
    case Served::InHand: break;
    }
    return {.clip = "eat_stand"};
}

void StandingMeal::play(RigidbodyCharacterController& body) const {
    if (fromDish) body.play({.upper = clip, .rightArm = clip, .walks = true, .once = true});
    else body.play({.rightArm = clip, .face = clip, .walks = true});
}
