#include "npc/manners.hpp"

#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/character_status.hpp"
#include "people/everybody.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "town/town_player.hpp"

#include <algorithm>

namespace {
/// How high it would carry its hips if it stood straight; 0: no human body.
float legsOf(Animator& body) {
    auto hips = body.isHuman() ? body.bone(Bone::Hips) : nullptr;
    auto rest = hips ? std::ranges::find(body.Rests, hips, &Animator::Rest::bone) : body.Rests.end();
    return rest == body.Rests.end() ? 0 : rest->at.y;
}

bool isBent(const Object& who, Animator& body, float legs) {
    constexpr float upright = 1.56f;                   // from feet to head, against the length of the legs
    return body.bone(Bone::Head)->position().y - who.position().y < upright * legs;
}

/// Its hand is about where the other's hips are, or a skirt.
bool reachesTo(Animator& body, Vec3 other, float legs) {
    constexpr float close = .3f, low = .45f, high = 1.15f;             // metres; against the length of the legs
    return std::ranges::any_of(std::array{Bone::LeftHand, Bone::RightHand}, [&](Bone hand) {
        Vec3 to = body.bone(hand)->position() - other;
        return length(flat(to)) < close && to.y > low * legs && to.y < high * legs;
    });
}

/// Two who squat over a game of marbles do so together.
bool standsThere(const CharacterStatus& other) {
    auto body = other.object()->active() ? other.object()->get<Animator>() : nullptr;
    float legs = body && body->enabled() ? legsOf(*body) : 0;
    return legs > 0 && !isBent(*other.object(), *body, legs);
}

bool isCrowded(const CharacterAI& who, bool madeWay) {
    constexpr float player = 1, others = .7f, gone = 1.4f, storey = 1.5f;  // metres, but gone: so many times as far
    Vec3  at = who.object()->position();
    float more = madeWay ? gone : 1, legs = madeWay ? 0 : legsOf(*who.m_Animator);
    bool  bent = !madeWay && legs > 0 && isBent(*who.object(), *who.m_Animator, legs);
    auto  isNear = [&](Vec3 other, float near) {
        return std::abs(other.y - at.y) < storey && length(flat(other - at)) < near * more && (madeWay || bent || reachesTo(*who.m_Animator, other, legs));
    };
    if (!madeWay && legs <= 0) return false;
    if (isNear(TownPlayer::now().cPos, player)) return true;
    return (madeWay || bent) && std::ranges::any_of(everybody(), [&](auto& other) {
        return other && other != who.m_CharacterStatus && isNear(other->object()->position(), others) && standsThere(*other);
    });
}
}

void Manners::keep(CharacterAI& who) {
    constexpr float often = .2f;                       // seconds
    auto now = static_cast<float>(Time::now());
    bool free = who.Plays.goesOn() && who.m_Animator && !who.isPlayerChara && !who.isRiding && !(who.m_Sit && who.m_Sit->IsActive()) && !(who.m_Sleep && who.m_Sleep->IsActive());
    if (!free || !TownPlayer::here()) return void(who.MakesWay = false);
    if (now >= who.LooksRound) {
        who.LooksRound = now + often;
        who.MakesWay = isCrowded(who, who.MakesWay);
    }
    who.Plays.holdBack(who.MakesWay);
}
