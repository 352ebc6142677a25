#pragma once
#include "characters/cloth_type.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"

#include <map>
#include <string>
#include <vector>

class CharacterStatus;

/// Changes people's clothes: every outfit is a body of its own, so the person moves to another body.
class CharacterBaseManager : public Component {
public:
    static inline Ref<CharacterBaseManager> Instance;
    static inline std::vector<Ref<Object>>  PendingNpcBodies;          ///< made for the player, not yet an ordinary body
    static const std::vector<ClothType>     ClothTypeMobBoy, ClothTypeMobGirl;   ///< by the places of the wardrobe's list

    Bone HeadBone = Bone::Head;

    /// Onto the body of `cloth`, or back onto `restoreBody`. False when it could not change.
    bool ChangeCloth(Ref<Object> chara, ClothType cloth, Ref<Object> restoreBody, bool stopMoving, bool copyHideDistance, bool linkNewBody,
                     bool placeAfterSwap);
    static std::string OutfitPath(ClothType cloth, int sex);           ///< empty if there is none
    static void ReplaceHideDistanceChara(Ref<CharacterStatus> oldStatus, Ref<CharacterStatus> newStatus);
    void        ReplaceRosterEntry(Ref<CharacterStatus> status);
    void        FixPupilNextFrame(Ref<Object> body);
    void        CopyBodyMesh(Ref<Object> target, Ref<Object> source);

    void        ChangeToNPCInvoke();
    static void ChangeToNPC(Ref<Object> body);

    void onWake() override { Instance = this; }

private:
    Ref<Object> templateOf(const std::string& path);
    Routine     seatPupil(Ref<Object> body);
    std::map<std::string, Ref<Object>> templates_;
};
