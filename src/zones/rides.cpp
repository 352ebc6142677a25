/*
 * Moves the rides and looks after the people in them. A carriage compares who sits in it now with
 * who sat there a step ago, which tells it who has boarded and who has got up. The coaster moves
 * in its own step, the free fall's cage in an endless routine, and the balloon in the physics
 * step. They report numbered points of the ride; coaster and cage do so through the carriage's
 * Say, the balloon with the guests that hang beneath it. One table then gives the words, the voice
 * and the face for that ride and point.
 */
#include "zones/rides.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "music/sound_manager.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/sound.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"

static const Register<RideCarriage> carriage("RideCarriage", [](Fields<RideCarriage>& it) {
    it.field("Exit", &RideCarriage::Exit);
    it.field("Reach", &RideCarriage::Reach);
    it.field("Cheer", &RideCarriage::Cheer);
});
static const Register<KanranSyaGondoraRigidPivot> gondola("KanranSyaGondoraRigidPivot");
static const Register<YuenchiWayPointEvent> coaster("YuenchiWayPointEvent", [](Fields<YuenchiWayPointEvent>& it) {
    it.field("Points", &YuenchiWayPointEvent::Points); it.field("JetBoat", &YuenchiWayPointEvent::JetBoat);
    it.field("Start", &YuenchiWayPointEvent::Start); it.field("Wait", &YuenchiWayPointEvent::Wait);
});
static const Register<YuenchiFreeFallCage> cage("YuenchiFreeFallCage", [](Fields<YuenchiFreeFallCage>& it) {
    it.field("Height", &YuenchiFreeFallCage::Height);
    it.field("Wait", &YuenchiFreeFallCage::Wait);
});
static const Register<YuenchiKikyuMove> balloon("YuenchiKikyuMove", [](Fields<YuenchiKikyuMove>& it) {
    it.field("FireTrm", &YuenchiKikyuMove::FireTrm);
    it.field("speed", &YuenchiKikyuMove::speed);
    it.handler("MoveStart", &YuenchiKikyuMove::MoveStart);
});

// ---- Who rides ----

void RideCarriage::onStart() {
    seats_ = object()->allInChildren<SitObject>(true);
    static Ref<Object> last;                           // whole trains leave by the same one, and a town is large
    // The static is shared by all carriages, so it is searched for anew when it is gone, inactive
    // or not the one that this carriage names.
    if (!last || !last->active() || last->name() != Exit) last = World::find(Exit);
    exit_ = last;
}

// Goes through the seats in use and finds people by their character controller, so a guest has to
// hang beneath the seat's object to count.
std::vector<Ref<Object>> RideCarriage::riders() const {
    std::vector<Ref<Object>> all;
    for (auto& seat : seats_)
        if (seat && seat->isSitting())
            for (auto& motor : seat->object()->allInChildren<RigidbodyCharacterController>()) all.push_back(motor->object());
    return all;
}

static void cheer(Object& rider, const std::string& line) {
    constexpr float hearing = 10, smiles = 10;         // metres, seconds
    if (auto speech = rider.get<ChatEvent>()) speech->Chat(Localize::FindChat(line), hearing);
    if (auto who = rider.get<CharacterStatus>()) who->SetShapeSmile(smiles);
}

void RideCarriage::onStep() {
    constexpr float gone = 10;                         // metres: they went to another place of the town
    // Without an exit nothing below happens: nobody cheers or is set down, and the seats' zones
    // stay as they are.
    if (!exit_) return;
    float away = distance(object()->position(), exit_->position());
    auto  now = riders();
    // In the list of the last step but not in the new one means that somebody got up.
    for (auto& one : riders_)
        if (one && std::find(now.begin(), now.end(), one) == now.end() && distance(one->position(), object()->position()) < gone)
            if (auto motor = one->get<RigidbodyCharacterController>()) motor->SetPosition(exit_->position());
    for (auto& one : now)
        if (!Cheer.empty() && std::find(riders_.begin(), riders_.end(), one) == riders_.end()) cheer(*one, Cheer);
    // Replaced only here, since both loops above need the old list.
    riders_ = std::move(now);
    // A seat can be boarded only while the carriage is within Reach of the exit: with a Reach of
    // 3, one that passes at 4 metres has its seat zones off. The collider is touched only when
    // that changes.
    for (auto& seat : seats_)
        if (auto zone = seat ? seat->object()->get<Collider>() : nullptr; zone && zone->enabled() != (away <= Reach)) zone->setEnabled(away <= Reach);
}

// ---- What they say ----

