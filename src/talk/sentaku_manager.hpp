#pragma once
#include "platform/component.hpp"
#include "talk/sentaku_kind.hpp"

#include <string>
#include <vector>

/// Asks the player to choose, and does what was chosen.
class SentakuManager : public Component {
public:
    static inline Ref<SentakuManager> Instance;

    SentakuKind sentaku = SentakuKind::None;
    Ref<Object> EventChara;                            ///< who offered the choice
    Ref<Object> EventObj;                              ///< what offered it
    int         SentakuKingaku = 0;                    ///< the doctor's price

    void ShowSentaku(SentakuKind kind, const std::string& title, const std::vector<std::string>& options, Ref<Object> character);
    void AskForNight();
    void GotoBotangumiInside();

    void NekogamiFukkatuInvoke();
    void IsyaFukkatuInvoke();
    void ScrubCollectNotice();

    void onWake() override;
    void onStep() override;

private:
    void Act(int option);
    void Answer(int option);                           ///< to what the player has said
    void PromiseToWait();
    void LookForScrubs();
    void MindTheShop(int option);                      ///< a small job for who has no money
    void PayForRevival(int option, int price, const char* revival);
    void PutDown();
};
