#pragma once
#include "looks/edit_type.hpp"
#include "platform/component.hpp"

#include <map>
#include <string>

/// The wardrobe in town: the player changes in front of it, or helps somebody else into other clothes.
class ChangeClothCanvasManager : public Component {
public:
    static inline Ref<ChangeClothCanvasManager> Instance;

    bool        NowPlayer = true;                      ///< the player dresses, not the person in front
    int         WearerKind = -1;                       ///< whose things are listed: boy, girl, child boy, child girl
    EditType    Cate = EditType::Cloth;                ///< Cloth, Hair, Glasses, HairAcce or Mask
    Ref<Object> MobObj, ResetButton, ResetButtonHat, MaskButton;

    void Show(bool forPlayer);
    void ButtonAdsMarkRefresh(const std::string& category, int bodyKind);
    void Press(int number);                            ///< of the open list; what is locked is offered for a video
    void Wear(EditType part, int number);              ///< whoever was helped is done with it

    void Undress();                                    ///< whoever was helped into their own clothes
    void HatOff();                                     ///< the outfit's own comes back
    void MaskOnOff();

    void onWake() override;
    void onStep() override;
    void onDisable() override;

private:
    Ref<Object> wearer() const;
    void        close();
    void        showThemselves();

    std::map<std::pair<EditType, int>, Ref<Object>> lists_;
    double pressed_ = 0;                               // real time: a tap that opens it dresses nobody yet
    bool        turned_ = false;                       // the player, towards the camera
    Ref<Object> seen_;                                 // the body that it last showed
};
