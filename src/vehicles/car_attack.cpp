/*
 * Decides what a vehicle's collision does: whom it stops before, what it damages, and what is
 * heard and said about it. onCollisionEnter runs first the part for people, then Counts, which
 * lets only other things through, and then noise and damage. The damage goes out under
 * m_Originator, which SetAttacker sets to the driver and which falls back to the vehicle itself.
 * Driver and passenger speak from MakeNoise, so its pause limits them as well.
 */
#include "vehicles/car_attack.hpp"

#include "core/localize.hpp"
#include "music/sound_manager.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "traffic/agent_controller.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<CarAttack, DestructableS> type("CarAttack", [](Fields<CarAttack>& it) {
    it.field("hitLayers", &CarAttack::hitLayers);
    it.field("ON", &CarAttack::ON);
    it.field("AlwaysON", &CarAttack::AlwaysON);
    it.field("m_DestroyOnCollision", &CarAttack::m_DestroyOnCollision);
    it.field("DamageMaxON", &CarAttack::DamageMaxON);
    it.field("DamageMax", &CarAttack::DamageMax);
    it.field("m_DefaultImpactSound", &CarAttack::m_DefaultImpactSound);
    it.field("m_Originator", &CarAttack::m_Originator);
    it.field("Passenger_ChatEvent", &CarAttack::Passenger_ChatEvent);
    // MakeNoise calls it by this name through later, so both have to change together.
    it.handler("PassengerReaction", &CarAttack::PassengerReaction);
});

static const char* const policeLines[] = {"車を止めろ！ひくぞ！", "あきらめろ！はねるぞ！", "交通ルールを守りましょう！"};
static const char* const insults[] = {"何やってんだテメー！", "どこに目つけてんだー！", "ふざけんじゃねーぞ！", "ジャマだ！どけ！", "オラオラァーッ！", "前見て走れコノヤロー！", "チッ！", "しばくぞゴルァ！"};
static const char* const apologies[] = {"おっと、ごめんね。", "ごめん、わざとじゃないんだ。", "あはは、ぶつけちゃった。", "あーあ、ぶつけちゃったねえ！", "ごめん、気にしないで！", "ごめん、忘れて！",
                                        "平気平気、でしょ！？", "あはは、ごめんね。", "ただのかすり傷だよ。"};
static const char* const passengerLines[] = {"ちゃんと運転して！", "ちょっと、何してんの！？", "ぎゃっ！停めて―！！", "何てことすんの！？", "ヒィー！！"};

template<size_t count> static std::string oneOf(const char* const (&lines)[count]) { return lines[Chance::range(0, static_cast<int>(count))]; }

void CarAttack::onStart() {
    carModel_ = object()->get<VehicleController>();
    body_ = object()->get<Body>();
    visibility_ = object()->inChildren<IsRendered>(true);
    hitColliders_ = object()->all<Collider>();
    // A mask of zero counts as not set and gets the usual layers.
    if (!hitLayers) hitLayers = layerMask({"Player", "Enemy", "CharacterCollider", "Vehicle", "Props", "SmallNear", "PropsHitCamera", "Ragdoll"});
    if (!m_Originator) m_Originator = object();
    // The name alone decides this, and Shout picks its words by it.
    isPoliceAICar_ = name().find("Car(AI)") != std::string::npos;
}

void CarAttack::AttackSwitch(bool armed, bool collidersOn) {
    ON = armed;
    // The colliders have a switch of their own: a vehicle can be disarmed and still be solid.
    for (auto& one : hitColliders_)
        if (one) one->setEnabled(collidersOn);
}

void CarAttack::SetAttacker(Ref<Object> driver) {
    // Without a driver the vehicle stands in, so the lines below have somebody to ask.
    m_Originator = driver ? driver : Ref<Object>(object());
    driverChat_ = m_Originator->get<ChatEvent>();
    isPlayer = m_Originator->tag() == "Player";
}

void CarAttack::PlaySound() {
    auto sounds = SoundManager::Instance();
    if (sounds && m_DefaultImpactSound) sounds->PlayClipAtPoint(m_DefaultImpactSound, object()->position());
}

void CarAttack::ChatOFF() {
    // NoOffset means that the bubble was not moved. Otherwise its old height has to go back before
    // the passenger is forgotten.
    if (Passenger_ChatEvent && passengerOffset_ != NoOffset) Passenger_ChatEvent->ChatOffsetY = std::exchange(passengerOffset_, NoOffset);
    Passenger_ChatEvent = {};
    driverChat_ = {};
}

// ---- A hit ----

/// People and animals, on foot or on a scooter: no vehicle runs into them.
static Ref<CharacterStatus> somebodyAt(const Contact& hit) {
    auto who = hit.otherObject;
    // A scooter stands for its rider; one without a rider gives nobody, and so counts as a thing.
    if (auto scooter = who && who->tag() == "Segway" ? who->get<VehicleBaseController>() : nullptr) who = scooter->RidingCharacter;
    return who ? who->get<CharacterStatus>() : nullptr;
}

/// Other vehicles, things and whatever came from the sky. Nothing is hurt while nobody looks.
bool CarAttack::Counts(const Contact& hit) const {
    if (!enabled() || !ON || !hit.otherObject || somebodyAt(hit)) return false;
    // Without anything to tell whether it is seen, it counts as seen.
    if (!AlwaysON && visibility_ && !visibility_->isRendered) return false;
    return hitLayers & 1u << hit.otherObject->layer();
}

