#pragma once
#include "people/abilities/character_height_type.hpp"
#include "platform/component.hpp"

#include <string>

enum class DancePose { Stand1, Sit1 };

/// Lets an animal stand up and dance as people do. As itself it answers with its voice.
class DanceGeneric : public Component {
public:
    std::string HumanoidAvatar;                        ///< the skeleton it borrows; none: it stays an animal
    float HumanoidColHeight = 0, HumanoidColYpos = 0;
    CharacterHeightTypeID OriginalSitID = CharacterHeightTypeID::Small2, HumanoidSitID = CharacterHeightTypeID::Small1;

    bool CheckHumanoid() const;
    void ChangeHumanoid();
    void ChangeHumanoidCol();
    void ResetAvatar();
    void AnimeStart(const std::string& stateName);
    void Naku(DancePose pose);

    void onStart() override;

private:
    void  fit(float height, float centre);
    void  borrow(const std::string& skeleton);
    std::string ownSkeleton_;
    float ownHeight_ = 0, ownCentre_ = 0, ownRadius_ = 0;
};
