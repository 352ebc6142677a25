#include "people/abilities/does.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "town/town_player.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// How the camera moves: it glides after its anchor, comes round behind who walks on, and stays on this side of walls.

constexpr float Room = 0.18f;                  // metres that it keeps free around itself: more than the near plane's corners
constexpr float Nearest = 0.22f;               // of the distance that it should have
constexpr float BeforeWall = 0.38f;            // of that distance: as near it comes to stay before a wall that one looks over
constexpr float Chosen = 2;                    // seconds that it leaves a walker's view as the player turned it

/// Who swims or lies is seen from above. On foot it stays higher than hems are, also behind the smallest; who flies may look up.
float CameraController::LowestPitch() const {
    constexpr float overWater = 14;
    if (TownPlayer::DiveModeNow) return Dive::LevelView;
    if (TownPlayer::SwimModeNow) return overWater;
    if (view_.fromAbove > 0) return view_.fromAbove;
    float lowest = std::max(State().m_MinPitchLimit, Aside != 0 || posed_ ? 0.f : -90.f);  // nobody poses for a view from below
    auto  motor = StandsFree() ? m_Character->get<RigidbodyCharacterController>() : nullptr;
    if (!motor || (motor->m_Fly && motor->m_Fly->IsActive())) return lowest;
    constexpr float hems = 0.95f;              // metres
    float over = LookedAt().y - m_Character->drawn().at.y, away = std::max(-State().m_CameraOffset.z, 1.f);
    return std::max(lowest, degrees(std::asin(std::clamp((hems - over) / away, -1.f, 1.f))));
}

void CameraController::Turn(float yaw, float pitch) {
    if (yaw == 0 && pitch == 0) return;
    m_Yaw += yaw;
    m_Pitch += pitch;
    untouched_ = 0;
    chosen_ = true;
}

void CameraController::Look() {
    constexpr float aside = 30, overHeads = 17;              // degrees: past the microphone; down
    auto before = std::exchange(view_, PlayerView(*m_Character, m_CameraStates));
    if (view_.sits && !before.sits) m_Pitch = std::max(m_Pitch, overHeads);
    if (!view_.performs || before.performs) return;
    bool over = view_.anchor->get<VehicleBaseController>().alive();    // drums and desks, between the cymbals
    Turn(turnBetween(m_Yaw, m_Character->angles().y + 180 - (over ? 0 : aside)), m_StartPitch - m_Pitch);
}

void CameraController::ImmediatePosition() {
    if (!m_Character) return;
    Look();
    auto& state = State();
    ImmediatePosition(state.m_ViewMode == CameraViewMode::Pseudo3D ? Quat::looking(state.m_LookDirection) : Quat::angles(m_StartPitch, m_Character->angles().y, 0));
}

void CameraController::ImmediatePosition(Quat targetRotation) {
    if (!m_Character) return;
    Look();
    Vec3 angles = targetRotation.angles();
    m_Pitch = pitch_ = turnBetween(0, angles.x);
    m_Yaw = yaw_ = angles.y;
    yawSpeed_ = pitchSpeed_ = aside_ = 0;
    chosen_ = false;
    speed_ = {};
    side_ = ToTheSide();
    at_ = LookedAt();
    distance_ = 1e9f;
    lift_ = 0;
    Place();
    lift_ = OverCrests();
    if (lift_ > 0) Place();
}

void CameraController::onLateStep() {
    float seconds = Time::step();
    if (partner_ && Time::scale() == 0) return OverTheShoulder();
    partner_ = nullptr;
    if (!m_Character || seconds <= 0) return;
    Look();
    if (view_.eyes) {
        if (camera_) camera_->subject.reset();
        return object()->setPose(view_.eyes->drawn().at, view_.eyes->drawn().turn);
    }
    TurnBehind(seconds);
    float lowest = LowestPitch();
    if (lowest < lowestPitch_ && m_Pitch <= lowestPitch_) m_Pitch = std::min(m_Pitch, m_StartPitch);         // whatever held it up is over
    lowestPitch_ = lowest;
    m_Pitch = std::clamp(m_Pitch, lowest, State().m_MaxPitchLimit);
    Glide(seconds);
    Place();
    constexpr float quick = 3;                 // a second
    lift_ += (OverCrests() - lift_) * clamp01(quick * seconds);
}

