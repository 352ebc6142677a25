#pragma once
#include "platform/animation.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <optional>
#include <string>
#include <vector>

class Health;
class IsRendered;
class Slider;
class Text;

/// Floats over somebody's head: name, health and what they say. Who is near but out of view is read below the picture.
class ChatHP_UI : public Component {
public:
    static inline Vec2 JimakuPosition;                 ///< where subtitles stand
    static inline bool JimakuEventON = false;          ///< a scene uses them now

    bool        ActiveOnStart = false, m_MonitorHealth = true, JimakuON = false, _isVisible = false;
    Bone        targetBone = Bone::Head;
    Ref<Object> m_Character, canvas, Jimaku, m_All_UI;
    Ref<Text>   NameText, ChatText;
    Ref<Slider> m_Slider;
    Ref<Health> m_Health;
    Ref<IsRendered> body_isRender;
    Vec3        offset{0, 0.22f, 0}, TargetPosition;
    float       distance = 4;
    float       ChatVisibleTimeMax = 15, ChatVisibleTime = 0;          ///< seconds

    void ShowUI(bool show, float offy, float dis, Ref<Object> trm);
    void HideUI();
    void DestroyUI();

    void onWake() override;
    void onStart() override;
    void onLateStep() override;

private:
    /// A part of the picture, in pixels from its lower left.
    struct Area {
        Vec2 low, high;
        bool meets(const Area& other) const { return low.x < other.high.x && other.low.x < high.x && low.y < other.high.y && other.low.y < high.y; }
    };
    void Float();
    bool IsNextDoor();
    Area Face(const Object& head) const;
    Area Figure(const Ref<Object>& body) const;
    std::vector<Area> Taken() const;
    std::optional<Vec2> Room(Vec2 home, Vec2 size) const;
    void TakeSubtitle();
    void LeaveSubtitle();

    Ref<Object> anchor_;
    float       away_ = 0;                             // metres from the player
    Area        area_;                                 // where it is written now
    bool        floats_ = false;                       // and was in the last frame
    bool        nextDoor_ = false;
    int         askedNextDoor_ = -100;                 // in that frame
};

/// Marks the life bar in a bubble, which can be switched off.
class LifeBarFindScript : public Component {};
