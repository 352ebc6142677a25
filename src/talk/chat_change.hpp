#pragma once
#include "platform/component.hpp"
#include "talk/conversation_kind.hpp"

#include <string>
#include <vector>

class CharacterStatus;
class ChatEvent;
class Collider;

/// Other greetings by time, money or visitor, and the character's part in a scripted conversation.
class ChatChange : public Component {
public:
    bool ForTime = false, ForChild = false, ForCat = false, ForRich = false, ForConversation = false, MultipleAutoChange = false;
    std::vector<int>         ChangeTime;               ///< game seconds
    std::vector<std::string> strChangeTimeAisatu, MultipleChat;
    std::string              strAisatuForChild, strAisatuForCat, strManyMoneyA, strManyMoneyB;
    int              MultipleIndex = -1, ConvMemberNum = 0, ConvLine = 0;
    ConversationKind ctype = ConversationKind::None;
    bool             ConvStart = false;
    Ref<ChatEvent>   m_ChatEvent;

    std::string CheckChange(Ref<Collider> who);        ///< the line instead of the greeting, empty for none
    std::string GetChatConvString(Ref<CharacterStatus> who);
    void        EndChatConv();
};
