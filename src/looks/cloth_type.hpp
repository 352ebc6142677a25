/*
 * Numbers the outfits by their order in one scoped enumeration, so a value turns into an int only
 * by a cast.
 */
#pragma once

/// Every outfit of the game. Each is a whole body of its own: see content/people/wardrobe.tsv.
enum class ClothType {
    // No value is written out, so counting starts at 0 here and a name put in between shifts all
    // that follow. The unused places keep the numbering: empty1 is 21 and Reserved72 is indeed 72.
    SeihukuA, SeihukuB, Swim, Dougi, Pajama, Baske, BaseBall, Ballet, Soccer, Tennis, Gym, Rikujo, Bathrobe, ChildGirlDress, Kyudo,
    Yukata, HakamaKimono, Youchienji, KigurumiDog, KigurumiCat, Sentai, empty1, NinjaKunoichi, Tuxedo, ShifukuT, ShifukuTanpan,
    Gakuran, Mechanic, Butler, DoctorNurse, ShifukuNewJacket, Keikan, BikeSuits, Shirobai, Cock, Waiter, MadoshiMajo,
    KigurumiTonakai, KigurumiTree, Santa, SuitsColor, KannushiMiko, Fuyu1, Fuyu2, KickBoxer, ShifukuOldOnePiece, ShifukuBrausu,
    Weding, Sailor, Alice, ShifukuNewOnePiece, EigoSensei, Kyukyu, Syoubou, Bougo, Syujutsu, Wedding2, Wedding3, PartyDress, Lolita,
    Sister, Kamishimo, YoroiKattyu, Priest, Prince, Princess, SeihukuSummer1, SeihukuSummer1Slim, SeihukuSummer2, Matsuri, Baby1,
    Baby2, Reserved72, Natsu01, Natsu02, Natsu03, Natsu04, Natsu05, Natsu06, Natsu07, Natsu08, Devil, Vampire, Miira, Aki1, Aki2,
    Aki3, Angel, Fairy, Snowman, GymColor, Baby1Tomato, Baby1PineApple, Baby1Banana, Baby2Animal, Spring1, Spring2, Spring3,
    RealName, RealNameGirl2, KeikanFuyu, Baby1Angel, Baby1Devil, Baby1Pumpkin, Baby1Mushroom, Baby2Angel, Baby2Devil,
};
