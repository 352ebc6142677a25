#pragma once
#include "editor/edit_side.hpp"
#include "editor/still_world.hpp"
#include "platform/ref.hpp"

#include <vector>

class CharacterStatus;
class Object;
class TextField;
class Toggle;

/// Opening and closing the editors, who is edited, and the world that stands still meanwhile.
class EditOpening : public EditSide<EditOpening> {
public:
    static inline bool isActive = false;

    Ref<Object>          EditChara;                    ///< stays known while the canvas is closed
    Ref<CharacterStatus> EditCharaStatus;
    bool                 NowPlayer = true;             ///< false: whom the player talks to
    bool                 LipSync = false;              ///< lips move with the words put into a mouth here

    // ---- Pages: one is open at a time, and comes back with the next opening ----
    enum Page { Main, Poses, Items, Camera };
    Ref<Object>    ScrollMain, ScrollPoseMode, ScrollItem, ScrollCamera;
    Ref<Object>    MainPanel;                          ///< over the three that are about people
    Ref<Object>    Tabs;                               ///< that lead to them
    Ref<Object>    PartsShown;                         ///< switches for what can be hidden
    Ref<TextField> inputField;
    Ref<Object>    WayToPoses;                         ///< from the things that somebody holds for a picture
    Ref<Object>    WayToNext;                          ///< by the name of whoever would be posed next
    Ref<Toggle>    ToggleSpeechBubble;

    // ---- Shown for what the person has ----
    Ref<Object> ButtonHair, ButtonEye, ButtonCloth, ButtonCloth2, ButtonClothUV, ButtonAcce, ButtonAcce2, ButtonGlasses, ButtonMask;
    Ref<Object> ButtonAngerEye, ButtonSadnessEye, ButtonEyeOpen, ButtonAngerEyeBrows, ButtonAfraidEyeBrows, ButtonSadMouth, ButtonSadMouth50,
                ButtonSmileMouth, ButtonMouthOpenBig;

    void InitializeEditChara();
    void Show(bool player, int page = -1);             ///< on the last page about people, unless another is named
    void ShowAgain();                                  ///< after a clear view: whoever was posed
    void ShowNext();                                   ///< the page goes on to the next who stand together; each keeps their pose
    void NameNext();                                   ///< on the button that leads there
    void ClearView();                                  ///< the page goes, the picture stays until the player walks away
    static float freeShare();                          ///< of the screen's width, beside the page
    void ShowPartsSeen();                              ///< the switches tell what of the person is hidden
    void ChangePage(int page);
    int  OpenPage() const { return page_; }
    void ResumeTimeBriefly();                          ///< lets a step show its effect
    void StopTime();
    void JoinIn(Object& friendly);                     ///< one more who moves while the world stands still
    void HoldBack(Object& prop);                       ///< an enemy comes after its builder once the canvas is closed

    // ---- The picture is made: whoever is posed stays so until one of these, also while the canvas is hidden for a clear view ----
    void Leave();                                      ///< all go about their day as if there had been none. What was built stays
    void PageOpened(const Object& page);               ///< any but the canvas's own takes its place
    void StopPose();

protected:
    void begin();                                      ///< the canvas has opened
    void end();                                        ///< and closed, however that came

private:
    void open(const Ref<Object>& whom, int page);
    void choose(const Ref<Object>& whom);
    void showWhatThereIs();
    void showThings();
    void holdWorld();
    void frame(bool on);
    Routine keepPicture();
    void endPicture();
    bool             leavesPicture(const Object& page) const;
    int              page_ = Poses, aboutPeople_ = Poses;
    bool             clearView_ = false;               ///< the canvas closes, and the camera stays
    bool             framed_ = false;                  ///< the camera looks past this page
    std::vector<Ref<Object>> posed_;                   ///< whom a page about people was open for since somebody last left
    StillWorld       world_;
};
