#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>

class CharacterStatus;
class Text;
enum class SentakuKind;

/// The menu of what to say to, ask of or do with the person in front.
class TalkManager : public Component {
public:
    static inline Ref<TalkManager> Instance;

    Ref<CharacterStatus> m_CharacterStatus, PartnerStatus;
    Ref<Object> PartnerObj, OtherButton, ByebyeButton, ChangeClothButton, CharaEditButton, GetoffButton;
    Ref<Text>   TitleTxt, OtherText, GetoffText;
    bool        KeepControlsOff = false;               ///< the option has opened another screen
    std::string OtherKey;                              ///< the partner's extra service
    List<std::string> TalkList;                        ///< the topics offered last, as keys

    void SetTitle(Ref<Object> character);
    void SetByebye(bool on);
    void SetChangeCloth(bool on);
    void SetCharaEdit(bool on);
    void SetNear(bool on);                             ///< a hug, hand in hand: not with grown-ups whom one hardly knows
    void SetCarry(bool on);
    void SetOther(const std::string& caption);
    void HideOther();
    void SetGetoff(const std::string& caption);
    void HideGetoff();

    bool IsSittingChara(Ref<CharacterStatus> who) const;
    void StandUp(Ref<CharacterStatus> who);
    std::string ChatRandomKidding() const;
    void ClothReset(Ref<Object> body);
    void GetoffPartner();
    void OnAllowGameplayInputTPC();                    ///< the player may move again
    void HoldHandsInvoke();
    void GiveAnime(Ref<CharacterStatus> giver, Ref<CharacterStatus> receiver);

    void onWake() override { Instance = this; }
    void onStep() override;

private:
    // The options, by their numbers
    void Act(int option);
    void Hello();
    void Comeon();
    void Give();
    void Apologize();
    void Wait();
    void Status();
    void Other();
    void Carry();
    void Byebye();
    void HoldHands();
    void Hug();
    void Talk();

    void Heal(int price);
    void AskToRevive(SentakuKind kind, float radius);
    void Ask(SentakuKind kind, const std::string& title);
    int  Liking() const;                               ///< of the partner for the player
    void LookAtEachOther();
    void PauseInput(float seconds);
};