/// With one thumb on the stick nobody has another for the camera. What the player has chosen stays for a while; who walks towards it is
/// left alone, and who steps aside hardly loses sight of what lies ahead. No thumb goes quite straight: a little to the side is no bend.
void CameraController::TurnBehind(float seconds) {
    constexpr float quick = 5, level = 14;     // degrees: one flies where one looks, and straight ahead is meant
    constexpr float aside = 0.3f;              // of its pace, for who goes at right angles to it
    constexpr float little = 20, much = 60;    // degrees
    untouched_ += seconds;
    float left = turnBetween(m_Yaw, m_Character->drawn().turn.angles().y);
    if (view_.follows) {
        m_Yaw += left * clamp01(quick * seconds);
        return;
    }
    auto motor = m_Character->get<RigidbodyCharacterController>();
    if (!motor || !motor->m_Moving || untouched_ < Chosen) return;
    float pace = std::lerp(aside, 1.f, std::max(std::cos(radians(left)), 0.f)) * length(motor->m_InputVector) * clamp01((untouched_ - Chosen) * 2);
    m_Yaw += TurnsBehind * std::sin(radians(left)) * inverseLerp(little, much, std::abs(left)) * pace * seconds;
    if (!motor->m_Fly || !motor->m_Fly->IsActive()) m_Pitch += (m_StartPitch - m_Pitch) * clamp01(0.5f * seconds);
    else if (std::abs(m_Pitch) < level) m_Pitch -= m_Pitch * clamp01(4 * seconds);
}

/// Nobody but the player says from where it looks, and it looks at a whole body.
bool CameraController::StandsFree() const {
    return LooksAtBody() && Aside == 0 && !view_.follows && !posed_ && State().m_ViewMode == CameraViewMode::ThirdPerson;
}

/// Not a seat or a car, but also the neck of who lies.
bool CameraController::ShowsBody() const { return LooksAtBody() || view_.lies || view_.performs; }

/// The point that the picture is about.
Vec3 CameraController::LookedAt() const {
    return view_.anchor->drawn().at + Up * (view_.above + State().m_CameraOffset.y + State().m_VerticalOffset);
}

float CameraController::ToTheSide() const {
    return State().m_CameraOffset.x + view_.beside + Aside * 2 * std::max(distance_, 0.f) * std::tan(radians(FieldOfView() / 2));
}

void CameraController::Glide(float seconds) {
    const CameraState& state = view_.preset;
    constexpr float quick = 10;                // a second, over the shoulder and back
    constexpr float kerbs = 0.18f, drops = 0.3f;             // seconds: steps do not shake it; of its distance: who jumps down stays in view
    side_ += (ToTheSide() - side_) * clamp01(quick * seconds);
    Vec3 goal = LookedAt();
    if (length(goal - at_) > 8) at_ = goal;    // it was put somewhere else
    if (state.m_MoveSmoothing > 0) {
        Vec3 next = smoothDamp(at_, goal, speed_, state.m_MoveSmoothing, seconds);
        next.y = lerp(at_.y, goal.y, 1 - std::exp(-seconds / std::max(state.m_MoveSmoothing * 2, kerbs)));
        next.y = std::min(next.y, goal.y + std::max(distance_, 1.f) * drops);
        at_ = next;
    } else at_ = goal;
    if (state.m_TurnSmoothing > 0) {
        yaw_ += turnBetween(yaw_, smoothDamp(yaw_, yaw_ + turnBetween(yaw_, m_Yaw), yawSpeed_, state.m_TurnSmoothing, seconds));
        pitch_ = smoothDamp(pitch_, m_Pitch, pitchSpeed_, state.m_TurnSmoothing, seconds);
    } else {
        yaw_ = m_Yaw;
        pitch_ = m_Pitch;
    }
}

/// What it looks past does not stop it.
static uint32_t walls() {
    static const uint32_t layers =
        ~layerMask({"ClearEffects", "NoQuery", "Water", "Interface", "SmallNear", "Props", "EquipItemCol", "Weapon", "AICollisionIgnored",
                    "Marker", "Goods", "CarCol", "Sit", "Ragdoll", "Tiny", "Plants", "CharacterCollider", "VisualEffect", "Enemy", "Player"});
    return layers;
}

