// Which area of the world a position belongs to, how far one sees from there, and who is switched off for it.
#include "town/town_places.hpp"

#include "npc/student_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/per_scene.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "town/frame_slots.hpp"
#include "town/picture_quality.hpp"
#include "town/quarter.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <limits>

static const EndsWithScene heights(TownPlaces::HeightNow, TownPlaces::SchlAreaNow, TownPlaces::SchlGymAreaNow);

// Negated, this is the lowest finite float, so a box that keeps the default for above has no
// floor.
constexpr float Any = std::numeric_limits<float>::max();

// A box on the ground with an optional floor and no ceiling. The comparisons are strict: a
// position exactly on an edge lies outside.
struct PlaceBox {
    CharaPlace place;
    float      left, right, near, far;         // x, then z
    float      above = -Any;
    bool       shop = false;                   // only when shops are asked for
    bool holds(Vec3 p) const { return p.x > left && p.x < right && p.z > near && p.z < far && p.y > above; }
};

// The first that holds a position counts.
static const PlaceBox places[] = {
    {CharaPlace::Convenience, -20.2f, -.59f, -39.7f, -5, -Any, true},
    {CharaPlace::Hospital, 132.43f, 184.29f, -178.43f, -159.96f, -Any, true},
    {CharaPlace::SchoolIn, 20.03f, 143.36f, 87.97f, 103.3f},
    {CharaPlace::SchoolGym, 28.9f, 58.7f, 139.24f, 194.1f},
    {CharaPlace::SchoolGround, 17, 228, 206, 332},
    {CharaPlace::SchoolBaseBall, 139, 228, 116, 210},
    {CharaPlace::SchoolOut, 16.53f, 231.3f, 12.3f, 335.18f},
    {CharaPlace::Yuhodo, 254.4f, 457.7f, 18.1f, 326.4f},
    {CharaPlace::Zeimusyo4F, 122, 168.38f, -123.75f, -84, 17},
    {CharaPlace::Zeimusyo, 122, 168.38f, -123.75f, -84},
    {CharaPlace::Jutaku, -46.2f, 259.5f, -268.2f, 15.6f},
    {CharaPlace::Yuenchi, -276, -60.9f, -235, -6.4f},
    {CharaPlace::Shiro, -505, -259.6f, -409.3f, 689},
    {CharaPlace::Mizuumi, 133, 1371, 783, 1685},
    {CharaPlace::Mizuumi, 680, 1371, 513, 1685},
    {CharaPlace::Palace, -100.6f, 113, 767, 1275},
    {CharaPlace::Farm, 0, 170, 420, 560},
};

// In the town things stand close to the eye; further out, and from the air, precision matters more: lines lie close over roads.
constexpr float TownEdge = 415, FarOut = 850, OverRoofs = 16;
constexpr float NearInTown = .07f, NearOutside = .16f, NearFarOut = .2f;

// In the school's corridors nobody sees further; from the roof one does.
constexpr float ViewInSchool = 70, SchoolRoof = 10.68f, ViewStep = 2;

// Squared metres. The gap between showing and hiding keeps people at the edge from flickering.
constexpr float ShownWithin = 1'900, HiddenBeyond = 2'000, HiddenFarBeyond = 12'500;

// With setNearClip this also changes the shared camera, so it belongs to the player's own
// position; whoever asks about somebody else should pass false.
CharaPlace TownPlaces::NowPlace(Vec3 position, bool withShops, bool setNearClip) {
    if (setNearClip && TownCamera::now().m_Camera) {
        float x = std::abs(position.x), z = std::abs(position.z);
        // Far out is tested on the sum of both distances, the town on each one alone. At height 0,
        // x 400 and z 400 give .07, x 500 and z 100 give .16, and x 500 and z 400 give .2 because
        // 900 exceeds 850.
        TownCamera::now().m_Camera->nearPlane = x + z > FarOut || position.y > OverRoofs ? NearFarOut : x <= TownEdge && z <= TownEdge ? NearInTown : NearOutside;
    }
    // Narrow boxes must stand before the wide ones around them. At x 150, z -100 a height of 20
    // meets Zeimusyo4F, a height of 5 fails its floor of 17 and falls through to Zeimusyo, and
    // Jutaku, which covers both, is never reached. A shop that is not asked for falls through in
    // the same way.
    for (auto& box : places)
        if (box.holds(position) && (withShops || !box.shop)) return box.place;
    return CharaPlace::None;
}

/// Buildings lie in their quarter: the widest box counts.
std::optional<Quarter> quarterAt(Vec3 position) {
    // Unlike NowPlace this ignores order and the shop flag. A position in the Hospital box, about
    // 958 square metres, also lies in Jutaku with about 86,758, so Jutaku's borders are returned.
    // Of two equal boxes the earlier one stays.
    const PlaceBox* widest = nullptr;
    auto ground = [](const PlaceBox& box) { return (box.right - box.left) * (box.far - box.near); };
    for (auto& box : places)
        if (box.holds(position) && (!widest || ground(box) > ground(*widest))) widest = &box;
    if (!widest) return {};
    return Quarter{{widest->left, widest->near}, {widest->right, widest->far}};
}

