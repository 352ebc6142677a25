// The names by which data files and clips call things.
#include "npc/action_mode.hpp"
#include "npc/classroom_place.hpp"
#include "npc/move_mode.hpp"
#include "npc/patrol_mode.hpp"
#include "npc/purpose_mode.hpp"
#include "npc/room_type.hpp"
#include "npc/special_ai.hpp"
#include "platform/enum_members.hpp"

// Constructing these static objects does all the work, at start-up, so nothing has to call them.
// Each covers one enum; a further enum that data should call by name needs a line of its own here.
static const RegisterMembers<ActionMode>         actions;
static const RegisterMembers<ClassroomPlace>     classrooms;
static const RegisterMembers<MoveMode>           moves;
static const RegisterMembers<PatrolMode>         patrols;
static const RegisterMembers<PurposeMode>        purposes;
static const RegisterMembers<RoomType>           rooms;
static const RegisterMembers<SpecialAI>          behaviours;
static const RegisterMembers<SpecialAITimetable> days;
