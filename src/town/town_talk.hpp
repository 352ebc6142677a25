#pragma once
#include "platform/physics.hpp"
#include "town/town_side.hpp"

#include <array>
#include <string>
#include <vector>

class ChatHP_UI;
class Object;
class ShoppingTrigger;
enum class SentakuKind;

/// Whom the player can talk to, the talk menu, choices, and the bubbles over people's heads.
class TownTalk : public TownSide<TownTalk> {
public:
    int   ChoiceSentakusi = -1;                        ///< the chosen option, -1 while none is
    bool  isWaitingSentaku = false;
    float TalkProbeRadius = 0.3f;
    float TalkButtonGrace = 0;                         ///< seconds for which Talk stays after the partner left
    Ref<ShoppingTrigger> m_ShoppingTrigger;
    Ref<Object> m_ShopCharacter;
    RayHit   ProbeHit;
    uint32_t PlayerLayerMask = 0, RagdollLayerMask = 0;
    bool     WasMoving = true;
    Ref<Object> m_CanvasTalk, m_CanvasCommand, ChatFukidasiBase;
    std::array<Ref<ChatHP_UI>, 10> ChatBubbles;

    void ShowTalk();
    void HideTalk();
    void ReleaseTalkPartner();
    void SetTalkCnt(float seconds);
    void ShowSentakusi(const std::string& title, const std::vector<std::string>& options, Ref<Object> eventCharacter,
                       Ref<Object> eventObject, SentakuKind kind);
    void HideSentakusi();
    void ChatNewText(Ref<Object> character, const std::string& text, float height, float distance, float seconds, Ref<Object> anchor);
    void HideChatFromCharacter(Ref<Object> character);
    bool WasSaid(const std::string& text, Vec3 here, const Ref<Object>& by = {}) const;    ///< within earshot and a quarter of an hour, by anybody
    double SinceSaid(const std::string& text) const;   ///< seconds; much where nobody remembers it
    const std::vector<Ref<Object>>& HeadsAround();                                          ///< of all who stand near the player
    bool TalksWithPlayer(const Ref<Object>& who) const;                                     ///< the last to do so, and the player
    void SetChatSize(int fontSize);
    void ShowChatLifeBar(bool show);
    int  SearchRagdoll(Ref<Object> centre, bool revive, bool includeCarried, float radius);

protected:
    void TalkProbe();
    void RagdollProbe();

private:
    /// What the player could hear.
    struct Said {
        std::string text;
        Vec3        at;
        Ref<Object> by;
        double      when;
    };
    std::vector<Said> said_;
    std::vector<Ref<Object>> heads_;
    int headsFoundAt_ = -1000;                         // the frame

    void          remember(const std::string& text, Object& by);
    Ref<ChatHP_UI> bubbleFor(const Ref<Object>& who);
};