enum class Joy { None, Smile, Laugh, Happy };

// What is said at one point of one ride; a point without a row passes in silence.
struct Line {
    RideType    ride;
    int         point;
    const char *girl, *boy;
    Joy         joy = Joy::None;
    const char* girlsVoice = nullptr;
};
static constexpr const char* Scream = "hito_ge_himei01_Short_m";
static constexpr Line lines[]{
    {RideType::JetCoaster, 0, "しゅっぱつー！", "よし、行くぞ！"},
    {RideType::JetCoaster, 1, "のぼるよー！", "ふはは！"},
    {RideType::JetCoaster, 3, "くるーくるよー！！", "おぉうー！！"},
    {RideType::JetCoaster, 4, "ほんぎゃぇぃー！！", "ほんぎゃぇぃー！！", Joy::None, Scream},
    {RideType::JetCoaster, 8, "またのぼるー！？", "またのぼるー！？"},
    {RideType::JetCoaster, 9, "おそらがぎゃくになったよ！あはは！", "うおぉーっ！", Joy::Smile},
    {RideType::JetCoaster, 10, "ひっひっふー！", "ひっひっふー！"},
    {RideType::JetCoaster, 11, "あー、楽しかった！", "楽しかったな！", Joy::Happy},
    {RideType::FreeFall, 0, "たかーい！", "おお、高いなー。"},
    {RideType::FreeFall, 1, "きゃーっ！！", "うおぉーっ！", Joy::Laugh, Scream},
    {RideType::FreeFall, 11, "あー、楽しかった！", "楽しかったな！", Joy::Happy},
    {RideType::Balloon, 0, "たかーい！", "おお、高いなー。"},
    {RideType::Balloon, 11, "あー、楽しかった！", "楽しかったな！", Joy::Happy},
};

static void say(Object& rider, const Line& line) {
    auto speech = rider.get<ChatEvent>();
    auto who = rider.get<CharacterStatus>();
    if (!speech || !who) return;
    bool girl = who->Sex == 1;
    speech->Chat(Localize::FindChat(girl ? line.girl : line.boy), 5);
    if (auto sounds = SoundManager::Instance(); sounds && girl && line.girlsVoice) sounds->PlayVoiceAtPoint(line.girlsVoice, rider.position());
    // Happy meets three of these tests: the face is reset, smiles, and the mood rises by 2. Laugh
    // meets two: it smiles and opens the mouth.
    if (line.joy == Joy::Happy) who->SetShapeReset();
    if (line.joy != Joy::None) who->SetShapeSmile(3);
    if (line.joy == Joy::Laugh) who->SetShapeMouthOpen(3);
    if (line.joy == Joy::Happy) who->AddMood(2);
}

// Turning ChatGreeting off silences the coaster alone, and without settings it speaks. The riders
// are used unchecked, so the list must hold no empty ones.
static void sayAll(const std::vector<Ref<Object>>& riders, RideType ride, int point) {
    auto settings = SettingManager::Instance;
    if (ride == RideType::JetCoaster && settings && !settings->ChatGreeting) return;
    for (auto& line : lines)
        if (line.ride == ride && line.point == point)
            for (auto& rider : riders) say(*rider, line);
}

void RideCarriage::Say(RideType ride, int point) const { sayAll(riders(), ride, point); }

// ---- The big wheel ----

void KanranSyaGondoraRigidPivot::onStart() { upright_ = object()->parent()->rotation(); }
// Writes the rotation noted at the start back in each step, which undoes whatever has tilted the
// parent since.
void KanranSyaGondoraRigidPivot::onStep() { object()->parent()->setRotation(upright_); }

// ---- The roller coaster ----

void YuenchiWayPointEvent::onStart() {
    auto rail = makeObject("Track", object());
    track_ = rail->add<PathMover>();
    track_->Points = Points;
    track_->Closed = true;
    // The mover never runs by itself. It serves as the measure of the closed line, which is asked
    // for its length and for the point at a distance.
    track_->Playing = false;
    // Counted from Start up to Start plus one round, not from 0; the end of the round, the brakes
    // and the marks all reckon with that.
    travelled_ = Start;
    waits_ = Wait;
    place();
}

