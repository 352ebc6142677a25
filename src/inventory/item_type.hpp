#pragma once

/// The kinds of things that people carry, buy and give.
enum class ItemType {
    Money, None, Recovery, Treasures, Eat, Drink, Key, HairAcce, RocketBullet, PistolBullet, AssaultRifleBullet,
    SniperRifleBullet, ShotGunBullet, Medicine, LandMine, RollingPlate, Kaban, DanceMist, Charm, SmallMist,
    BigFaceMist, FireWorks, Bouquet, CalmdownMist, Balloon, Mask, Glasses,
};
