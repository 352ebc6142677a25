#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>
#include <vector>

class CharacterAI;
class CharacterStatus;
class ChatChange;
class Collider;
class LookAtIK;
class ShopEnterTrigger;

/// How a character speaks: greetings, cries, and bubbles over its head. All lines are keys of the word tables. Nobody switches it
/// off: only whoever has fallen is silent.
class ChatEvent : public Component {
public:
    static inline float CharsPerMouthUnit = 10;        ///< 5 in Japanese

    std::string str_Aisatu, DefaultAisatu, str_Thankyou, str_SitNearTalk, str_NGPlaceNear, str_HatePlayer = "Get away!", str_SentakuTitie,
        TalkOther;                                     ///< the extra option of its talk menu
    List<std::string> str_Damage{"AUGH!", "Ouch!!", "Gak!!", "Stop it!", "What the hell!?"};
    List<std::string> str_DamageHot{"ほあちゃっ！", "あちゃっあちゃっ！！", "ふひっ、燃えてるぅ！"};
    List<std::string> str_Attack, str_Die{"Ahhhhhhhh!"}, str_Info{""};
    bool  Like1OverAisatu = false, ForCatAtSchool = false, ForChildAtSchool = false, ForCat = false, ForChild = false, ForTime = false;
    bool  ShopMember = false, isIsya = false;
    bool  Gruff = false;                               ///< not even polite to customers
    bool  ComeNearTalk = false;                        ///< speaks when the player comes near
    bool  SitNearTalk = false, SitNearOrder = false, AllowAddOrder = false;
    bool  isCharacterSitSaw = false, isWaitSentaku = false, isDamaged = false, isDied = false, isSaw = false, isOrdered = false;
    float ChatOffsetY = 0.22f, distance = 4;
    double AisatuWait = 0;                             ///< on the world's clock: before then it greets nobody again
    List<std::string> Where, Roles;                    ///< of content/Text/Sayings.tsv: its place, else that it stands in; as whom it talks
    bool  AtWork = false;                              ///< and then only as that
    std::string m_EventSentaku, m_EventExitShop;       ///< called with the chosen option; when the player is back in the shop
    Ref<ShopEnterTrigger> ShopEnterINPoint;
    Ref<Object>           ChatTrm;                     ///< where the bubble hangs
    Ref<CharacterStatus>  m_CharacterStatus;
    Ref<LookAtIK>         m_LookAtIK;
    Ref<CharacterAI>      m_CharacterAI;
    Ref<ChatChange>       m_ChatChange;

    /// -1 for its own distance and for 5 seconds; an empty text takes the bubble away.
    void Chat(const std::string& text, float distance = -1, float seconds = -1, float offsetY = 0, bool moveMouth = true);
    void Aisatu(Ref<Collider> who);
    void OnSitNear();
    void OnDamage(Ref<Object> attacker, float amount, int damageType);
    void OnDie(Ref<Object> attacker);
    void CallItADay();                                 ///< it has won
    void LookAtCharacter(bool on, Ref<CharacterStatus> who);
    void LookAtPlayer(bool on);
    void LookAtFadeOutInvoke();
    void MouthTalkPlay(float seconds);
    void Reset();
    void ResetAisatu();
    void SetAisatu(const std::string& greeting);       ///< from now on
    void DeepCopy(Ref<ChatEvent> other);

    void onWake() override;
    void onStep() override;
    void onTriggerEnter(const Contact& visitor) override;
    void onTriggerLeave(const Contact& visitor) override;

    // ---- Lines that everybody shares ----
    static const std::vector<std::string> Aisatus;     ///< said on the way home

    static std::string GetChatZatudan(int row, int part);              ///< 0 opens, 1 replies, 2 may answer that
    static std::string GetChatZatudanWeather(int row);                 ///< in which it is said, as Sayings knows it
    static int         GetChatZatudanMax();
    static std::string GetChatHitorigoto(int row);
    static int         GetChatHitorigotoMax();

private:
    void LookAtOthers();
    void WatchShop();
    bool KnowsGuests() const;
    void Greet(Object& player, int liking);
    bool Greet(const std::string& own);                ///< whether it said a word
    bool SaysHelloAgain();                             ///< as before on this morning, afternoon or evening
    void Say(const std::string& line, float seconds = 15);

    std::string saidHello_;                            // and on which day
};
