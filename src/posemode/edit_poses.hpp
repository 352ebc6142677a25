#pragma once
#include "platform/ref.hpp"
#include "posemode/edit_side.hpp"

#include <array>
#include <string>
#include <vector>

class Object;
class Text;

/// The catalogue of poses, and how fast people move.
class EditPoses : public EditSide<EditPoses> {
public:
    struct PoseCategory {
        std::vector<std::string> Names;                ///< of motions
    };

    std::array<PoseCategory, 7> PoseCategories;
    int       CateNum = 0;
    int       PoseNum = -1;                            ///< -1 until one is chosen
    Ref<Text> PoseTitleText, mtext, AnimeSpeedText;

    void PoseCateSet(int category);                    ///< and its first pose
    void PoseAnimeRefresh();
    void PoseAnimeSet(bool forward);
    void PoseAnimeSet(bool forward, Ref<Object> chara, bool step);
    void SelectPoseByName(const std::string& name);    ///< does not play it
    std::string GetPoseAnimeBase(bool full) const;     ///< empty while none is chosen
    void AnimalHumanoid();                             ///< animals pose on two legs

    void PoseAnimeSpeedSet(bool faster);
    void PoseAnimeSpeedSet(bool faster, Ref<Object> chara);
    void ResetPoseAnimeSpeed(Ref<Object> chara);
};
