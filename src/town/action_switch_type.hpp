#pragma once

/// What the Action button does with the thing in reach.
enum class ActionSwitchType {
    SpeedChange, Illumi, EVcall, EVmove, Danro, BotangumiDungeonEnter, BotangumiDungeonExit1, BotangumiDungeonExit2,
    Botangumi_1F_Laser, Botangumi_2F_Laser, Syogatsu, SwingSpeed, BoundBombMake, BoundBallONOFF, CurtainOpen, PalaceDinner,
    RideHeli, BabyCar, Mikoshi, Bicycle, Tricycle, Pole, Tetsubou, BonDance, Wadaiko, Suikawari, Segway, DoorOpen, StairsOpen,
    DoorSwitchOpen, RotateHandleOnetime, KurumaIsu, tmp1, tmp2, Sanrinsya, Hikidasi, MicStand, Eguitar, Aguitar, Bass, Synthe,
    DJset, Drumset, DownloadAsset, ItemObjMake, SelectSong, ResLoad, Ukiwa,
};
