#pragma once
#include "looks/edit_type.hpp"
#include "platform/component.hpp"

#include <map>
#include <string>

class Text;

/// The maker's page: a tab for each kind of thing to wear, with a list of pictures, its colours, and what outfits can do.
class CharaMakeCanvasManager : public Component {
public:
    static inline Ref<CharaMakeCanvasManager> Instance;

    EditType Open = EditType::Cloth;                   ///< Cloth, Hair, HairAcce, Glasses, Eye, Mask, Wings or Tail

    void Show(EditType part);
    void Refresh();                                    ///< shows what is worn, locked and coloured now
    void FirstColour(bool on);                         ///< it is the one that the palette changes
    void SecondColour(bool on);
    void ButtonAdsMarkRefresh(const std::string& category, int chara);

    void onWake() override { Instance = this; }
    void onStart() override;

private:
    Ref<Object> list(EditType part, int chara);        // made when it is first opened
    void        mark(EditType part, int chara);
    void        showColours();
    void        showAbilities();

    std::map<std::pair<EditType, int>, Ref<Object>> lists_;
    bool backShown_ = false;
};