/// How far a ball gets on its way.
float CameraController::FreeDistance(Vec3 from, Vec3 way, float wanted) const {
    RayHit wall;
    return Physics::sphere(from, Room, way, &wall, wanted, walls(), Triggers::Ignore, view_.carrier) ? wall.distance : wanted;
}

/// How far back it gets: past what is thin, which fades before it, and as far as a wall.
float CameraController::Behind(Vec3 from, Vec3 backwards, float wanted, bool* past) const {
    constexpr float beside = 0.5f;             // metres to each side of a thin thing
    float free = FreeDistance(from, backwards, wanted);
    if (free >= wanted) return free;
    Vec3  aside = normalised(cross(Up, backwards)) * beside;
    float beyond = wanted;
    for (Vec3 side : {aside, -aside}) {
        if (FreeDistance(from, side, beside) < beside) return free;
        beyond = std::min(beyond, FreeDistance(from + side, backwards, wanted));
    }
    if (beyond <= free + 2 * beside) return free;
    if (past) *past = true;
    return beyond;
}

/// How much of the way from somebody's body to an eye is free of walls that one looks over.
static float beforeParapet(Vec3 body, Vec3 eye, Ref<Object> self) {
    static const uint32_t upright = walls() & ~layerMask({"Ground", "Stairs", "Furniture"});
    constexpr float       steep = 0.5f;        // nobody looks into the ground
    float                 way = distance(eye, body);
    RayHit                wall;
    return way > 0 && Physics::ray(body, eye - body, &wall, way, upright, Triggers::Ignore, self) && std::abs(wall.normal.y) < steep ? wall.distance / way : 1;
}

/// It feels ahead and to both sides of its way back, and comes nearer before anything gets in between. Gives the turn to the next place
/// with enough room, the more urgently the less there is: for who has just come to stand there. Walkers and whoever has chosen a view keep it.
float CameraController::FeelAround(Vec3 from, Vec3 backwards, float free, float wanted) {
    constexpr float feelers[] = {14, 32, 60, 90, 118};            // degrees
    constexpr float slack = 0.5f, ahead = 0.35f;             // metres; seconds
    constexpr float enoughToStand = 0.62f, nearest = 0.35f;  // shares of the distance that it should have
    constexpr float keeps = 25;                // degrees by which it favours the side that it turns to
    auto  motor = m_Character->get<RigidbodyCharacterController>();
    bool  walks = motor && motor->m_Moving;
    if (walks && untouched_ > Chosen) chosen_ = false;
    bool  stays = walks || chosen_;
    float enough = wanted * enoughToStand, soon = free;
    if (Vec3 way = flat(speed_) * ahead; length(way) > 0.1f)
        soon = std::min(free, Behind(from += normalised(way) * FreeDistance(from, way, length(way)), backwards, wanted));
    comfort_ = soon;
    leans_ = 0;
    auto  before = [&](float high, Vec3 way, float room) { return room * beforeParapet(m_Character->drawn().at + Up * (m_Character->scale().y * high), from + way * room, view_.carrier); };
    auto  open = [&](Vec3 way, float room) {   // it stays before a parapet or looks over it, but not over one that cuts them off at the hips
        float hips = before(.5f, way, room);
        return hips < wanted * BeforeWall ? hips : before(.95f, way, room);
    };
    float now = stays ? soon : open(backwards, soon), best = 0, cost = 1e9f;
    for (float side : {-1.f, 1.f}) {
        float first = 0;
        for (float degrees : feelers) {
            bool near = degrees <= feelers[1];
            if (!near && (stays || now >= enough)) break;
            Vec3  way = Quat::around(Up, side * degrees) * backwards;
            float room = Behind(from, way, wanted);
            if (degrees == feelers[0]) first = room;
            else if (near) {                   // both, or it is only a post
                comfort_ = std::min(comfort_, std::max(first, room) + slack);
                leans_ -= side * (1 - std::max(first, room) / wanted);
            }
            if (stays || open(way, room) < enough) continue;
            float price = degrees - (side * aside_ > 0 ? keeps : 0);
            if (price < cost) {
                cost = price;
                best = side * degrees;
            }
            if (!near) break;
        }
    }
    comfort_ = std::min(free, std::max(comfort_, nearest * wanted));
    if (stays) return leans_ = 0;
    return best * clamp01(2 * (1 - now / enough));
}

