#pragma once
#include "looks/cloth_type.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"
#include "shapes/person.hpp"

#include <map>
#include <string>
#include <vector>

class CharacterStatus;

/// Changes people's clothes: every outfit is a body of its own, so the person moves to another body.
class CharacterBaseManager : public Component {
public:
    static inline Ref<CharacterBaseManager> Instance;
    static inline std::vector<Ref<Object>>  PendingNpcBodies;          ///< made for the player, not yet an ordinary body
    static inline std::vector<ClothType>    ClothTypeMobBoy, ClothTypeMobGirl;   ///< by the places of the wardrobe's list

    /// Onto the body of `cloth`, or back onto `restoreBody`. False when the old clothes stay on; true also after a
    /// failure on the way, which the player is told of.
    bool ChangeCloth(Ref<Object> chara, ClothType cloth, Ref<Object> restoreBody, bool stopMoving, bool copyHideDistance, bool linkNewBody,
                     bool placeAfterSwap);
    void LayOut(const CharacterStatus& who, ClothType cloth);          ///< has it tailored meanwhile: somebody is about to change
    bool isSewing(const CharacterStatus& who) const;                   ///< what was laid out
    static std::string OutfitPath(ClothType cloth, int sex);           ///< empty if there is none
    static void ReplaceHideDistanceChara(Ref<CharacterStatus> oldStatus, Ref<CharacterStatus> newStatus);
    static void ReplaceRosterEntry(Ref<CharacterStatus> status);       ///< its body is the one of that roster number
    void        FixPupilNextFrame(Ref<Object> body);
    void        CopyBodyMesh(Ref<Object> target, Ref<Object> source);

    void        ChangeToNPCInvoke();
    static void ChangeToNPC(Ref<Object> body);

    void onWake() override;

private:
    struct Swap;
    std::map<int, std::shared_future<PersonRef>> laidOut_;             ///< by roster number, until it is put on

    Ref<Object> newBody(const CharacterStatus& who, ClothType cloth);
    Routine     fixPupil(Ref<Object> body);
    static std::string OrdinaryName(std::string name);                 ///< of a body that was made for the player
};
