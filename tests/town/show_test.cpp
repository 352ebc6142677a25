// From the microphone's prompt to the last beat, as a player goes.
#include "core/localize.hpp"
#include "looks/dressing.hpp"
#include "looks/markers.hpp"
#include "music/beat_player.hpp"
#include "music/live_music_manager.hpp"
#include "npc/character_ai.hpp"
#include "online/song_dl_trigger.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/lip_sync_script.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "start/runtime_initializer.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "tests/test_world.hpp"
#include "town/town_menus.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "town/town_warps.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

namespace {
// Begins with the player already at the song prompt. The helpers that look for people search the
// town anew at each call, so their answers hold for that moment; me, stand and show are taken
// once, and whoever changes the singer must set me again.
struct Evening {
    // Declared first, so it is built before the references below and outlives them when the test
    // ends.
    TestWorld           town{"18:20"};
    Ref<Object>         me, stand;
    Ref<LiveMusicManager> show;

    explicit Evening(LanguageKey language) {
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load("Hollowmere");
        town.frames(5);
        Localize::CurrentLanguageKey = language;
        me = TownPlayer::now().m_Character;
        show = TownMusic::now().mLiveMusicManager;
        Vec3 hall = World::find("Live_Floor_1")->position();
        // Keeps the trigger nearest to the hall's floor. The empty stand is asked about first, so
        // no distance is measured from nothing; of two equally near, the earlier stays.
        for (auto& one : World::all<SongDLTrigger>())
            if (!stand || distance(one->object()->position(), hall) < distance(stand->position(), hall)) stand = one->object();
        put(me, 0);
        town.run(0.5f);
    }
    // Counts aside along the stand's own right, so 0.8 and -0.8 are two places 1.6 apart with the
    // singer between them, all turned the same way.
    void put(const Ref<Object>& who, float aside) const {
        auto motor = who->get<RigidbodyCharacterController>();
        motor->SetPosition(stand->position() + stand->right() * aside + Up * 0.05f);
        motor->SetRotation(stand->rotation());
    }
    // Part of a name is enough. Whoever it is gets switched on and has 0.3 seconds before
    // DefendStart ties them to the player, and is put in place last. With no match the answer is
    // empty, so the caller has to check it.
    Ref<CharacterAI> friendNamed(const std::string& name, float aside) {
        for (auto& one : World::all<CharacterAI>(true)) {
            if (one->name().find(name) == std::string::npos) continue;
            one->object()->setActive(true);
            town.run(0.3f);
            one->DefendStart(me, true, true);
            put(one->object(), aside);
            return one;
        }
        return {};
    }
    // Held for two frames and released for two, so that the next call counts as a new press.
    void action() {
        TouchControls::keyDown("E");
        town.frames(2);
        TouchControls::keyUp("E");
        town.frames(2);
    }
    void sing(size_t song) {
        action();
        auto menu = TownTalk::now().m_CanvasCommand->inChildren<SentakusiCommandManager>(true);
        ASSERT_TRUE(TownTalk::now().m_CanvasCommand->active()) << "the songs are offered";
        menu->Sentakusi.at(song)->click();
        town.frames(3);
    }
    const std::string& line() const { return show->m_Text->text; }
    // Tells a listener by an AI that is switched off. The band keeps theirs on during a song and
    // is not counted; the singer is left out by hand, and so is whoever stands 13 or more away.
    std::vector<Ref<CharacterAI>> guests() const {
        std::vector<Ref<CharacterAI>> all;
        for (auto& who : World::all<CharacterAI>())
            if (!who->enabled() && who->object() != me.get() && distance(who->object()->position(), me->position()) < 13) all.push_back(who);
        return all;
    }
    Ref<CharacterAI> guest() const {
        auto all = guests();
        return all.empty() ? nullptr : all[0];
    }
    /// Who has come with a guitar or drumsticks of their own.
    std::vector<Ref<CharacterAI>> band() const {
        std::vector<Ref<CharacterAI>> all;
        for (auto& who : World::all<CharacterAI>()) {
            auto& body = *who->object();
            // The instrument may hang in either of two places. Having it is not enough: Plays must
            // be going on as well, so a band that has stopped is not found.
            bool  holds = body.inChildren<ItemEquipHandL>() || body.inChildren<ItemEquipLowerBody>();
            if (holds && who->Plays.goesOn() && distance(body.position(), me->position()) < 10) all.push_back(who);
        }
        return all;
    }
    // Somebody without the ability counts as not playing, so the caller needs no check of their
    // own.
    static bool plays(const Ref<CharacterAI>& who) {
        auto holds = who->object()->get<SegwayRide>();
        return holds && holds->IsActive();
    }
};
}

