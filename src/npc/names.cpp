// The names by which data files and clips call things.
#include "npc/action_mode.hpp"
#include "npc/classroom_place.hpp"
#include "npc/move_mode.hpp"
#include "npc/patrol_mode.hpp"
#include "npc/purpose_mode.hpp"
#include "npc/room_type.hpp"
#include "npc/special_ai.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<ActionMode, ActionMode::Talk>                            actions;
static const RegisterMembers<ClassroomPlace, ClassroomPlace::Kyositu3_2>              classrooms;
static const RegisterMembers<MoveMode, MoveMode::SitClubSeat>                         moves;
static const RegisterMembers<PatrolMode, PatrolMode::NavMeshRandom>                   patrols;
static const RegisterMembers<PurposeMode, PurposeMode::Goutou>                        purposes;
static const RegisterMembers<RoomType, RoomType::Seitokai>                            rooms;
static const RegisterMembers<SpecialAI, SpecialAI::Shiro_KeraiR>                      behaviours;
static const RegisterMembers<SpecialAITimetable, SpecialAITimetable::YouchienRun2Boy> days;
