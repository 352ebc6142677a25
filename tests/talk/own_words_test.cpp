// Boys and girls say the same in words of their own, which one reads in Japanese.
#include "combat/health.hpp"
#include "core/localize.hpp"
#include "inventory/item_sub.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "tests/events/visit.hpp"
#include "town/town_player.hpp"

// Takes one boy and one girl through the same four situations. Their own wording has to be heard
// and that of the other sex must not be.
TEST(OwnWords, AreSaidByBoysAndByGirls) {
    Visit town;
    auto& player = TownPlayer::now();
    auto& me = *player.m_CharacterStatus;
    SaveGameManager::FriendlyFire = false;
    town.add<SettingManager>()->BestFriendFollowMe = false;
    // The cases run in order on the same person, so each sets the liking or the hunger it depends
    // on and does not trust what the one before has left.
    struct { const char* when; std::function<void(Object& who)> happens; const char *boy, *girl; } const cases[] = {
        {"a friend's blow", [&](Object& who) { who.get<Health>()->Damage(1, {}, {}, 0, player.m_Character, {}); }, "おい、危ないだろ！やめろよ！", "ちょっと、危ないでしょ！"},
        {"an apology", [&](Object& who) {
             who.get<CharacterStatus>()->Likability[me.ID] = -1;
             town.ask(&who, "Apologize");
         }, "二度とするなよ！", "二度としないで！"},
        {"one lunch too many", [&](Object& who) {
             // With a hunger of 0 any food is too much. The bag is emptied first, so that the
             // Onigiri is the only thing there is to give.
             who.get<CharacterStatus>()->Hungry = 0;
             me.items.clear();
             me.items.add(ItemManager::Instance->Named({"Onigiri"})[0]);
             town.ask(&who, "Give");
             town.frames(3);
             tapAnswer(1);
             town.frames(3);
         }, "ハラいっぱいだ！", "おなかいっぱい！"},
        {"a long friendship", [&](Object& who) {
             auto& mind = *who.get<CharacterAI>();
             who.get<CharacterStatus>()->Likability[me.ID] = 300;
             // One check need not bring out the line, so it is made twelve times. The particles of
             // the last one are cleared before each.
             for (int i = 0; i < 12; i++) {
                 who.send("DestroyMoodParticles");
                 mind.CheckMoodParticle();
             }
         }, "お前は最高の友達だ！", "あなたといると最高に楽しい！"},
    };
    for (bool girl : {false, true}) {
        Ref<Object> who;
        // Takes the first pupil of the wanted sex who has a classroom and whom the player cannot
        // steer. Once who is set, later matches are passed over.
        for (auto& one : World::all<CharacterStatus>())
            if (!who && one->Sex == girl && StudentManager::GetClassroomFromID(one->ID) >= 0 && !TownPlayer::CanSteer(*one->object())) who = one->object();
        ASSERT_TRUE(who);
        for (auto& [when, happens, boys, girls] : cases) {
            town.go(who->position() + who->forward() * .9f, 12, .5f);
            happens(*who);
            // The place and the speaker are handed over with the words, so that a line is tied to
            // this person and not to somebody else in the town.
            auto said = [&](const char* words) { return TownTalk::now().WasSaid(words, who->position(), who); };
            EXPECT_TRUE(said(girl ? girls : boys) && !said(girl ? boys : girls)) << who->name() << " after " << when;
        }
    }
}
