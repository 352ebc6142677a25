#pragma once
#include "editor/edit_side.hpp"
#include "people/abilities/motion.hpp"
#include "platform/ref.hpp"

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
    /// The layers on which a motion shows; empty ones stay as they are.
    struct Parts { std::string base, upper, rightArm, face; };

    std::array<PoseCategory, 7> PoseCategories;
    int         CateNum = 0;
    int         PoseNum = -1;                          ///< -1 until one is chosen
    Ref<Text>   PoseTitleText, mtext, AnimeSpeedText;
    Ref<Object> PoseTiles;                             ///< a picture of each pose in the category

    void PoseCateSet(int category);                    ///< and its first pose
    void PoseAnimeRefresh();
    void PoseAnimeSet(bool forward);
    void PoseAnimeSet(bool forward, Ref<Object> chara, bool step);
    void PoseChoose(int number);                       ///< from its picture
    void ShowCategory(int category);                   ///< only its pictures
    void SelectPoseByName(const std::string& name);    ///< does not play it
    std::string GetPoseAnimeBase(bool full) const;     ///< empty while none is chosen
    static Parts PartsMoved(const std::string& pose);
    bool EndPose(const Object& who);                   ///< false if it did not pose
    void ShowHeldPose();                               ///< the page tells what the edited person holds
    void AnimalHumanoid() { AnimalHumanoid(EditedBody()); }            ///< animals pose on two legs
    static void AnimalHumanoid(Ref<Object> chara);

    void PoseAnimeSpeedSet(bool faster);
    void PoseAnimeSpeedSet(bool faster, Ref<Object> chara);
    void ResetPoseAnimeSpeed(Ref<Object> chara);
    void ShowAnimeSpeed();

protected:
    void readCatalogue();

private:
    Ref<Object> EditedBody() const;
    void standUpIfCrowded(Object& chara, bool lies);
    void markChosen();
    void tell(const std::string& pose) const;

    struct Model {
        Ref<Object> who;
        std::string name;                              // of the motion
        Playing     pose;
    };
    std::string heldBy(const Ref<Object>& who) const;
    std::vector<Model> models_;
};
