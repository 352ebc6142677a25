/*
 * Fills a panel with one person's figures and holds game time still while it is open. ShowStatus
 * is the way in: it reads the person's CharacterStatus and Health, writes the texts, shows the
 * panel, marks the talk as waiting for a choice and stops time. onStep watches that mark; once it
 * is cleared, the panel closes and leads either back to the talk or to normal play. Names come
 * from the player's own typing first, then from the roster table.
 */
#include "people/status_manager.hpp"

#include "combat/health.hpp"
#include "core/localize.hpp"
#include "core/string_buffer.hpp"
#include "core/table_text_loader.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"
#include "town/town_talk.hpp"

static const Register<StatusManager> panel("StatusManager", [](Fields<StatusManager>& it) {
    it.field("textName", &StatusManager::textName); it.field("textClassroom", &StatusManager::textClassroom);
    it.field("textLife", &StatusManager::textLife); it.field("textMood", &StatusManager::textMood);
    it.field("textMoney", &StatusManager::textMoney); it.field("textCondition", &StatusManager::textCondition);
    it.field("textHungry", &StatusManager::textHungry); it.field("textIntelligence", &StatusManager::textIntelligence);
    it.field("textWantEat", &StatusManager::textWantEat); it.field("textArmStrength", &StatusManager::textArmStrength);
    it.field("textLegStrength", &StatusManager::textLegStrength); it.field("textLike", &StatusManager::textLike);
    it.field("textHate", &StatusManager::textHate); it.field("textRelationship", &StatusManager::textRelationship);
    it.field("textCharm", &StatusManager::textCharm); it.field("textRelationshipTitle", &StatusManager::textRelationshipTitle);
    it.field("textClasRoomTitle", &StatusManager::textClasRoomTitle); it.field("textCharmTitle", &StatusManager::textCharmTitle);
    it.field("TextNotSaved", &StatusManager::TextNotSaved);
});

namespace {
// Steps run from high to low and the first one reached wins, so their order matters. 0 is still a
// stranger, -1 to -10 is angry, -11 to -20 no longer speaks, and anything lower gets the last
// label. The labels are keys, which the caller translates.
std::string relationship(int like) {
    struct { int from; const char* label; } steps[] = {
        {TownPopularity::LikeBestFriend, "大親友"}, {TownPopularity::LikeCloseFriend, "親友"}, {TownPopularity::LikeFriend, "友人"},
        {TownPopularity::LikeAcquaintance, "知り合い"}, {0, "他人"}, {-10, "ぷんぷん怒っている"}, {-20, "口をきいてくれない"},
    };
    for (auto [from, label] : steps)
        if (like >= from) return label;
    return "そっとしておいてほしい";
}

/// As the table of names has it, in the current language; none for who is not in it.
std::string rosterName(int id) {
    // The table is loaded on first need and shared afterwards.
    if (TableTextLoader::SharedRows.empty()) TableTextLoader::LoadTabRowsShared("Text/CharacterNameList");
    auto& rows = TableTextLoader::SharedRows;
    // Numbers count from 1 and rows from 0: number 1 reads row 0, and number 0 has no name.
    if (id < 1 || id > static_cast<int>(rows.size())) return {};
    auto& row = rows[static_cast<size_t>(id) - 1];
    auto  column = static_cast<size_t>(Localize::CurrentLanguageKey);
    // A row without a column for the current language falls back to its first column.
    return column < row.size() ? row[column] : row.empty() ? "" : row[0];
}

std::string shortest(float value) { return StringBuffer().Append(value).ToString(); }
void write(Ref<Text> text, const std::string& words) { if (text) text->text = words; }

/// No heading stands over nothing.
void writeOrHide(Ref<Text> text, const std::string& words) {
    write(text, words);
    if (text && text->object()->parent()) text->object()->parent()->setActive(!words.empty());
}

/// 100 is well and has eaten; who is starving is half as fit.
int conditionOf(float life, int hungry) { return static_cast<int>(std::lround(100 * clamp01(life) * (1 - static_cast<float>(std::clamp(hungry, 0, 100)) / 200))); }
}

// Instance is set before the panel hides itself, so that others can still reach it to open it.
void StatusManager::onWake() {
    Instance = this;
    object()->setActive(false);
}

// A typed name wins over the table. Without a roster number, or with one the table lacks, the
// record's Name is looked up as a key.
std::string StatusManager::GetName(Ref<CharacterStatus> record) {
    if (record->NameChange) return record->Name;
    std::string name = record->ID == -1 ? "" : rosterName(record->ID);
    return name.empty() ? Localize::FindName(record->Name) : name;
}