/// Softly to where there is room.
void CameraController::MakeRoom(float turn, float seconds) {
    constexpr float quick = 4, fastest = 200, starts = 900, leans = 45;      // a second; degrees a second, and a second more
    aside_ = moveTowards(aside_, std::clamp(turn * quick, -fastest, fastest) + leans_ * leans, starts * seconds);
    m_Yaw += aside_ * seconds;
}

/// A wall between them makes it neither leap nor press itself into their head: it glides past, or stays on the far side where there
/// is no room on theirs, and the wall is left out of the picture. `away`: as far as it has come gliding.
float CameraController::PastWalls(Vec3 from, Vec3 backwards, float free, float wanted, float away) {
    constexpr float most = 1.3f, behind = 0.36f, enough = 0.3f;          // shares of the distance that it should have: further, it was put somewhere else
    constexpr float leap = 0.6f, quick = 5, ceiling = -0.6f, steep = 0.7f;       // metres that nobody minds; a second; how far its normal looks down, and its way up
    const float     more = view_.lies ? 0.3f : 0;  // a whole body is longer than a back is wide
    RayHit          wall;
    if (away > wanted * most) away = free;
    if (free < wanted * (more + (inwards_ == Vec3{} ? Nearest : enough))) {
        float goal = wanted * (more + behind), beyond = goal;
        for (float on : {0.f, 0.2f, 0.4f, 0.6f, 0.8f, 1.1f, 1.4f})       // no need to stand in the wall, if it is not a hill
            if (!Physics::touches(from + backwards * (goal + on), Room * 0.8f, walls(), Triggers::Ignore, view_.carrier)) {
                beyond = goal + on;
                break;
            }
        away = std::max(moveTowards(std::min(distance_, wanted), beyond, quick * Time::step()), wanted * Nearest);
    } else if (away - free < leap) away = std::min(away, free);
    inwards_ = {};
    if (away <= free || !Physics::sphere(from, Room, backwards, &wall, away, walls(), Triggers::Ignore, view_.carrier) || (wall.normal.y < ceiling && backwards.y > steep)) return std::min(away, free);
    wall_ = wall.point;
    Vec3 side = flat(wall.normal);             // of a parapet it may meet the top
    inwards_ = normalised(length(side) > 0.5f ? side : -flat(backwards));
    hidden_ = true;
    return away;
}

/// Cars that pass do not stop it, but it looks out of none, as long as one does not stand at their back.
float CameraController::BeforeCars(Vec3 from, Vec3 backwards, float away) const {
    static const uint32_t cars = layerMask({"CarCol", "Vehicle"});
    constexpr float       pane = 0.45f;        // metres that a windscreen leans out before what is solid
    RayHit                car;
    if (!Physics::touches(from + backwards * away, pane, cars, Triggers::Ignore, view_.carrier)) return away;
    bool stops = Physics::sphere(from, pane, backwards, &car, away, cars, Triggers::Ignore, view_.carrier) && car.distance > -State().m_CameraOffset.z * Nearest;
    return stops ? car.distance : away;
}