TEST(Show, IsTheirsFromTheFirstBeatToTheLast) {
    Evening evening(LanguageKey::Japanese);
    auto& town = evening.town;
    auto drummer = evening.friendNamed("Haruto Kuwabara", 0.8f), guitarist = evening.friendNamed("Hina Tsuruga", -0.8f);
    ASSERT_TRUE(drummer && guitarist);
    ASSERT_TRUE(town.runUntil([&] { return evening.band().size() >= 2; }, 10)) << "the hall has a band of its own";
    auto band = evening.band();
    // From here band() would find none of them. That it gives the same list after ten seconds of
    // the song shows that they have taken up playing again.
    for (auto& one : band) one->Plays.end();           // a gesture while they chat
    auto hat = Dressing::ChangeHairAcce(evening.me, 19), glasses = Dressing::ChangeGlasses(evening.me, 3);
    auto lamps = [&] {
        auto& lit = evening.show->LightMates;
        return std::array{lit[0]->colour(), lit[1]->colour()};
    };
    auto dark = lamps();
    evening.sing(0);
    EXPECT_TRUE(evening.show->enabled());
    EXPECT_EQ(evening.line(), "桜の道、7時21分");

    int cheers = 0, sings = 0;
    // Looks once a second. A mouth may be shut just then, so more than two of the ten looks are
    // enough; a cheer that lasts over two looks counts twice, so no exact number is asked for.
    for (int second = 0; second < 10; second++) {
        town.run(1);
        sings += !evening.me->get<LipSyncScript>()->GetNowMouth().empty();
        for (auto& voice : World::all<SoundSource>()) {
            if (!voice->clip || !voice->clip->name.starts_with("Cheer.")) continue;
            // The voice is taken to be that of the nearest guest, whose Sex then decides the clip:
            // 1 for the girl's, anything else for the boy's.
            auto guests = evening.guests();
            auto who = *std::ranges::min_element(guests, {}, [&](auto& one) { return distance(one->object()->position(), voice->object()->position()); });
            EXPECT_EQ(voice->clip->name, who->m_CharacterStatus->Sex == 1 ? "Cheer.Girl" : "Cheer.Boy") << who->name();
            cheers++;
        }
    }
    EXPECT_GT(cheers, 0);
    EXPECT_GT(sings, 2) << "with her mouth open";
    EXPECT_EQ(evening.line(), "となりを歩く 花びらと");
    EXPECT_TRUE(Evening::plays(drummer) && Evening::plays(guitarist)) << "friends with instruments join in";
    EXPECT_EQ(evening.band(), band) << "and nobody puts the sticks down to cheer";
    for (auto& one : band) EXPECT_TRUE(one->enabled()) << one->name();
    for (auto& worn : {hat, glasses}) EXPECT_TRUE(worn && worn->active() && worn->inChildren<Renderer>(true)->enabled());
    EXPECT_GE(evening.guests().size(), 8u);
    for (auto& who : evening.guests()) {
        EXPECT_TRUE(who->Mesh->active()) << who->name() << " is seen";
        // Heights are dropped, so a raised stage makes no difference. Above .7 means facing within
        // about 45 degrees of the singer.
        EXPECT_GT(dot(who->object()->forward(), normalised(flat(evening.me->position() - who->object()->position()))), .7f) << who->name() << " looks at the stage";
    }

    auto song = evening.show->m_Music->object()->get<SoundSource>();
    TownMenus::now().ShowGameSetting();
    town.frames(2);
    EXPECT_FALSE(song->playing()) << "a menu holds the song as it holds the singer";
    TownMenus::now().SettingBack();
    town.frames(2);
    EXPECT_TRUE(song->playing() && !song->mute);

    // Jumps ahead to spare the wait. No frame runs between this and the two counts below, so
    // nobody clapping and five waving is still the state from during the song.
    song->setTime(120);
    auto clap = [&] { return std::ranges::count_if(evening.guests(), [](auto& who) { return who->m_Animator->is("applause01_boy"); }); };
    auto wave = [&] { return std::ranges::count_if(evening.guests(), [](auto& who) { return bool(who->object()->template inChildren<ItemEquipHandR>()); }); };
    EXPECT_EQ(clap(), 0);
    EXPECT_GE(wave(), 5) << "with glow sticks";
    ASSERT_TRUE(town.runUntil([&] { return clap() >= 8; }, 10)) << "they are seen clapping, too";
    EXPECT_NE(lamps(), dark);
    EXPECT_EQ(wave(), 0);
    EXPECT_EQ(evening.line(), "") << "nobody sings any more";
    // The show stays enabled through the applause and ends by itself, which is why the empty line
    // could be seen while it still ran.
    ASSERT_TRUE(town.runUntil([&] { return !evening.show->enabled(); }, 6)) << "the song is over, and the applause";
    town.run(1);
    EXPECT_EQ(evening.line(), "");
    EXPECT_EQ(lamps(), dark) << "and the stage is as it was";
    EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, BGMTrack::LiveHouse) << "the hall's own music is back";
    evening.action();
    town.run(1);
    EXPECT_FALSE(Evening::plays(drummer) || Evening::plays(guitarist)) << "they come along";
    Vec3  before = evening.me->position();
    float gone = 0;
    // The larger distance is kept: if W leads 2 away and S back to the start, the distances are 2
    // and 0, and the last alone would say that nobody moved.
    for (const char* way : {"W", "S"}) {               // friends may stand in one
        TouchControls::keyDown(way);
        town.run(1);
        TouchControls::keyUp(way);
        gone = std::max(gone, distance(evening.me->position(), before));
    }
    EXPECT_GT(gone, 0.5f) << "and the singer walks on";
}

