#pragma once

/// The areas of the world that a position belongs to.
enum class CharaPlace {
    None,
    SchoolOut,         ///< school grounds
    SchoolIn,          ///< school building
    SchoolGym,
    SchoolClub,
    SchoolGround,
    SchoolBaseBall,
    Yuhodo,            ///< promenade
    Jutaku,            ///< residential quarter
    Yuenchi,           ///< amusement park
    Shiro,             ///< castle
    Hospital,
    Mizuumi,           ///< lake
    Convenience,
    Farm,
    Palace,
    Zeimusyo,          ///< tax office
    Zeimusyo4F,
    LiveHouse,
};
