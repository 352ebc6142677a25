// Trophies for sitting down: in a lesson, on one's own chair, on a ride.
#include "inventory/trophy_manager.hpp"

#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

namespace {
/// A piece of ground, seen from above; its borders are outside.
struct Ground {
    float west, east, south, north;
    bool holds(float x, float z) const { return x > west && x < east && z > south && z < north; }
};

constexpr std::pair<TrophyID, Ground> rides[] = {
    {TrophyID::Yuenchi_CoffeeCup, {-120, -102, -161, -145}}, {TrophyID::Yuenchi_Kanransya, {-148, -137, -152, -85}},
    {TrophyID::Yuenchi_SwanBoat, {-227, -179, -141, -85}},   {TrophyID::Yuenchi_FreeFall, {-240, -108, -191, -179}},
    {TrophyID::Yuenchi_Teddy, {-120, -87, -88, -46}},
};
constexpr Ground Kitchen{19.6f, 35.23f, 88, 97.73f};

bool isSeen(const Object& teacher) {
    auto view = teacher.inChildren<IsRendered>(true);
    return view && view->isRendered;
}

bool isTeaching(const Ref<Object>& teacher) {
    auto mind = teacher ? teacher->get<CharacterAI>() : Ref<CharacterAI>();
    return mind && contains(mind->AItitle, "Teach");
}
}

void TrophyManager::checkLessons() {
    constexpr float floorHeight = 2, kitchenFloor = 4, kitchenCeiling = 7.174f;
    auto& town = TownPlayer::now();
    auto  school = StudentManager::Instance;
    if (!school) return;
    std::pair<TrophyID, Ref<Object>> talks[] = {{TrophyID::Jugyou_Kokugo, school->Teacher_Kokugo}, {TrophyID::Jugyou_Eigo, school->Teacher_Eigo}};
    for (auto& [lesson, teacher] : talks)
        if (isTeaching(teacher) && isSeen(*teacher) && std::abs(teacher->position().y - town.My) < floorHeight) MissionClear(lesson);

    auto cook = school->Teacher_Kateika;
    bool inKitchen = Kitchen.holds(town.Mx, town.Mz) && town.My > kitchenFloor && town.My < kitchenCeiling;
    if (!inKitchen || !isTeaching(cook)) return;
    float height = cook->position().y;
    if (isSeen(*cook) || (town.GetDistancePlayer(cook->position()) <= 40 && height >= 3 && height <= 6)) MissionClear(TrophyID::Jugyou_Kateika_Ankou);
}

/// Whoever sits there before the teacher begins is in the lesson, too.
void TrophyManager::StayInClass() {
    constexpr float often = 5;                         // seconds between two looks
    auto town = TownPlayer::here();
    if (!town || !town->isCharacterSitting || TownPlaces::now().m_CharaPlace != CharaPlace::SchoolIn) return;
    checkLessons();
    cancel("StayInClass");
    later("StayInClass", often);
}

void TrophyManager::SitAreaCheckAll(Ref<SitObject> seat) {
    auto town = TownPlayer::here();
    if (!town || (!seat && !town->isCharacterSitting)) return;
    if (seat && town->m_CharacterStatus && town->m_CharacterStatus->MySeat == seat) later("ClearSitMySeat", 3.2f);   // after a lesson's banner
    StayInClass();
    for (auto& [ride, ground] : rides)
        if (ground.holds(town->Mx, town->Mz)) MissionClear(ride);
    auto held = town->m_Sit ? town->m_Sit->m_SitObject : Ref<SitObject>();
    if (held && contains(held->name(), "coaster")) MissionClear(TrophyID::Yuenchi_JetCoaster);
}
