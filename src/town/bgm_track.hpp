#pragma once

/// The background music that time, place and events choose from.
enum class BGMTrack {
    None, main_Morning, main_Afternoon, main_AfterShool, main4, main5, Yuenchi, Battle1, BattleUFO, BattleUFOmissionA,
    BattleUFOmissionB, Mizuumi, Scrub, Xmas1, Xmas2, BotangumiInside, BotangumiInsideBoss, Matsuri, LiveHouse, Race,
};
