#pragma once
#include "npc/action_mode.hpp"
#include "npc/move_mode.hpp"
#include "platform/component.hpp"

class CharacterAI;
class CharacterAI_Time;

/// Walks somebody's patrol in their place while nobody looks. Once it comes into view, they stand there themselves.
class IsRenderedDummy : public Component {
public:
    Ref<Object> MobObj;                                ///< whom it stands for
    Ref<CharacterAI>      m_CharacterAI;
    Ref<CharacterAI_Time> m_CharacterAI_Time;
    float      LastTime = 0, ElapsedTime = 0;          ///< seconds
    int        isPatroled = 0;
    bool       PatrolEnd = false;
    MoveMode   isMoveMode = MoveMode::None;
    ActionMode isActionMode = ActionMode::Stand, isActionModeBU = ActionMode::None;   ///< now; to be resumed

    void PositionUpdate();                             ///< one step, for all the time since the last one
    void LastTimeUpdate();

    void onEnable() override { LastTimeUpdate(); }
    void onSeen() override;

private:
    bool Meet();
    bool Walk();
};
