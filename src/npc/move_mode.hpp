#pragma once

/// What moves a character now. Chase, Attack, Defend and Runaway count as busy.
enum class MoveMode {
    None, Idle, Sleep, Die, Seach, Chase, Attack, Goto, Defend, Guard, PathMotion, Return, Action, Itagaki,
    Reserved14, SitMySeat, Runaway, GotoSeatAuto, Pannic, Stop, GotoHome, GotoClub, SitClubSeat,
};
