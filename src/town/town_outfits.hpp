/*
 * Declares the part of the town that changes the player's outfit by swapping the whole body, and
 * that switches hair physics, body size and the blob shadow. The lists of swaying parts are static
 * and so shared by the whole program, while file names, prepared bodies and the waiting routine
 * belong to the instance.
 */
#pragma once
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "platform/routine.hpp"
#include "town/body_change_type.hpp"
#include "town/town_side.hpp"

#include <array>
#include <string>
#include <vector>

// Forward declarations are enough, since these types appear below only inside Ref or in function
// signatures; code that looks into them needs their headers.
class ClothSimulation;
class Object;
class SpringManager;
class VisibleObjOnUnlockCloth;
class YureManager;
struct PersonLook;

/// What the player wears, which is a whole body; hair and cloth that sway; who is small for a while.
class TownOutfits : public TownSide<TownOutfits> {
public:
    using BodySizeKind = BodyChangeType;

    // Each folder ends in a slash, so a file name can be appended directly.
    static inline const std::array<std::string, 4> PlayerBodyFolders{"CharaPlayerBoy/", "CharaPlayerGirl/", "CharaPlayerChildBoy/", "CharaPlayerChildGirl/"};
    static inline std::vector<Ref<YureManager>>     YureManagers;
    static inline std::vector<Ref<SpringManager>>   SpringManagers;
    static inline std::vector<Ref<ClothSimulation>> ClothRegistry;

    std::array<std::string, 6> m_CharacterFileName;
    std::array<Ref<Object>, 6> NewClothBodies;
    List<std::string>          ClothObjFileName = List<std::string>(5);
    std::vector<Ref<VisibleObjOnUnlockCloth>> visibleObjOnUnlockCloth;     ///< hidden until an outfit is unlocked
    bool RestoreChangeCloth = false;

    void ChangeClothPlayer(Ref<Object> body, bool resetNames, bool updateFileName, Ref<Object> readyBody);
    void ChangeClothPlayerLater();
    void HairPhysicsONOFF(bool on, bool playerOnly);
    void ChangeBodySize(Ref<Object> character, BodySizeKind kind);
    void BlobShadowONOFF(bool on);

private:
    std::string OutfitPath(const Object& body, bool resetNames);
    void RememberOutfit(const std::string& path);
    Routine ChangeWhenSewn(PersonLook look, Ref<Object> wearer, bool resetNames, bool updateFileName);
    void EmptyHands(Object& old);
    void MoveInto(Object& body, Object& old);
    RoutineHandle waitsForClothes_;
};
