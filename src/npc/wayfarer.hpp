#pragma once
#include "npc/conduct.hpp"
#include "npc/patrol_mode.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <vector>

/// Where somebody goes, and how: to a goal or from point to point, over the navigation mesh or straight on.
class Wayfarer : public Conduct {
public:
    // ---- Its goal ----
    Ref<Object> Agent_Target, nextTarget;
    float stopDistance = 1.2f, TargetSqrDistance = 0;  ///< squared
    Vec3  LastDestination, StuckCheckPos, NowPos;
    int   DirectMoveCnt = 0;                           ///< steps for which it goes straight at its target; below 0: for which it does not
    float StuckCheckTimer = 0;
    bool  NavMeshFlag = false, NavReturned = false;

    void NavMeshStart(Ref<Object> target);
    void NavMeshSwitch();                              ///< puts the body under its agent
    void NavMeshOFF();
    void NavMeshOFFCheck();
    void NavMeshWarp();
    void MoveWithNavMesh(Vec3 position);

    // ---- Its pace ----
    float Speed = 0.5f, SpeedBackup = 0.5f, SpeedMax = 0.5f;
    float OwnPace = 0;                                 ///< what it adds to the pace of its day
    int   idSpeed = 0;                                 ///< its place in class, 0 to 15: no two neighbours walk alike
    std::vector<Vec2> m_ArriveRampDownCurve{{0, 1}, {1, 0.25f}};       ///< share of the way still to slow down in, share of the pace
    bool  WalkStop = false, WaitMode = false;
    float StopTalkWait = 0;                            ///< seconds for which it stands still

    void SetSpeed(float speed);
    void SetStopDistance(float distance);
    void StopMove(bool flag);
    void Wait();

    // ---- From point to point ----
    bool  Patrol = false, PatrolLoop = true, PatrolEnd = false, MoveComplite = false;
    PatrolMode isPatrolMode = PatrolMode::NavMesh;
    List<Ref<Object>> PatrolPoint;
    int   isPatroled = -1;                             ///< the point it walks to, -1 before the patrol
    float PatrolWait = 0;

    void PatrolStart();
    void ResetPatrol();

    // ---- Where it stands ----
    void TrmHosei();                                   ///< beside its classmates instead of inside them
    void StuckCheck();
    void ResetRigidbody();
    static bool FallOverCheck(Ref<Object> body, bool vehicleToo);      ///< true when it had fallen and stands again

protected:
    void UpdateNavMove();
    void UpdateGoto();                                 ///< straight at the target, without a path
    void SlowLoopNearCheck(float halfSize);
    void UnderCheckRaycast();
    void NavMeshOFFDelayed();
};