void CameraController::Place() {
    const CameraState& state = State();
    Quat turn = state.m_ViewMode == CameraViewMode::Pseudo3D ? Quat::looking(state.m_LookDirection) : Quat::angles(std::min(pitch_ + lift_, std::max(pitch_, state.m_MaxPitchLimit)), yaw_, 0);

    // First to the side, then back: each way only as far as it is free. The start lies inside the body, which is never in a wall.
    Vec3  from = at_, side = turn * Vec3{side_, 0, 0};
    if (LooksAtBody()) {
        Vec3 heart = m_Character->drawn().at;
        heart.y = std::min(at_.y, heart.y + 1.1f * m_Character->scale().y);
        Vec3 up = at_ - heart;
        from = heart + normalised(up) * FreeDistance(heart, up, length(up));
    }
    float beside = side != Vec3{} ? FreeDistance(from, side, length(side)) : 0;
    if (beside > 0) from += normalised(side) * beside;

    float wanted = -state.m_CameraOffset.z;
    Vec3  backwards = turn * Vec3{0, 0, -1};
    hidden_ = false;
    float free = Behind(from, backwards, std::max(wanted, 0.f), &hidden_), comfort = free;
    if (StandsFree() && wanted > 0) {
        float aside = FeelAround(from, backwards, free, wanted);
        comfort = comfort_;
        Vec3  waist = m_Character->drawn().at + Up * (m_Character->scale().y * .6f);
        float share = hidden_ ? 1 : beforeParapet(waist, from + backwards * comfort, view_.carrier), before = share * comfort - Room;
        if (share < 1 && before > BeforeWall * wanted) comfort = before;
        MakeRoom(aside, Time::step());
    } else aside_ = 0;
    constexpr float in = 12, quickest = 10, back = 4;        // a second; metres a second
    float step = Time::step(), missing = comfort - distance_;
    if (missing < 0) comfort = distance_ + std::max(missing * clamp01(in * step), -quickest * step);
    else comfort = std::min(comfort, distance_ + back * step);
    if (free < wanted && ShowsBody()) distance_ = PastWalls(from, backwards, free, wanted, comfort);
    else {
        distance_ = std::min(free, comfort);
        inwards_ = {};
    }
    if (StandsFree() && distance_ > 0) distance_ = BeforeCars(from, backwards, distance_);
    if (wanted < 0) distance_ = wanted;        // in front of it
    if (Aside != 0 && distance_ > 0) {         // a car stands in the way to the side: it turns away from them instead
        float missing = std::atan2(std::abs(side_), distance_) - std::atan2(beside, distance_);
        turn = Quat::around(Up, degrees(std::copysign(missing, side_))) * turn;
    }
    object()->setPose(from + backwards * distance_, turn);
    if (!camera_) return;
    camera_->fieldOfView = FieldOfView() - view_.closer;
    ShowWhole(from);
}

/// By how many degrees it has to rise until no crest and no stair cuts off the feet of whom it follows.
/// Whoever looks up at the sky is left alone.
float CameraController::OverCrests() const {
    static const uint32_t ground = layerMask({"Ground", "Stairs"});
    constexpr float       most = 28, step = 4, shins = 0.2f, feet = 0.15f;     // degrees; metres up and to each side
    auto motor = StandsFree() && distance_ > 0 && m_Pitch > -1 ? m_Character->get<RigidbodyCharacterController>() : nullptr;
    if (!motor || (motor->m_Fly && motor->m_Fly->IsActive()) || TownPlayer::SwimModeNow) return 0;
    Vec3 from = object()->position() + object()->forward() * distance_, aside = object()->right() * feet;
    for (float lift = 0; lift <= most; lift += step) {
        Vec3 eye = from - Quat::angles(pitch_ + lift, yaw_, 0) * Forward * distance_;
        for (Vec3 side : {aside, -aside}) {
            Vec3 leg = m_Character->drawn().at + (Up * shins + side) * m_Character->scale().y;
            if (!Physics::ray(leg, eye - leg, nullptr, distance(eye, leg), ground, Triggers::Ignore, view_.carrier)) return lift;
        }
    }
    return 0;
}

/// It looks from above at who dives, in shallow water through the surface.
static bool looksIntoWater(const Object& diver, Vec3 from) {
    auto swim = TownPlayer::DiveModeNow ? diver.get<Swim>() : nullptr;
    return swim && swim->InWater() && from.y > swim->Surface();
}

static Vec3 headOf(const Object& body) {
    auto bones = body.get<Animator>();
    auto head = bones ? bones->bone(Bone::Head) : Ref<Object>();
    return (head ? head->position() : body.position() + Up * (1.3f * body.scale().y)) + Up * 0.08f;
}

