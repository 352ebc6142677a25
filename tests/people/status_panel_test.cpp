#include "core/localize.hpp"
#include "people/status_manager.hpp"
#include "platform/ui/images.hpp"
#include "tests/people/person.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

namespace {
struct Panel {
    TestWorld            town;
    Ref<SystemManager>   clock = clockOnly(town);
    Ref<StatusManager>   page = town.make<StatusManager>("Interface/Status");
    Ref<CharacterStatus> player = somebody(8), other = somebody(4);

    Panel() {
        Localize::CurrentLanguageKey = LanguageKey::Japanese;
        town.frames(1);
        TownPlayer::now().m_CharacterStatus = player;
    }
    ~Panel() { Localize::CurrentLanguageKey = LanguageKey::English; }
};
}

TEST(StatusPanel, NamesARelationshipAndNobodyIsThreatened) {
    Panel panel;
    EXPECT_FALSE(panel.page->object()->active());
    struct { int like; const char* label; } cases[] = {
        {70, "大親友"}, {50, "親友"}, {30, "友人"}, {29, "知り合い"}, {0, "他人"}, {-10, "ぷんぷん怒っている"},
        {-11, "口をきいてくれない"}, {-21, "そっとしておいてほしい"},
    };
    for (auto [like, label] : cases) {
        panel.other->Likability[8] = static_cast<int16_t>(like);
        panel.page->ShowStatus(panel.other->object());
        EXPECT_EQ(panel.page->textRelationship->text, label) << like;
    }
    EXPECT_TRUE(panel.page->object()->active());
    TownTalk::now().isWaitingSentaku = false;
    panel.town.frames(1);
    EXPECT_FALSE(panel.page->object()->active());
}

TEST(StatusPanel, KnowsEverybodysName) {
    Panel panel;
    struct { int id; const char* own; bool typed; const char* shown; } cases[] = {
        {4, "Mio Hatakeda", false, "はたけだ みお"}, {4, "Mimi", true, "Mimi"},
        {0, "Nobody Yet", false, "Nobody Yet"},  {150, "Beyond", false, "Beyond"}, {-1, "Passer-by", false, "Passer-by"},
    };
    for (auto [id, own, typed, shown] : cases) {
        panel.other->ID = id;
        panel.other->Name = own;
        panel.other->NameChange = typed;
        EXPECT_EQ(StatusManager::GetName(panel.other), shown) << id;
    }
}

TEST(StatusPanel, HasEachNumberInItsPlace) {
    Panel panel;
    auto& who = *panel.other;
    who.isMood = 11;
    who.Money = 12;
    who.Hungry = 13;
    who.Intelligence = 14;
    who.ArmStrength = 15;
    who.LegStrength = 16;
    panel.page->ShowStatus(who.object());
    struct { Ref<Text> place; const char *label, *number; } const numbers[] = {
        {panel.page->textMood, "Mood", "11"}, {panel.page->textMoney, "Money", "￥12"}, {panel.page->textHungry, "Hunger", "13"},
        {panel.page->textIntelligence, "Intelligence", "14"}, {panel.page->textArmStrength, "Arm strength", "15"}, {panel.page->textLegStrength, "Leg strength", "16"}};
    for (auto& [place, label, number] : numbers) {
        EXPECT_EQ(place->text, number) << label;
        EXPECT_EQ(place->object()->parent()->find("Label")->get<Text>()->text, label);
    }
}
