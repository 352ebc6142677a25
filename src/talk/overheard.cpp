/*
 * Reads the talks between two from a table and answers for them by kind, member and line. Rows are
 * grouped by the name of their kind and keep the order of the file, so a row's place within its
 * group is its line number. What ChatManager says, counts and plays here all comes from that one
 * list, which is filled once and not changed afterwards.
 */
#include "core/localize.hpp"
#include "core/needs_text.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation/clip.hpp"
#include "platform/content/records.hpp"
#include "platform/list.hpp"
#include "platform/object.hpp"
#include "platform/registry.hpp"
#include "talk/chat_manager.hpp"

#include <map>

// The longer talks between two that one may listen to: content/Text/Overheard.tsv.

namespace {
struct Line {
    int         speaker;
    std::string text, gesture[2];                      // what each of the two plays meanwhile
};

const std::vector<Line>& linesOf(ConversationKind kind) {
    static const auto talks = [] {
        std::map<std::string, std::vector<Line>> all;
        Table::plain(CONTENT_FOLDER "/Text/Overheard.tsv").each(0, [&](auto& row) {
            // Nothing is kept of what these two calls return: the row is stored under the name as
            // text, and linesOf finds it again by enumName.
            enumNamed<ConversationKind>(row[0]);
            needsText(WordTable::Chat, row[2]);
            all[row[0]].push_back({oneOf(row[1], {"0", "1"}) == "1", row[2], {motionNamed(row[3]), motionNamed(row[4])}});
        });
        return all;
    }();
    // A kind without rows gets this shared empty list, since a reference must outlive the call.
    static const std::vector<Line> none;
    auto found = talks.find(enumName(kind));
    return found == talks.end() ? none : found->second;
}

const ReadAtStart table([] { linesOf({}); });

const Line* lineAt(ConversationKind kind, int line) {
    auto& lines = linesOf(kind);
    return line >= 0 && line < static_cast<int>(lines.size()) ? &lines[static_cast<size_t>(line)] : nullptr;
}

bool hasGestures(ConversationKind kind) {
    for (auto& line : linesOf(kind))
        if (!line.gesture[0].empty() || !line.gesture[1].empty()) return true;
    return false;
}
}

std::string ChatManager::GetConversation(ConversationKind kind, int member, int line) const {
    auto found = lineAt(kind, line);
    return found && found->speaker == member ? found->text : "";
}

// A kind without rows answers -1, not 0.
int ChatManager::GetConvLength(ConversationKind kind) const {
    int length = static_cast<int>(linesOf(kind).size());
    return length ? length : -1;
}

void ChatManager::SetGesture(Ref<Object> character, ConversationKind kind, int member, int line) {
    auto mind = character ? character->get<CharacterAI>() : Ref<CharacterAI>();
    auto found = lineAt(kind, line);
    // A talk that has no gestures at all leaves running whatever the character plays.
    if (!mind || !mind->m_RigidbodyCC || !found || !hasGestures(kind)) return;
    auto& gesture = found->gesture[member == 1];
    // In a talk with gestures an empty cell ends the one before, so it does not run on into this
    // line.
    if (gesture.empty()) mind->Plays.end();
    else mind->Plays = mind->m_RigidbodyCC->play({.upper = gesture, .walks = true});
}
