#pragma once
#include "editor/edit_side.hpp"
#include "platform/ref.hpp"
#include "platform/routine.hpp"

#include <functional>
#include <string>
#include <vector>

class CharacterStatus;
class Object;
class Text;

/// Friends who stand around join in: the same pose, the same face, a look, a word.
class EditFriends : public EditSide<EditFriends> {
public:
    int       SamePoseFriendDistance = 10;             ///< metres
    bool      IgnoreON = false;                        ///< who poses together may pass through one another
    Ref<Text> PoseFriendDistanceText;
    Ref<Object> Together;                              ///< the choices of what friends do

    void IgnoreCollision(bool on);
    void SetLookAt(bool on);
    void SetLookAtCamera(bool on);
    void SetAI_ONOFF(bool on);
    void Say(const std::string& line);                 ///< the edited person; an empty line ends it
    void SetSameWords(bool on);
    void VisibleSpeechBubble(bool on);
    void SamePoseBestFriends(bool on);
    void SamePoseFriends(Ref<Object> centre, bool on, float radius, const std::string& layer);
    void PosemodeFollowMe(bool on);
    void SameFaceFriends(bool on);
    void SameFaceFriends(Ref<Object> centre, bool on, float radius, const std::string& layer);
    void SameDirectionFriends(int mode);               ///< 0 towards the player, 1 as the player, 2 towards the camera
    void SameDirectionFriends(Ref<Object> centre, int mode, float radius, const std::string& layer);
    void SetDistancePoseModeSamePoseBestFriend(bool up);
    void SendHome();                                   ///< all who joined in are as before

    void AddActor(CharacterStatus& who);
    void KeepHere(CharacterStatus& who);               ///< and does nothing else until the picture is made
    std::vector<Ref<Object>> InPicture() const;        ///< the player, and all who joined in
    Ref<Object> NextBeside() const;                    ///< of those who stand together, after the edited person
    void NobodyJoins(const std::string& why);          ///< whatever was just chosen for all is not lit
    void EachFriend(const Ref<Object>& centre, float radius, const std::string& layer, const std::function<void(CharacterStatus&)>& does);

private:
    struct Round;
    Round roundEdited() const;
    Round roundPlayer() const;
    std::vector<CharacterStatus*> friendsIn(const Round& round) const;
    template<class Does> void forFriends(const Round& round, Does does);
    void    look(bool on, Ref<Object> at);
    void    letGo(CharacterStatus& who);
    void    letThink(const CharacterStatus& who) const;
    Routine sameWords(bool on);
    struct Actor {
        Ref<CharacterStatus> who;
        bool                 thought;                  // whoever is led by the hand does not
    };
    std::vector<Actor>                actors_;
    std::vector<Ref<CharacterStatus>> followers_;      // only for the picture
};
