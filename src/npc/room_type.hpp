#pragma once

/// The room of a lesson or activity.
enum class RoomType {
    None, Class1_1, Class1_2, Class2_1, Class2_2, Class3_1, Class3_2, Ongaku, Bijutsu, Rika, Kateika, PC, Tosyo,
    Ground, Takkyu, TaiikuKan, Tennis, Pool, Classroom, Seitokai,
};
