// Work that need not run every frame has a slot of its own among 31 frames, so that no frame carries all of it.
#include "town/system_manager.hpp"

#include "core/localize.hpp"
#include "events/gangs.hpp"
#include "events/timed_events.hpp"
#include "events/ufo.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/ga_ai.hpp"
#include "npc/mob_people_manager.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/character_status.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "talk/susiya_manager.hpp"
#include "traffic/police_manager.hpp"
#include "ui/canvas_info_manager.hpp"
#include "vehicles/car_manager.hpp"

// The hours are seconds since midnight: 32,400 / 3,600 = 9 and 75,600 / 3,600 = 21.
constexpr float SushiOpens = 32'400, SushiCloses = 75'600;             // 9:00 to 21:00
const Bounds    SwanPond{{-263, 7.5f, -193}, {-110, 1e9f, -20.4f}};    // from above the pond swans are seen

void SystemManager::EarlySlotWork() {
    if (FrameCnt == 3)
        if (auto crowd = MobPeopleManager::Instance) crowd->Check();
    // The null tests come first because && stops at the first false one, so neither call is
    // reached through an empty reference. With a second slot 14 frames after the first, a fallen
    // body is noticed sooner than with one.
    if ((FrameCnt == 4 || FrameCnt == 18) && m_Character && m_CharacterAI && CharacterAI::FallOverCheck(m_Character, true)) m_CharacterAI->ResetRigidbody();
}

template<class Event> static void beginIfDue() {
    if (auto event = Event::Instance) event->CharacterBeginCheck();
}

static void showSwans(Vec3 player) {
    auto swans = SwanManager::Instance;
    if (!swans) return;
    if (SwanPond.holds(player)) swans->SwanShow();
    else swans->SwanHide();
}

// Acts only when the shop's state disagrees with the clock. The closing second is outside the
// hours: at 75,599 the shop may open, at 75,600 it must close. While Visible_SusiyaNaka is set the
// closing waits, and a later turn of the slot tries again.
static void keepSushiHours(float time) {
    auto shop = SusiyaManager::Instance;
    if (!shop) return;
    bool hours = time >= SushiOpens && time < SushiCloses;
    if (shop->Open && !hours && !SystemManager::Visible_SusiyaNaka) shop->CloseShop();
    else if (!shop->Open && hours) shop->OpenShop();
}

void SystemManager::FrameSlotChecks() {
    // Below normal speed, so also in a pause, every check here is skipped. The daily reset is not
    // lost by that: week still differs from LastWeek at the next slot 8.
    if (Time::scale() < 1) return;
    switch (FrameCnt) {
    case 2: return showSwans({Mx, My, Mz});
    case 3: return beginIfDue<RidingClubManager>();
    case 4: return beginIfDue<GaAI_GotoPoints>();
    case 5: return beginIfDue<HoneoManager>();
    case 6: return beginIfDue<UFOManager>();
    case 7: return keepSushiHours(GameTime);
    case 8:
        // The festival flag holds back the Sentai event alone; the reset shares this slot and must
        // run either way.
        if (!BGM_MatsuriON) beginIfDue<SentaiManager>();
        return DailyReset();
    case 9: return beginIfDue<ChapelEventManager>();
    case 10: return beginIfDue<BeachBBQManager>();
    case 11: return ClassNotices();
    case 12: return beginIfDue<SuiroGaikotuManager>();
    case 13: return MarkOwnSeat();
    case 14: return EventNoticeCheck();
    }
}

void SystemManager::DailyReset() {
    // LastWeek is the latch that lets the rest run once for each change of week, though the slot
    // keeps coming round. Managers that are not there at that moment are passed over and get no
    // second chance until week changes again.
    if (week == LastWeek) return;
    LastWeek = week;
    if (auto police = PoliceManager::Instance) police->ResetPoliceMaxCnt();
    if (auto cars = CarManager::Instance) cars->BringBackWrecks();
    if (auto gang = YakuzaEventManager::Instance) {
        gang->Reset();
        gang->DestroyMob();
    }
    if (auto info = CanvasInfoManager::Instance; info && info->Text_Dead) info->Text_Dead->text = "0";
    for (auto& body : ChangeCharacter)
        if (auto actions = body ? body->get<GenericAction>() : Ref<GenericAction>()) actions->ResetTired();
    SaisenNG = false;
    if (auto students = StudentManager::Instance) students->MoneyRecovery();
}
