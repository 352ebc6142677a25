#pragma once

/// What a character does where it stands.
enum class ActionMode {
    Stand, Sleep, Sit, Eat, Drink, Reserved5, ShakeHands, SwingDancing, None, TalkNoGestures, Talk1, LookAt,
    RotateToTarget, RotateToTargetRotation, SleepDiss, ChangeSwim, ChangeGym, ChangeDougi, ChangeKendou,
    ChangeKyudou, ChangeTaisougi, ChangeSoccer, ChangeBasket, ChangeTennis, ChangeBaseBall, ChangeVolleyball,
    ChangeKickBoxing, ChangeSchoolWear1, ChangeBallet, ObjVisible, ObjVisibleAll, ObjUnVisible, ObjUnVisibleAll,
    DanceRotate, ResetAbility, UnVisibleMe, PC01, PC02, PC03, RotateN, RotateE, RotateS, RotateW, KabanOku,
    KabanToru, ColliderOff, ItagakiRemoveKokugo, ItagakiRemoveEigo, ItagakiRemoveSugaku, ItagakiRemoveAll,
    BaskeDribble1, BaskeDribble2, BaskeDribble3, BaseBall1, BaseBall2, BaseBall3, Tennis1, Tennis2, Tennis3,
    GetGotoSchool, GetSchool, GetLunch, GetAfterSchool, VisibleMe, CheckAnkouClear, AnkouReset, AnkouCookSet,
    CheckEatKateika, SitNote, SitSleep, SitCheek, SitActionRandom, SitEatRandom, StopGenericAnime, Eat01, Eat02,
    Eat03, Eat04, Eat05, Eat_stand, Eat_standLoop, Drink_stand, Drink_standLoop, SearchHorse, ReadBook, RideHorse,
    SekkouzoPose, ChangeRikujo, GestureTalk1, BronzePose1, BronzePose2, Dancing, LookAtPlayer, TalkArmUp,
    TalkFrustrated, SetTargetPlayer, HoneoPose1, Ducking, CheckTrophy, Talk2HandsHip, TalkChangeAisatu, Danberu,
    ChangeAisatsu_AfterSchool, RotateN_Instant, RotateE_Instant, RotateS_Instant, RotateW_Instant, TakoyakiMake,
    Cha_Drink, BoxingShadow, BoxingSandbag, ChangeKyudo, PlayAnime, PlayAnimeUpper, Talk,
};
