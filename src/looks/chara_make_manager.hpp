#pragma once
#include "looks/look_data.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <array>
#include <optional>
#include <string>
#include <vector>

class CharacterStatus;
class TextField;

/// The character maker: its dolls wear what players choose, and that is kept. What there is to choose stands in `LookData`, how
/// it gets onto a body in `Dressing`.
class CharaMakeManager : public Component, public LookData {
public:
    static inline Ref<CharaMakeManager> Instance;      ///< lives from the maker's scene to the title

    // ---- Kept in a file for each slot ----
    bool NameEdited = false;
    bool Save(int chara);
    bool Load(int chara, bool apply);                  ///< false when nothing was ever saved

    // ---- Unlocked for who is edited ----
    void UnlockCloth(int number);
    void UnlockHair(int number);
    void UnlockGlasses(int number);
    void UnlockAcce(int number);
    void UnlockMask(int number);
    void UnlockWings(int number);
    void UnlockTail(int number);
    void UnlockEars(int number);

    // ---- The maker: the boy and the girl stand there as dolls, and one of them is edited ----
    bool        isFade = false;                        ///< the maker is being left
    static inline bool StartsGame = false;             ///< a new game waits for whoever is made here
    int         CharaNum = 1;                          ///< who is edited
    EditType    EdittingType = EditType::Cloth;        ///< what of them is coloured
    int         EditMateNum = 0;                       ///< 0 its first colour, 1 its second
    Ref<Object> CanvasPlayMovieUnlock, DollStand;
    Ref<Object> CameraTargetFace, CameraTargetBody;    ///< from where the camera sees a face and the whole doll
    Ref<TextField> inputManager;                       ///< for the name

    Ref<Object> Doll() const { return at(dolls_, CharaNum); }
    void ChangeGender();
    void SetName(const std::string& text);
    void RefreshNameInput();
    void CameraTargetToFace();
    void CameraTargetToBody();
    void TurnRound(bool back);                         ///< the doll shows its back or its front, until a thumb turns it
    void ShowLook(int chara);                          ///< the doll as it is chosen, whatever it wore
    void MakeTPC_Ready();                              ///< the bodies that will walk into the town

    // Each wears its new thing in the next picture; 0 of the small things is none.
    void ChangeClothing(int number);
    void ChangeHair(int number);
    void ChangeFace(int number);                       ///< -1 is the next one
    void ChangeGlasses(int number) { change(EditType::Glasses, number); }
    void ChangeHairAcce(int number) { change(EditType::HairAcce, number); }
    void ChangeMask(int number) { change(EditType::Mask, number); }
    void ChangeWings(int number) { change(EditType::Wings, number); }
    void ChangeTail(int number) { change(EditType::Tail, number); }
    void ChangeEars(int number) { change(EditType::Ears, number); }

    /// Whether the outfit leaves room for such a thing. If not, it says so, and takes off what is in its way.
    bool CanChange(EditType part, bool showMessage);

    void SelectPart(EditType part);                    ///< for the colours
    void ChangeEditingMaterial(int slot);
    void ChangeColor(int code);
    void ChangeEyeMate(int preset);
    void ChangeMaterialUVOffset();                     ///< the next pattern

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    Routine SaveStatusesRoutine(List<Ref<CharacterStatus>> statuses);
    void    nameInSlot();
    void    unlock(std::vector<bool>* locks, int number, const char* category);
    void    change(EditType part, int number);
    void    wearAgain();                               // face, hair and colours of the edited doll, as they are chosen now
    void    lookOn(float step);

    std::array<Ref<Object>, 2> dolls_;
    Ref<Object> view_;
    bool        seen_ = false;                         // the camera has been where it was sent
    float       spin_ = 0;                             // degrees in the last frame
    std::optional<float> turnsTo_;                     // degrees from the front
};
