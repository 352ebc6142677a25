#pragma once
#include "platform/component.hpp"
#include "talk/conversation_kind.hpp"

#include <string>

/// Lines for meals, for cats and children, and whole conversations.
class ChatManager : public Component {
public:
    static inline Ref<ChatManager> Instance;
    static inline float JimakuCnt = 0, JimakuTime = 0; ///< the subtitle's clock

    Ref<Object> Jimaku;

    static std::string GetEatGood(int sex);
    static std::string GetEatBad(int sex);
    static std::string GetEatNotBad(int sex);
    static std::string GetDrinkGood(int sex);
    std::string GetAisatuCat(int sex) const;
    std::string GetAisatuChild(int sex) const;
    std::string GetConversation(ConversationKind kind, int member, int line) const;
    int         GetConvLength(ConversationKind kind) const;            ///< -1 if it has no lines
    void        SetGesture(Ref<Object> character, ConversationKind kind, int member, int line);

    void onWake() override { Instance = this; }
};