/// Whatever hits it then has run into it.
bool CarAttack::Stands() const {
    constexpr float stands = 1;
    return !AlwaysON && body_ && length(body_->velocity()) < stands;
}

/// Whoever only rolls or stands does no harm.
bool CarAttack::Harmless(float amount) const {
    constexpr float least = 3, touched = .1f, rolls = 15;
    if (AlwaysON) return false;
    // The amount is a squared speed, so 3 is about 1.7 metres a second.
    if (amount < least || (body_ && body_->isKinematic())) return true;
    if (object()->get<RideableObject>() && Stands()) return true;
    // Both must be small: a foot on the gas does harm even at low speed, and so does fast rolling
    // without gas.
    return carModel_ && std::abs(carModel_->throttleInput) <= touched && std::abs(carModel_->speed) <= rolls;
}

/// Whoever stands there is like a wall: nobody is pushed along.
void CarAttack::StopBefore(const Contact& hit) {
    if (!hit.otherBody || hit.points.empty() || !body_ || body_->isKinematic() || !somebodyAt(hit)) return;
    constexpr float roof = .7f;
    // A normal more than about 44 degrees from level means above or below, not in front.
    if (std::abs(hit.points[0].normal.y) > roof) return;               // it stands on it
    Vec3 way = normalised(flat(-hit.points[0].normal));
    for (auto& one : {body_, hit.otherBody})
        if (float pace = dot(one->velocity(), way); pace > 0) one->setVelocity(one->velocity() - way * pace);
    body_->setAngularVelocity({});
}

void CarAttack::onCollisionEnter(const Contact& hit) {
    StopBefore(hit);
    Startle(hit);
    // People end here, so the noise and the damage below are for things and other vehicles.
    if (!Counts(hit)) return;
    // It comes before the question of harm, so a harmless bump is heard too.
    MakeNoise(hit);
    // The square of the speed: 5 metres a second give 25, 10 give 100, unless DamageMax cuts it.
    float amount = dot(hit.relativeVelocity, hit.relativeVelocity);
    m_DamageAmount = DamageMaxON ? std::min(amount, DamageMax) : amount;
    if (Harmless(m_DamageAmount) || hit.points.empty()) return;
    Collide(m_Originator, hit.otherObject, hit.points[0].at, hit.points[0].normal, m_DestroyOnCollision);
}

// ---- What is said about it ----

/// Whoever runs into one that stands has only themselves to blame.
void CarAttack::Startle(const Contact& hit) const {
    constexpr float close = 3, hearing = 10;           // metres a second; metres
    // A vehicle that isn't armed startles nobody either.
    auto who = ON && !Stands() ? somebodyAt(hit) : nullptr;
    if (!who || who->isAnimal || length(hit.relativeVelocity) < close) return;
    if (auto voice = who->object()->get<ChatEvent>()) voice->Chat(Localize::FindDamage("ちょっと、危ないでしょ！"), hearing, -1, 0, true);
}

void CarAttack::MakeNoise(const Contact& hit) {
    constexpr float pause = .5f;
    // Without an impact sound the words stay away as well, since they come after this.
    if (!m_DefaultImpactSound || Time::now() - lastSound_ < pause) return;
    lastSound_ = Time::now();
    if (auto sounds = SoundManager::Instance()) sounds->PlayClipAtPoint(m_DefaultImpactSound, hit.otherObject->position());
    auto settings = SettingManager::Instance;
    // With greetings turned off the crash is still heard, but nobody says anything.
    if (settings && !settings->ChatGreeting) return;
    if (hit.otherObject->get<CarHealth>()) Shout();
    later("PassengerReaction", 1);
}

void CarAttack::Shout() {
    constexpr float hearing = 8, seconds = 3;
    if (!driverChat_ && m_Originator) driverChat_ = m_Originator->get<ChatEvent>();
    // A driver without a voice stays silent; only when the vehicle is its own originator is a
    // voice looked for among its children.
    auto voice = driverChat_ || m_Originator != object() ? driverChat_ : object()->inChildren<ChatEvent>();        // who drives for the town
    if (!voice) return;
    auto mind = isPoliceAICar_ ? object()->get<AgentController>() : nullptr;
    // A police car that isn't policing apologises, whoever drives it and whatever CarInsult says.
    bool races = mind && !mind->policing;              // nobody has to stop for it then
    std::string line = isPoliceAICar_ && !races                                      ? Localize::FindDamage(oneOf(policeLines))
                       : (SaveGameManager::CarInsult || !isPlayer) && !races ? Localize::FindChat(oneOf(insults))
                                                                             : Localize::FindDamage(oneOf(apologies));
    voice->Chat(line, hearing, seconds);
}

/// The bubble comes down to the window.
void CarAttack::PassengerReaction() {
    constexpr float window = -.5f, hearing = 8;
    if (!Passenger_ChatEvent) return;
    // The old height is kept only if the bubble isn't at the window yet. A second crash would
    // otherwise store the window's height, and ChatOFF could not put the bubble back.
    if (Passenger_ChatEvent->ChatOffsetY != window) passengerOffset_ = std::exchange(Passenger_ChatEvent->ChatOffsetY, window);
    auto line = oneOf(passengerLines);
    // The line is compared before it is translated, so this works in each language; the scream
    // stays for three seconds, the others for two.
    Passenger_ChatEvent->Chat(Localize::FindDamage(line), hearing, line == "ヒィー！！" ? 3 : 2);
}
