#pragma once

/// Whose it is, and with whom it is listed.
enum class CarKind { None, MyCar, MobCar, MobBike, PatrolCar, Heli };

/// Traffic cars of one model start their round at the same waypoint.
enum class MobCarModel { None, Sedan, Keitora, Minivan, Compact };
