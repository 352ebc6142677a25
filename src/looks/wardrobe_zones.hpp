#pragma once
#include "looks/cloth_type.hpp"
#include "platform/component.hpp"

#include <string>
#include <vector>

class CharacterAI;

/// In front of a wardrobe or in a changing room: the player may change here, into one outfit or whatever there is.
class ChangeClothTrigger : public Component {
public:
    std::vector<std::string> ObjFileName;              ///< an outfit for each kind of body; none: the wardrobe opens
    Ref<Object> VisibleObj;                            ///< there while the player wears it
    bool        ChildOK = false, ChildOnly = false;

    void LayOut() const;                               ///< into these one would change now

    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;

private:
    bool isFor(const Ref<Object>& player) const;
};

/// Dresses people who walk through, every other time: in comes a swimmer, out goes a pupil.
class ChangeClothMobTrigger : public Component {
public:
    bool      ResetCloth = false, ResetClothOK = true, AItimeStop = true, ChildOnly = false;
    bool      ON = true;                               ///< acts on the next one
    ::ClothType ClothType{};

    void onTriggerEnter(const Contact& who) override;

private:
    Routine change(Ref<CharacterAI> who);              ///< as soon as the clothes are sewn
};

/// Gives its weapons to funny mode, if that is on.
class ChangeFunnyScript : public Component {
public:
    void onStart() override;
    void ApplyFunnyWeapon();
};
