#pragma once
#include "town/town_music.hpp"

/// How popular the player is: a few people are asked each frame, and anew whenever somebody changes their mind.
class TownPopularity : public TownSide<TownPopularity> {
public:
    static inline int LikeAcquaintance = 1, LikeFriend = 30, LikeCloseFriend = 50, LikeBestFriend = 70;

    bool  PopularityCalcFlag = false;
    float PopularitySum = 0;
    int   PopularityCursor = 0, FriendCount = 0, BestFriendCount = 0;
    std::array<TownMusic::ValueList, 6> BestFriendObj; ///< by playable slot

    void PopCalcBegin();
    void PopularityCalc();
    void PopCalcDelete();
    int  GetBestFriendsCnt(bool recount);
    void RemoveBestFriendsBlush();

private:
    void ShowPopularity();
};
