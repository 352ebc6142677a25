#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

class CharacterAI;
class Object;

/// How somebody fights whom an event sets on the player.
enum class Fights {
    Closely,                                           ///< runs up and strikes
    FromAfar,                                          ///< keeps its place and shoots
    Hunting,                                           ///< shoots, and comes after whoever hides
};

/// What an event wants of somebody: one whole order at a time. Each ends by itself, and then they go back to their day.
class Orders : public Component {
public:
    static void hideFrom(Object& who, const Ref<Object>& danger);      ///< crouches until that is gone
    static void guard(Object& who);                    ///< goes for the player as often as they come near, and back to its place
    static void fight(Object& who, const Ref<Object>& opponent, Fights how = Fights::Closely);         ///< until one has had enough
    static void rob(Object& who, float pace);          ///< makes for the tunnel with the money, so many metres a second
    static void backToDay(Object& who);                ///< whatever it was about

    void onStep() override;
    void onDestroy() override;

private:
    enum class Kind { Hide, Guard, Fight };

    static Orders& give(Object& who, Kind kind);
    void hide();
    void stand();
    void strike();
    void returnToPost();
    void end();

    Kind   kind_ = Kind::Hide;
    Fights how_ = Fights::Closely;
    bool   begun_ = false, atPlayer_ = false;
    float  age_ = 0, wait_ = 0, leash_ = 0;
    Vec3   from_;
    Ref<Object>      other_, post_;                    // the danger or the opponent; where it stood
    Ref<CharacterAI> mind_;
};