// Copies the position into cPos, Mx, My and Mz, from which the distance and area questions are
// answered; without a character the last values stay. Run it before AdjustFarClip, which reads
// both My and m_CharaPlace. Shops are left out, so a player in one gets the place around it.
void TownPlaces::TakePlayerPosition() {
    auto& player = TownPlayer::now();
    if (!player.m_Character) return;
    player.cPos = player.m_Character->position();
    player.Mx = player.cPos.x;
    player.My = player.cPos.y;
    player.Mz = player.cPos.z;
    m_CharaPlace = NowPlace(player.cPos, false, true);
}

// Moves the far plane by one step per call, so the view closes and opens gradually: from 200 down
// to 70 takes 65 calls. The camera is looked up only while none is remembered.
void TownPlaces::AdjustFarClip() {
    auto& view = TownCamera::now();
    if (!view.mainCamera)
        for (auto& camera : World::findTagged("MainCamera")) view.mainCamera = camera->get<Camera>();
    if (!view.mainCamera) return;
    float& far = view.mainCamera->farPlane;
    if (m_CharaPlace == CharaPlace::SchoolIn) {
        if (PictureQuality::DisplayDistance > ViewInSchool && far > ViewInSchool && TownPlayer::now().My < SchoolRoof) far -= ViewStep;
    } else if (PictureQuality::DisplayDistance > far) far += ViewStep;
}

// Handles one character per call, the one whose index equals FrameCnt, which spreads the work over
// many frames. An index past the end of the list does nothing.
void TownPlaces::CullOneByDistance() {
    auto who = FrameSlots::FrameCnt < HideDistanceCharas.size() ? HideDistanceCharas[FrameSlots::FrameCnt] : Ref<CharacterStatus>();
    if (!who || who->MovedFlag || !TownCamera::now().mainCamera) return;
    Vec3 away = who->object()->position() - TownCamera::now().mainCamera->object()->position();
    HideDistanceSqr = dot(away, away);
    // Distances stay squared to save the root: hiding starts at about 44.7 m, or 112 m with
    // HideDistanceLong, and showing below about 43.6 m. In between the character keeps its present
    // state.
    if (HideDistanceSqr > (who->HideDistanceLong ? HiddenFarBeyond : HiddenBeyond)) who->object()->setActive(false);
    else if (HideDistanceSqr < ShownWithin) who->object()->setActive(true);
}

void TownPlaces::CharaOff_MobAll() { show(Chara_MobAll, false); }
void TownPlaces::CharaOff_OtherMain() {
    if (!TownPlayer::now().ChangeCharacter.empty()) show(TownPlayer::now().ChangeCharacter[0], false);
}
// In this and the following switches true shows the group and false hides it, whatever the name
// suggests.
void TownPlaces::CharaOff_Boys(bool on) { show(CharacterBoys, on); }
void TownPlaces::CharaOff_Girls(bool on) { show(CharacterGirls, on); }
void TownPlaces::CharaOff_Police(bool on) { show(CharacterPolices, on); }
void TownPlaces::CharaOff_Teachers(bool on) { show(CharacterTeachers, on); }
void TownPlaces::CharaOff_Passerby(bool on) { show(CharacterPasserby, on); }
void TownPlaces::CharaOff_Enemy(bool on) {
    show(CharacterEnemy, on);
    // The setting is stored the other way round: on = false makes EnemyOFF true.
    if (auto settings = SettingManager::Instance) settings->EnemyOFF = !on;
}
void TownPlaces::CharaOff_Clerks(bool on) {
    show(CharacterClerks, on);
    // With the clerks gone there is nobody to buy from. Showing them again does not bring the
    // button back here.
    if (!on) TownButtons::now().TouchRig_ChangeButtonVisible_Buy(false);
}

void TownPlaces::CarOff(bool on) {
    auto& player = TownPlayer::now();
    auto& vehicles = TownVehicles::now();
    auto drive = player.m_Character ? player.m_Character->get<DriveOmbraVehicle>() : Ref<DriveOmbraVehicle>();
    // The driver has to get out before the group is switched, or the body would be tied to a
    // hidden car. A vehicle that does not hang below CarObjs is not affected.
    if (drive && drive->IsActive() && vehicles.m_Vehicle && CarObjs && vehicles.m_Vehicle->object()->isBelow(CarObjs.get()))
        player.m_CharacterController->TryStopAbility(drive, true);
    show(CarObjs, on);
}

void TownPlaces::HideTunnelEnemies() {
    auto students = StudentManager::Instance;
    if (!students) return;
    for (auto& enemy : students->EnemysTunnel) show(enemy, false);
}

// Puts the player outside any barrier area he has got into. The position is read anew for each
// area, so a move made for one counts when the next is tested.
void TownPlaces::BarrierAreaCheck() {
    auto& player = TownPlayer::now();
    if (!player.m_Character) return;
    for (auto& [upper, lower] : BarrierArea) {
        if (!Bounds{lower, upper}.holds(player.m_Character->position())) continue;
        // These abilities tie the body to a seat, a bed or a vehicle, so they are ended before it
        // is moved.
        for (Ref<Ability> ability : {Ref<Ability>(player.m_Character->get<Sit>()), Ref<Ability>(player.m_Character->get<Sleep>()), Ref<Ability>(player.m_Character->get<SegwayRide>())})
            if (ability && ability->IsActive()) ability->StopAbility(true);
        player.m_Character->setPosition(upper + Forward * 2);
    }
}