// Likability knows people by number only, so a typed name has to be searched for among the bodies
// the player can change to. Everybody else gets the table's name, or an empty one if it has none.
std::string StatusManager::GetPlayerNameFromIDnum(int id) const {
    if (TownPlayer::here())
        for (auto& body : TownPlayer::now().ChangeCharacter) {
            auto player = body ? body->get<CharacterStatus>() : nullptr;
            if (player && player->ID == id && player->NameChange) return player->Name;
        }
    return rosterName(id);
}

// The body must have a CharacterStatus. Health may be absent: the record's HP is shown then, and
// the condition counts life as full.
void StatusManager::ShowStatus(Ref<Object> body) {
    auto who = body->get<CharacterStatus>();
    auto town = TownTalk::here();
    auto health = body->get<Health>();
    auto room = StudentManager::GetClassroomStringFromClassNum(who->ClassRoom);
    write(textName, GetName(who));
    write(textClassroom, room);
    show(textClasRoomTitle, !room.empty());
    write(textLife, std::to_string(health ? static_cast<int>(health->m_CurrentHealth) : who->HP));
    write(textMood, std::to_string(who->isMood));
    write(textMoney, "￥" + std::to_string(who->Money));
    // Writes the result back into the record as well. Half the health and a hunger of 40 give 100
    // * 0.5 * 0.8 = 40.
    who->Condition = conditionOf(health ? health->m_CurrentHealth / health->m_MaxHealth : 1, who->Hungry);
    write(textCondition, std::to_string(who->Condition));
    write(textHungry, std::to_string(who->Hungry));
    write(textIntelligence, shortest(who->Intelligence));
    write(textArmStrength, shortest(who->ArmStrength));
    write(textLegStrength, shortest(who->LegStrength));
    writeOrHide(textWantEat, Localize::FindKey(who->WantEat));

    auto player = town ? TownPlayer::now().m_CharacterStatus : nullptr;
    // Nobody has a relationship with themselves, so the heading goes when the player looks at
    // their own figures.
    bool other = player && player != who;
    show(textRelationshipTitle, other);
    // The player's number is the index into the list of the person shown: this is how much that
    // person likes the player, not the reverse. The range check keeps out -1.
    if (other && player->ID >= 0 && player->ID < who->Likability.size())
        write(textRelationship, Localize::FindKey(relationship(who->Likability[player->ID])));
    showFeelings(*who);
    showCharms(*who);
    show(TextNotSaved, who->ID == -1);

    object()->setActive(true);
    if (town) {
        town->ChoiceSentakusi = -1;
        // onStep closes the panel as soon as this is false, so it has to be set whenever the panel
        // opens.
        town->isWaitingSentaku = true;
    }
    Time::setScale(0);
}

// Both searches start at 0, so only a liking above 0 can be the most and only one below 0 the
// least. On a tie the lower number stays: with 300 for both 5 and 9, 5 is named.
void StatusManager::showFeelings(const CharacterStatus& who) {
    int loved = 0, hated = 0, most = 0, least = 0;
    for (int id = 0; id < who.Likability.size(); id++) {
        int like = who.Likability[id];
        if (like > most) most = like, loved = id;
        if (like < least) least = like, hated = id;
    }
    // The favourite must reach best friend, while a dislike of -1 is enough for the line below. An
    // index of 0 means that nobody was found.
    writeOrHide(textLike, loved >= 1 && most >= TownPopularity::LikeBestFriend ? GetPlayerNameFromIDnum(loved) : "");
    writeOrHide(textHate, hated >= 1 ? GetPlayerNameFromIDnum(hated) : "");
}

// The clock is not asked here: a charm is listed as long as its end is above 0 and TimeCharmON
// holds. With only the barrier set, the line is its translated label in brackets.
void StatusManager::showCharms(const CharacterStatus& who) {
    show(textCharmTitle, who.TimeCharmON);
    struct { int ends; const char* label; } charms[] = {
        {who.TimeCharmRecoverUp, "回復量増加"}, {who.TimeCharmLikabilityUp, "好感度増加"}, {who.TimeCharmDamageDown, "ダメージ減"}, {who.TimeCharmBarrier, "バリア"},
    };
    StringBuffer line(32);
    for (auto [ends, label] : charms)
        if (who.TimeCharmON && ends > 0) line.Append("[").Append(Localize::FindKey(label)).Append("]");
    write(textCharm, line.ToString());
}

void StatusManager::onStep() {
    if (!TownTalk::here() || TownTalk::now().isWaitingSentaku) return;
    object()->setActive(false);
    // Reads and clears the flag in one go, so the next closing does not return to a talk by
    // mistake. On this path time is not restarted here.
    if (std::exchange(BackToTalk, false)) return TownTalk::now().ShowTalk();
    RestoreControls();
}

// Undoes the stopped time of ShowStatus and brings the controls back, if there are menus.
void StatusManager::RestoreControls() {
    Time::setScale(1);
    if (TownMenus::here()) TownMenus::now().SousaCanvasActive(true);
}
