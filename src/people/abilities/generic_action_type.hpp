#pragma once

/// What is done at a desk, a table or a machine.
enum class GenericActionType {
    None, PC, Eat, Drink, Write, EatSushi, Piano02, Sleep, Danberu, ReadBook, EatHand, EatKnifeFork, EatFork, EatSpoon, EatHasi, DrinkCup,
    Squat, DeskAction, DrinkSadou, EatObj, EatSpoonH, EatSoftCream, EatStandBento, EatStandBentoHashi, EatStandBentoSpoon,
    EatStandBentoFork, MicStand01, MicStand02, MicStand03, Drum1, Drum2, Drum3, MicStand04
};