// Breaks a song off after three seconds in two ways and asks the same of both. One evening serves
// both, so the second case starts from what the first has left behind.
TEST(Show, EndsHoweverItEnds) {
    Evening evening(LanguageKey::English);
    struct { const char* how; std::function<void()> end; int singer; const char* line; } cases[] = {
        {"the singer steps down", [&] { evening.action(); }, 1, "The cherry road is still asleep"},
        {"the singer is called away", [&] { TownWarps::now().Warp(World::find("School_Gate")); }, 0, "Run Before the Bell"},          // each begins with their own
    };
    auto guitarist = evening.friendNamed("Hina Tsuruga", -0.8f);
    ASSERT_TRUE(guitarist);
    for (auto& [how, end, singer, line] : cases) {
        // The body changes with the character, so me is read again afterwards, and the friend is
        // tied to the new singer before both are put in place.
        TownPlayer::now().ChangeSelectCharacter(singer, true);
        evening.town.run(.5f);
        evening.me = TownPlayer::now().m_Character;
        guitarist->DefendStart(evening.me, true, true);
        evening.put(evening.me, 0);
        evening.put(guitarist->object(), -0.8f);
        evening.town.run(1);
        evening.show->m_Music->volume = 0.35f;         // as for who last went out of the live house
        evening.sing(0);
        evening.town.run(3);
        // Would still be 0.35 if the show played at whatever volume it found.
        EXPECT_EQ(evening.show->m_Music->volume, 1) << how;
        ASSERT_TRUE(evening.show->enabled()) << how;
        EXPECT_EQ(evening.line(), line) << how;
        // Kept from here on, since guests() finds people by their switched-off AI and would lose
        // this one as soon as they are free again.
        auto guest = evening.guest();
        ASSERT_TRUE(guest) << how;
        EXPECT_TRUE(Evening::plays(guitarist)) << how;
        // Gives the ending something to undo: the singer's Speed must be exactly 1 half a second
        // after end().
        evening.show->SetVocalSpeed(1.2f);             // as some songs do
        end();
        evening.town.run(0.5f);
        EXPECT_FALSE(evening.show->enabled()) << how;
        EXPECT_EQ(evening.line(), "") << how;
        EXPECT_GT(guitarist->m_Animator->Speed, 0.5f) << how << ": nobody stands frozen";
        EXPECT_TRUE(guest->enabled()) << how << ": guests go on with their day";
        EXPECT_FALSE(evening.me->get<LipSyncScript>()) << how;
        EXPECT_EQ(evening.me->get<Animator>()->Speed, 1) << how;
    }
}