/// The chain draws it up, everything else does the slope.
void YuenchiWayPointEvent::onStep() {
    constexpr float chain = 4.5f, fastest = 19, pull = 9.8f, rub = 0.004f, brakes = 22;    // metres a second, of its square, metres
    float step = Time::step(), whole = track_->length();
    if (waits_ > 0) {
        waits_ -= step;
        // The marks begin again as the wait runs out, and the train moves from the next step on.
        if (waits_ <= 0) told_ = 0;
        return;
    }
    Vec3  here = track_->pointAt(travelled_), ahead = track_->pointAt(travelled_ + 2);
    // Steepness over the next 2 metres, from -1 straight up to 1 straight down. A drop of 1 metre
    // over 2 gives 0.5, which adds 4.9 metres a second in each second. The lower bound of 0.1
    // keeps the division from blowing up where both points coincide.
    float fall = (here.y - ahead.y) / std::max(distance(here, ahead), 0.1f);
    // The lower limit is the chain: however steep the climb, the speed is held at 4.5. The rubbing
    // grows with the square, so at 10 metres a second it takes away 0.4 in each second.
    speed_ = std::clamp(speed_ + (fall * pull - rub * speed_ * speed_) * step, chain, fastest);
    float left = Start + whole - travelled_;
    // Caps the speed by the way left: 14.2 at 22 metres, 7 at 10, nearly 1 at the end. It has to
    // follow the clamp, as it goes below the chain's speed. It stays above 0, so the train does
    // arrive.
    if (left < brakes) speed_ = std::min(speed_, 1 + left * 0.6f);
    travelled_ += speed_ * step;
    // Set back to Start exactly, so that what it overshot is not carried into the next round.
    if (travelled_ >= Start + whole) {
        travelled_ = Start;
        speed_ = 0;
        waits_ = Wait;
    }
    place();
    tell();
}

void YuenchiWayPointEvent::place() {
    constexpr float car = 3, above = 0.15f;
    float whole = track_->length();
    for (size_t i = 0; i < JetBoat.size(); i++) {
        // Each car is 3 metres behind the one before. The added length keeps the remainder from
        // turning negative: on a track of 200 metres with the first car at 2, the second is at
        // 199.
        float at = std::fmod(travelled_ - static_cast<float>(i) * car + whole, whole);
        // It looks along the line from 0.8 metres behind its middle to 0.8 ahead, both wrapped
        // where the track closes.
        Vec3  middle = track_->pointAt(at), way = track_->pointAt(std::fmod(at + 0.8f, whole)) - track_->pointAt(std::fmod(at - 0.8f + whole, whole));
        if (JetBoat[i]) JetBoat[i]->setPose(middle + Up * above, Quat::looking(way));
    }
}

/// Shares of the way at which the riders have something to say.
void YuenchiWayPointEvent::tell() {
    // The shares have to rise, because only the next mark is compared, one in a step. On a track
    // of 400 metres, 0.24 is reached 96 metres after Start.
    static constexpr struct { float share; int point; } marks[]{{0.01f, 0}, {0.09f, 1}, {0.24f, 3}, {0.34f, 4}, {0.46f, 8}, {0.62f, 9}, {0.78f, 10}, {0.97f, 11}};
    float share = (travelled_ - Start) / track_->length();
    if (told_ >= static_cast<int>(std::size(marks)) || share < marks[told_].share) return;
    for (auto& boat : JetBoat)
        if (auto riders = boat ? boat->get<RideCarriage>() : nullptr) riders->Say(RideType::JetCoaster, marks[told_].point);
    told_++;
}

// ---- The free fall ----

void YuenchiFreeFallCage::onStart() { start(Ride()); }

/// Whoever stands where it comes down is swept aside.
static void sweep(const Object& cage, const std::vector<Ref<Object>>& riders) {
    constexpr float reach = 2.6f, strength = 300, hurts = 5, lies = 3;     // metres, newtons for one step, points, seconds
    static const uint32_t people = layerMask({"Player", "Enemy"});
    std::array<Ref<Collider>, 20> below;
    int count = Physics::overlap(cage.position(), reach, below, people, Triggers::Ignore);
    for (int i = 0; i < count; i++) {
        auto who = below[static_cast<size_t>(i)]->object();
        auto limbs = who->get<RagdollGenerater>();
        auto health = who->get<CharacterHealth>();
        // The riders may be within reach as well, so they are left out by the list.
        if (!limbs || !health || isFallen(*who) || std::ranges::find(riders, who) != riders.end()) continue;
        health->Damage(hurts, cage.position(), {}, 0, {}, {});
        limbs->RagdollON(lies, false);
        limbs->AddExplosionForceRigidbodies(strength, cage.position(), reach * 2, 1);
    }
}

