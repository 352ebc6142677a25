#include "inventory/standing_meal.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/contains.hpp"
#include "platform/enum_members.hpp"

using Kind = DeskObjType;

StandingMeal StandingMeal::of(Kind food) {
    const std::string& name = enumName(food);
    auto named = [&](std::initializer_list<const char*> words) {
        return std::ranges::any_of(words, [&](const char* word) { return contains(name, word); });
    };
    bool ice = named({"_Kori_"}), dish = food == Kind::TakoyakiKansei || named({"_Yakisoba", "_Okonomi", "Bentou"});
    bool onStick = food == Kind::Food_Oden || (food >= Kind::Matsuri_Corn && food <= Kind::Matsuri_IkayakiChoco) || food == Kind::Matsuri_Yakitori_Pork ||
                   named({"_Banana", "_Ringo", "_Wata_", "_Yakitori"});
    StandingMeal meal;
    meal.leftHand = ice || dish;
    meal.cutlery = ice ? Kind::Spoon : dish ? Kind::Hasi : Kind::None;
    meal.fromDish = meal.leftHand && !onStick;
    meal.clip = onStick ? "eat stand_Oden" : meal.fromDish ? "eat_bento" : "eat_stand";
    return meal;
}

void StandingMeal::play(RigidbodyCharacterController& body) const {
    if (fromDish) body.play({.upper = clip, .rightArm = clip, .walks = true, .once = true});
    else body.play({.rightArm = clip, .face = clip, .walks = true});
}
