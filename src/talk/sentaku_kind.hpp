/*
 * Names the subjects of the choice menus, so that a menu can be opened for one and
 * SentakuManager::Act can branch on it when the answer comes.
 */
#pragma once

/// What a choice menu is about.
enum class SentakuKind {
    // None comes first and is what a SentakuManager starts with.
    None, CarPartTimeJob, Talk1, SpeedUpDown, NekogamiFukkatu, RizivZivaScrubCollect, Onigoko, Goutou, Sushiya,
    UFOmission, IsyaFukkatu, OctopusMission, Illumination, EVcall, EVmove, Danro, BotangumiEnter, BotangumiExit1,
    BotangumiExit2, ChangeToMidnight, SwingSpeed, BoundBombMake, CharaEditPropsAllReset, JinjaSyogatsuMatsuri,
    CharaEditPropsSave, CharaEditPropsLoad, CharaEditDeleteMyProps, PropsDownloadCheck, CharaEditDeleteBookmark,
    DownloadAsset, ItemObjMake, ItemObjRemove, SongSelect, SegwayStart,
};
