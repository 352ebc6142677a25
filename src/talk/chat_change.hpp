#pragma once
#include "platform/component.hpp"
#include "talk/conversation_kind.hpp"

#include <string>
#include <vector>

class CharacterStatus;
class ChatEvent;
class Collider;

/// Other greetings by time, money or visitor, lines that come in turn, and the character's part in a talk with a neighbour that
/// starts when the player comes near.
class ChatChange : public Component {
public:
    // ---- Greetings; the first that fits is said ----
    bool                     ForTime = false;
    std::vector<int>         ChangeTime;               ///< game seconds from which each of the next holds
    std::vector<std::string> strChangeTimeAisatu;
    bool        ForChild = false, ForCat = false, ForRich = false;
    std::string strAisatuForChild, strAisatuForCat;
    std::string strManyMoneyA, strManyMoneyB;          ///< to who has a million; to who has a hundred million, and then runs

    // ---- One line each time, or all in a row ----
    std::vector<std::string> MultipleChat;
    bool                     MultipleAutoChange = false;
    int                      MultipleIndex = -1;       ///< the one said last

    // ---- A talk with the neighbour ----
    bool             ForConversation = false;
    ConversationKind ctype = ConversationKind::None;
    int              ConvMemberNum = 0;                ///< 0 leads through it, 1 answers
    int              ConvLine = 0;
    bool             ConvStart = false;                ///< it runs

    Ref<ChatEvent>   m_ChatEvent;

    std::string CheckChange(Ref<Collider> visitor);    ///< the line instead of the greeting, empty for none
    std::string GetChatConvString(Ref<CharacterStatus> who);
    void        EndChatConv();
    void        DeepCopy(const ChatChange& other);     ///< what the other says, from its beginning

    void onWake() override;

private:
    std::string greetingByTime() const;
    std::string greetingFor(Object& visitor);
    std::string nextOfList();
    std::string talk(bool approached);
    bool        silent() const;
    void        endForBoth();

    void NextConversationLine();
    void NextMultipleChat();

    Ref<ChatChange> neighbour;                         // who takes part just now
    friend struct ChatChangeRegistration;
};
