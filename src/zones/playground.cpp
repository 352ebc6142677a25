/*
 * Carries whoever steps on a slide down to its end, and counts the canal mounds crossed in order
 * towards a trophy. Slide holds the body and switches off a character's AI, sets the position
 * itself in each frame and gives both back at the end. The mounds only report their number to
 * SuiroManager, which keeps the count.
 */
#include "zones/playground.hpp"

#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/fly.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<SuberidaiTrigger> slide("SuberidaiTrigger", [](Fields<SuberidaiTrigger>& it) {
    it.field("StartTrm", &SuberidaiTrigger::StartTrm);
    it.field("EndTrm", &SuberidaiTrigger::EndTrm);
});
static const Register<SuiroTukaTrigger> mound("SuiroTukaTrigger", [](Fields<SuiroTukaTrigger>& it) { it.field("num", &SuiroTukaTrigger::num); });
static const Register<SuiroManager> canal("SuiroManager");

void SuberidaiTrigger::onTriggerEnter(const Contact& guest) {
    auto who = guest.other && !guest.other->isTrigger() ? guest.otherObject : nullptr;
    if (!who || !StartTrm || !EndTrm || !who->get<RigidbodyCharacterController>()) return;
    // A flight still active is ended before the slide takes hold of the body.
    if (auto flight = who->get<Fly>(); flight && flight->IsActive()) flight->StopAbility(true);
    start(Slide(who));
}

/// Faster and faster to its end, then on one's feet again. Whoever is held by the hand starts where they stand.
Routine SuberidaiTrigger::Slide(Ref<Object> who) {
    constexpr float push = 0.8f, pull = 2.4f;          // metres a second, and a second more in each
    auto motor = who->get<RigidbodyCharacterController>();
    auto body = who->get<Body>();
    // The player is left without a mind here, so the steps for AI and held hands apply to others
    // only.
    auto mind = who->tag() == "Player" ? nullptr : who->get<CharacterAI>();
    Vec3 from = mind && mind->isHoldHands ? who->position() : StartTrm->position(), way = EndTrm->position() - from;
    float whole = length(way), speed = push;
    if (mind) mind->setEnabled(false);
    holdBody(*who, object(), {.pushed = false});
    auto slides = motor->play(Motion::whole("action_suberidai"));
    // After one second the speed is 0.8 + 2.4 = 3.2 and about 2 metres are behind. A length of 0
    // skips the loop, so the division by whole is never by zero.
    for (float gone = 0; gone < whole; gone += speed * Time::step()) {
        if (!who) co_return;
        speed += pull * Time::step();
        motor->SetRotation(Quat::looking(flat(way)));
        motor->SetPosition(from + way * (gone / whole));
        co_await nextFrame();
    }
    // The last wait may have outlived the guest too, so the test in the loop is not enough.
    if (!who) co_return;
    letGoOfBody(*who, *object());
    // They leave the slide level and at half the final speed: 3.2 becomes 1.6 metres a second.
    body->setVelocity(normalised(flat(way)) * speed * 0.5f);
    slides.end();
    if (mind) mind->setEnabled(true);
}

// ---- The mounds in the canal ----

void SuiroTukaTrigger::onTriggerEnter(const Contact& guest) {
    if (auto canal = SuiroManager::Instance; canal && isPlayer(guest)) canal->SuiroEnter(num);
}

void SuiroManager::SuiroEnter(int mound) {
    constexpr int all = 4;
    // From the near end 1, 2, 3, 4 count up to 4. From the far end mound 4 matches 4 + 0 and gives
    // -1, then 3 matches 4 - 1 and gives -2, down to -4. A mound out of turn changes nothing, and
    // once begun, the direction is fixed.
    if (SuiroTuka >= 0 && mound == SuiroTuka + 1) SuiroTuka++;
    else if (SuiroTuka <= 0 && mound == all + SuiroTuka) SuiroTuka--;
    if (std::abs(SuiroTuka) == all && TrophyManager::Instance) TrophyManager::Instance->MissionClear(TrophyID::Suiro);
}