// The height above the starting place stays between 0 and Height, and one endless loop takes the
// cage through waiting, climbing, pausing and falling. The two helpers hold references to the
// routine's own variables, which live as long as it does. Without a carriage beneath it the cage
// still moves, but says nothing and sweeps nobody.
Routine YuenchiFreeFallCage::Ride() {
    constexpr float climb = 2.6f, pause = 4, brakes = 11, slow = 1.2f, head = 1.2f;        // metres a second, seconds, metres
    auto  seats = object()->inChildren<RideCarriage>(true);
    Vec3  below = object()->localPosition();
    float high = 0, speed = 0;
    auto  tell = [&](int point) { if (seats) seats->Say(RideType::FreeFall, point); };
    auto  place = [&] { object()->setLocalPosition(below + Up * high); };
    while (true) {
        co_await seconds(Wait);
        for (; high < Height; high = std::min(high + climb * Time::step(), Height)) {
            place();
            co_await nextFrame();
        }
        tell(0);
        co_await seconds(pause);
        tell(1);
        bool swept = false;
        for (speed = 0; high > 0; high = std::max(high - speed * Time::step(), 0.f)) {
            // Once in each fall, in the last 1.2 metres; the exchange sees to it that later frames
            // skip it.
            if (high < head && !std::exchange(swept, true) && seats) sweep(*object(), seats->riders());
            // Free fall down to 11 metres, then 12 percent of the speed is left after each second,
            // but no less than 1.2. From 31 metres it reaches about 19.8 metres a second and has
            // slowed to 1.2 some 2 metres above the bottom. The power of the step makes the
            // braking the same at any frame rate.
            speed = high > brakes ? speed + 9.8f * Time::step() : std::max(slow, speed * std::pow(0.12f, Time::step()));
            place();
            co_await nextFrame();
        }
        // The loop ends as the height becomes 0, before that was placed, so the cage is set down
        // here.
        place();
        tell(11);
    }
}

// ---- The balloon ----

static bool mayRide(const Contact& guest) {
    // A guest's trigger colliders do not count, only a solid one whose object has a character
    // controller.
    return guest.other && !guest.other->isTrigger() && guest.otherObject && guest.otherObject->get<RigidbodyCharacterController>();
}

void YuenchiKikyuMove::onTriggerEnter(const Contact& guest) {
    if (!mayRide(guest)) return;
    // As a child the guest is carried along, and the flight looks for its riders among the
    // children.
    guest.otherObject->setParent(object());
    // Further guests change nothing, either in flight or while the 1.5 seconds run.
    if (next_ < 0 && !waitsFor("MoveStart")) later("MoveStart", 1.5f);
}

void YuenchiKikyuMove::onTriggerLeave(const Contact& guest) {
    // Whoever has been given another parent meanwhile is left there.
    if (!mayRide(guest) || guest.otherObject->parent() != object()) return;
    auto who = guest.otherObject->get<CharacterStatus>();
    guest.otherObject->setParent(who ? who->DefaultParent : nullptr);
}

// Counts up until a name is not found, so a gap ends the route: with 1, 2 and 4 in the town it
// flies to 1 and 2 only.
void YuenchiKikyuMove::onStart() {
    while (auto point = World::find("Sky_Balloon_" + std::to_string(MovePoints.size() + 1))) MovePoints.push_back(point);
}

void YuenchiKikyuMove::MoveStart() {
    if (next_ >= 0 || MovePoints.empty()) return;
    next_ = 0;
    if (auto maker = ParticleManager::Instance; maker && FireTrm) flame_ = maker->MakeParticle(FireTrm, ParticleKind::Fire, false, false);
}

void YuenchiKikyuMove::onPhysicsStep() {
    if (next_ < 0) return;
    Vec3  to = MovePoints[static_cast<size_t>(next_)]->position(), way = to - object()->position();
    float step = speed * Time::physicsStep();
    // Takes the point itself once no more than a step is left. That prevents overshooting, and a
    // way of length zero is never normalised.
    object()->setPosition(length(way) <= step ? to : object()->position() + normalised(way) * step);
    if (length(way) > step) return;
    std::vector<Ref<Object>> riders;
    for (auto& one : object()->children())
        if (one->get<RigidbodyCharacterController>()) riders.push_back(one);
    // The riders are gathered on arrival, so those who climbed in during the flight speak, too.
    if (next_ == 0) sayAll(riders, RideType::Balloon, 0);
    if (++next_ < static_cast<int>(MovePoints.size())) return;
    // Waits where it is; the next guest to climb in sends it to the first point again.
    next_ = -1;
    sayAll(riders, RideType::Balloon, 11);
    if (flame_) flame_->destroy();
}
