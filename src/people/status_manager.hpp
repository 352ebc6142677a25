#pragma once
#include "platform/component.hpp"

#include <string>

class CharacterStatus;
class Text;

/// The panel that shows how somebody is doing. The game waits meanwhile.
class StatusManager : public Component {
public:
    static inline Ref<StatusManager> Instance;

    Ref<Text>   textName, textClassroom, textLife, textMood, textMoney, textCondition, textHungry, textIntelligence, textWantEat,
        textArmStrength, textLegStrength, textLike, textHate, textRelationship, textCharm;
    Ref<Object> textRelationshipTitle, textClasRoomTitle, textCharmTitle, TextNotSaved;

    void ShowStatus(Ref<Object> body);
    bool BackToTalk = false;                           ///< closed, it leads back to the talk that it was opened from
    void RestoreControls();

    static std::string GetName(Ref<CharacterStatus> record);           ///< as players read it
    std::string        GetPlayerNameFromIDnum(int id) const;

    void onWake() override;
    void onStep() override;

private:
    void showFeelings(const CharacterStatus& who);
    void showCharms(const CharacterStatus& who);
};