/// Nobody and nothing hides whom it follows, and the tiny not even their own chair.
void CameraController::ShowWhole(Vec3 from) {
    static const uint32_t lookedPast = layerMask({"SmallNear", "Props", "Goods", "Plants", "Tiny"});
    constexpr float low = 0.4f, face = 0.1f;   // metres: half of whoever does not look over its back
    auto motor = ShowsBody() && distance_ > 0 ? m_Character->get<RigidbodyCharacterController>() : nullptr;
    camera_->subject.reset();
    if (!motor) return;
    Vec3  way = object()->position() - from;
    float half = motor->StandingHeight() / 2;
    Vec3  middle = m_Character->drawn().at + Up * half;
    if (view_.performs) {                      // an instrument stands before them: it is enough to see the face
        half = face;
        middle.y = headOf(*m_Character).y;
    }
    bool  hidden = hidden_ || looksIntoWater(*m_Character, object()->position()) || beforeParapet(middle + Up * (half * .4f), object()->position(), view_.carrier) < 1 ||
                   Physics::ray(from, way, nullptr, length(way), lookedPast, Triggers::Ignore, view_.carrier) || (half < low && does<Sit>(*m_Character));
    camera_->subject = {middle, half, hidden, wall_, inwards_};
}

/// From beside one's own head, so near that it is out of the picture, or from so many degrees round whom one talks to.
Vec3 CameraController::TalkingEye(Vec3 mine, Vec3 theirs, TalkingSide from) const {
    constexpr float behind = 0.4f, beside = 0.3f, least = 0.7f, over = 0.2f;       // metres
    Vec3 straight = flat(theirs - mine), way = Quat::around(Up, from.round) * normalised(straight);
    if (from.round != 0) mine = theirs - way * FreeDistance(theirs, -way, length(straight)) + Up * (mine.y - theirs.y);
    Vec3 side = cross(Up, way) * from.shoulder, eye = mine + side * FreeDistance(mine, side, beside);
    eye -= way * FreeDistance(eye, -way, behind);
    if (float near = dot(theirs - eye, way); near < least) eye -= way * FreeDistance(eye, -way, least - near);
    if (float high = eye.y - theirs.y - over; high > 0) eye -= Up * FreeDistance(eye, -Up, high);             // it stoops to children and to who sits
    return eye;
}

static bool playsPiano(const Object& who) {
    auto sit = does<Sit>(who) ? who.get<Sit>() : nullptr;
    return sit && sit->m_SitObject && sit->m_SitObject->ActionType == GenericActionType::Piano02;
}

/// The first from where nothing hides their face and what they do. It stays for the whole talk.
CameraController::TalkingSide CameraController::FreeSide(Vec3 mine, Vec3 theirs) const {
    constexpr float       face = 0.12f, chest = 0.35f;       // metres: its half; below it
    static const uint32_t things = walls() | layerMask({"Props"});
    const bool            plays = playsPiano(*partner_);     // from before it one would stand in it
    for (TalkingSide side : {TalkingSide{1, 0}, {-1, 0}, {1, 40}, {-1, -40}, {1, 75}, {-1, -75}}) {
        if (plays && std::abs(side.round) < 75) continue;
        Vec3 eye = TalkingEye(mine, theirs, side), way = eye - theirs, heart = theirs - Up * chest;
        if (!Physics::sphere(theirs, face, way, nullptr, length(way), walls(), Triggers::Ignore, partner_) && !Physics::touches(eye, Room, things, Triggers::Ignore, partner_) &&
            !Physics::ray(heart, eye - heart, nullptr, distance(eye, heart), things, Triggers::Ignore, partner_))
            return side;
    }
    return {};
}

/// Left of the page that lies on the right.
void CameraController::OverTheShoulder() {
    constexpr float aside = 19;                // degrees to the left quarter of the picture
    if (!camera_ || !m_Character || !LooksAtBody()) return;
    Vec3 mine = headOf(*m_Character), theirs = headOf(*partner_);
    if (length(flat(theirs - mine)) < 0.1f) return;
    if (!talking_) talking_ = FreeSide(mine, theirs);
    Vec3 from = TalkingEye(mine, theirs, *talking_), look = Quat::looking(theirs - from).angles();
    object()->setPose(from, Quat::angles(look.x, look.y + aside, 0));
    float half = std::max(theirs.y - partner_->position().y, 0.5f) / 2;
    camera_->subject = {partner_->position() + Up * half, half, false, {}, {}, true};
}

void CameraController::onDisable() {
    if (camera_) camera_->subject.reset();
}
