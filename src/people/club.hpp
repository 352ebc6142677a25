#pragma once

/// The clubs of the school.
enum class Club {
    None, Soccer, Valley, Tennis, BaseBall, Takkyu, Rikujo, Kendo, KickBoxing, Basket, Swim, Ride, Book, StudentCouncil, Sadou, Kyudo
};
