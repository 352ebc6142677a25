#include "npc/is_rendered_dummy.hpp"

#include "combat/condition.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/character_point_manager.hpp"
#include "npc/ways.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

// Stand-ins: one for each place of the roster, of which one steps a frame.

static const Register<IsRenderedDummy> standIn("IsRenderedDummy");
static const Register<CharacterPointManager> pool("CharacterPointManager", [](Fields<CharacterPointManager>& it) {
    it.field("Dummy", &CharacterPointManager::Dummy);
});

// ---- The pool ----

void CharacterPointManager::onStart() {
    if (!Dummy) return;
    for (auto& one : Dummies) {
        one = copy(Dummy, -Up, {})->get<IsRenderedDummy>();
        one->object()->setActive(false);
    }
    if (!Dummy->isTemplate()) Dummy->setActive(false);
}

Ref<Object> CharacterPointManager::Add(Ref<Object> character, int index) {
    if (index == -1) DummyCnt = -1;
    if (index < 0 || index >= static_cast<int>(Dummies.size()) || !Dummies[static_cast<size_t>(index)]) return {};
    IsRenderedDummy& one = *Dummies[static_cast<size_t>(index)];
    one.MobObj = character;
    one.m_CharacterAI = nullptr;
    one.object()->setActive(character.alive());
    if (!character) return {};
    DummyCnt = index;
    one.object()->setPosition(character->position());
    return one.object();
}

void CharacterPointManager::onStep() {
    if (DummyCnt == -1) return;
    auto& one = Dummies[static_cast<size_t>(UpdateIndex)];
    if (one && one->object()->active()) one->PositionUpdate();
    UpdateIndex = UpdateIndex < DummyCnt ? UpdateIndex + 1 : 0;
}

// ---- One of them ----

void IsRenderedDummy::LastTimeUpdate() { LastTime = static_cast<float>(Time::now()); }

bool IsRenderedDummy::Meet() {
    if (m_CharacterAI) return true;
    if (!MobObj) return false;
    m_CharacterAI = MobObj->get<CharacterAI>();
    m_CharacterAI_Time = MobObj->get<CharacterAI_Time>();
    if (!m_CharacterAI) logOnce("Dummy AI取得失敗" + MobObj->name());
    return m_CharacterAI.alive();
}

/// False without a goal.
bool IsRenderedDummy::Walk() {
    constexpr float pace = 10;                 // times the character's speed
    CharacterAI& who = *m_CharacterAI;
    if (!who.Patrol || who.PatrolEnd) return true;
    if (!who.Agent_Target) return false;
    Vec3 way = who.Agent_Target->position() - object()->position();
    // The shorter length keeps it from overshooting: 0.1 seconds at Speed 0.5 allow 0.1 * 0.5 * 10
    // = 0.5, so a goal 0.3 away is reached exactly.
    object()->move(normalised(way) * std::min(length(way), ElapsedTime * who.Speed * pace));
    if (who.isPatrolMode != PatrolMode::Point || sqrDistance(who.Agent_Target->position(), object()->position()) >= 1) return true;
    who.isPatroled++;
    // An empty point ends the round like the end of the list. After the last of three points the
    // index is 3: a loop goes back to 0, otherwise the patrol is over.
    if (who.isPatroled >= who.PatrolPoint.size() || !who.PatrolPoint[who.isPatroled]) {
        who.isPatroled = who.PatrolLoop ? 0 : who.isPatroled;
        who.PatrolEnd = who.MoveComplite = !who.PatrolLoop;
    }
    if (who.PatrolEnd) {
        who.Patrol = false;
        who.isMoveMode = MoveMode::None;
    } else who.Agent_Target = who.PatrolPoint[who.isPatroled];
    return true;
}

void IsRenderedDummy::PositionUpdate() {
    if (!Meet() || knockedOut(*m_CharacterAI)) return;
    ElapsedTime = static_cast<float>(Time::now()) - LastTime;
    // Before Walk, so a step without a goal still uses up its time and causes no leap later.
    LastTimeUpdate();
    if (!Walk()) return;
    isMoveMode = m_CharacterAI->isMoveMode;
    isActionMode = isActionModeBU = m_CharacterAI->isActionMode;
    isPatroled = m_CharacterAI->isPatroled;
    PatrolEnd = m_CharacterAI->PatrolEnd;
    m_CharacterAI->CheckComplite();
    if (m_CharacterAI_Time) m_CharacterAI_Time->Next(false, false);
}

void IsRenderedDummy::onSeen() {
    if (!MobObj) return;
    // Moved before it is switched on, so it appears where the patrol has got to.
    put(*MobObj, object()->position());
    MobObj->setActive(true);
    if (isActionModeBU != ActionMode::None && m_CharacterAI) m_CharacterAI->ActionCheck(isActionModeBU, false);
    object()->setActive(false);
}
