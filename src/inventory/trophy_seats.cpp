// Trophies for sitting down: on a ride, on one's own chair, in a lesson.
#include "inventory/trophy_manager.hpp"
#include "inventory/trophy_triggers.hpp"

#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "talk/facing.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

/// A teacher who teaches in the player's room.
static bool isTaught(const Object& pupil, const Ref<Object>& teacher) {
    constexpr float room = 14, storey = 2, ears = 1.2f;                // metres
    auto mind = teacher ? teacher->get<CharacterAI>() : Ref<CharacterAI>();
    if (!mind || !contains(mind->AItitle, "Teach")) return false;
    Vec3 way = teacher->position() - pupil.position();
    return std::abs(way.y) < storey && length(way) < room && !isWallBetween(pupil, teacher->position() + Up * ears);
}

void TrophyManager::checkLessons() {
    auto school = StudentManager::Instance;
    if (!school) return;
    std::pair<TrophyID, Ref<Object>> lessons[] = {
        {TrophyID::Jugyou_Kokugo, school->Teacher_Kokugo}, {TrophyID::Jugyou_Eigo, school->Teacher_Eigo}, {TrophyID::Jugyou_Kateika_Ankou, school->Teacher_Kateika}};
    for (auto& [lesson, teacher] : lessons)
        if (isTaught(*TownPlayer::now().m_Character, teacher)) MissionClear(lesson);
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

void TrophyManager::SatOn(const SitObject& seat) {
    auto town = TownPlayer::here();
    if (!town) return;
    if (town->m_CharacterStatus && town->m_CharacterStatus->MySeat == &seat) later("ClearSitMySeat", 3.2f);   // after a lesson's banner
    if (auto honour = seat.object()->get<TrophySeat>()) MissionClear(honour->Trophy);
    StayInClass();
}
