// How popular the player is: a few people are asked each frame, and anew whenever somebody changes their mind.
#include "town/town_popularity.hpp"

#include "core/string_buffer.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "save/save_game_manager.hpp"
#include "town/roster.hpp"
#include "town/town_player.hpp"
#include "ui/canvas_info_manager.hpp"

// Adds up how much everybody likes the played character, in rounds spread over many calls.
// PopCalcBegin clears the counters and raises PopularityCalcFlag; PopularityCalc then moves
// PopularityCursor through the roster ids, and the call that reaches the last one lowers the flag
// and has ShowPopularity write the results and clear trophies. BestFriendObj keeps one list for
// each playable slot and outlives the rounds: PopularityCalc adds to it, PopCalcDelete takes out
// those who no longer belong.
constexpr int AskedPerFrame = 5, Pupils = 96;

struct Honour {
    float    popularity;
    TrophyID trophy;
};
// Negative bars are reached from above, positive ones from below. They are compared with the sum
// after its division by ten, so 100 here takes a total liking of 1000.
constexpr Honour honours[] = {
    {-100, TrophyID::LikeMinus100}, {-500, TrophyID::LikeMinus500}, {-1000, TrophyID::LikeMinus1000}, {100, TrophyID::LikePlus100},
    {200, TrophyID::LikePlus200},   {300, TrophyID::LikePlus300},   {400, TrophyID::LikePlus400},     {500, TrophyID::LikePlus500},
};

// Calling this in the middle of a round throws the partial sums away and starts again at the first
// id.
void TownPopularity::PopCalcBegin() {
    PopularitySum = 0;
    PopularityCursor = FriendCount = BestFriendCount = 0;
    PopularityCalcFlag = true;
}

static Ref<CharacterStatus> statusOf(const Ref<Object>& body) { return body ? body->get<CharacterStatus>() : Ref<CharacterStatus>(); }

// The six classes in their order, one roster id after the other.
static Ref<Object> pupil(int id) {
    auto school = StudentManager::Instance;
    if (!school) return {};
    const std::vector<Ref<Object>>* classes[] = {&school->Students1_1, &school->Students1_2, &school->Students2_1,
                                                 &school->Students2_2, &school->Students3_1, &school->Students3_2};
    // Ids start at 1: id 1 is the first seat of the first class. ClassSize must be at least 16, or
    // id 96 would point past the six classes.
    auto& room = *classes[(id - 1) / StudentManager::ClassSize];
    auto  seat = static_cast<size_t>((id - 1) % StudentManager::ClassSize);
    return seat < room.size() ? room[seat] : Ref<Object>();
}

// Nobody counts who has no character: only then does everybody count once.
static Ref<CharacterStatus> personWith(const TownPlayer& player, int id) {
    // Playable characters are looked up first, so their ids never reach the class lists or the
    // saves below. The one being played gives an empty result, and an unused pid of -1 matches
    // nobody.
    for (size_t i = 0; i < player.ChangeCharacter.size(); i++)
        if (i < player.pid.size() && player.pid[i] == id) return static_cast<int>(i) == player.m_CharaNum ? Ref<CharacterStatus>() : statusOf(player.ChangeCharacter[i]);
    if (id <= Pupils) return statusOf(pupil(id));
    auto saves = SaveGameManager::Instance;
    return saves ? saves->FindCharacterStatus(id, true) : Ref<CharacterStatus>();
}

void TownPopularity::PopularityCalc() {
    auto& player = TownPlayer::now();
    // Without a valid id the flag stays up and the round waits where it is; the id is also the
    // index into Likability below.
    if (!PopularityCalcFlag || !player.m_CharacterStatus || player.m_CharacterStatus->ID < 0) return;
    auto& best = BestFriendObj[static_cast<size_t>(player.m_CharaNum)].Objects;
    for (int i = 0; i < AskedPerFrame && PopularityCursor < Roster::MaxCharacter; i++) {
        // The cursor is raised before use, so ids run from 1 up to and including MaxCharacter. An
        // id without a person still uses up one of the five turns.
        auto person = personWith(player, ++PopularityCursor);
        if (!person || person == player.m_CharacterStatus) continue;
        int liking = person->Likability[player.m_CharacterStatus->ID];
        PopularitySum += static_cast<float>(liking);
        // The higher bar is tested first, so nobody is counted twice: by the default limits 70
        // makes a best friend, 30 to 69 a friend, and 29 adds to the sum alone.
        if (liking >= LikeBestFriend) {
            BestFriendCount++;
            if (!best.holds(person->object())) best.add(person->object());
        } else if (liking >= LikeFriend) FriendCount++;
    }
    if (PopularityCursor < Roster::MaxCharacter) return;

    PopularityCalcFlag = false;
    PopularityCursor = 0;
    PopularitySum = std::floor(PopularitySum) / 10;
    ShowPopularity();
}

void TownPopularity::ShowPopularity() {
    if (auto info = CanvasInfoManager::Instance) {
        if (info->Text_Pop) info->Text_Pop->text = std::to_string(std::lround(PopularitySum));
        if (info->Text_Friend) info->Text_Friend->text = std::to_string(FriendCount);
        if (info->Text_BestFriend) info->Text_BestFriend->text = std::to_string(BestFriendCount);
    }
    auto trophies = TrophyManager::Instance;
    if (!trophies) return;
    // No bar ends the loop, so -600 clears both -100 and -500. The unrounded value counts: a total
    // of 996 gives 99.6, which is shown as 100 but does not reach the bar of 100.
    for (auto& [popularity, trophy] : honours)
        if (popularity < 0 ? PopularitySum <= popularity : PopularitySum >= popularity) trophies->MissionClear(trophy);
}

void TownPopularity::PopCalcDelete() {
    auto& player = TownPlayer::now();
    // With no valid id the likings can't be read; then only bodies that are gone or have no status
    // are dropped.
    int me = player.m_CharacterStatus ? player.m_CharacterStatus->ID : -1;
    std::erase_if(BestFriendObj[static_cast<size_t>(player.m_CharaNum)].Objects.items(), [me](const Ref<Object>& body) {
        auto status = statusOf(body);
        return !status || (me >= 0 && status->Likability[me] < LikeBestFriend);
    });
}

int TownPopularity::GetBestFriendsCnt(bool recount) {
    if (recount) {
        PopCalcBegin();
        PopularityCalc();
    }
    return BestFriendCount;
}

void TownPopularity::RemoveBestFriendsBlush() {
    for (auto& one : at(BestFriendObj, TownPlayer::now().m_CharaNum).Objects)
        if (auto ai = one ? one->get<CharacterAI>() : Ref<CharacterAI>()) ai->RemoveBlushFace();
}
