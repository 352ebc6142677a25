/*
 * Moves money from whoever is struck to whoever strikes, and shows it as a coin in flight. Attack
 * sends a copy of the coin from the source to the object that carries the AttackCoin, then changes
 * both purses. The money moves at once and does not wait for the coin, which homes in by itself
 * and is removed by a timer rather than by its arrival.
 */
#include "combat/attack_coin.hpp"

#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"

static const Register<AttackCoin> thief("AttackCoin", [](Fields<AttackCoin>& it) { it.field("CoinPath", &AttackCoin::CoinPath); });
static const Register<CoinGetAnime> coin("CoinGetAnime", [](Fields<CoinGetAnime>& it) {
    it.field("rotate", &CoinGetAnime::rotate);
    it.handler("DestroyObj", &CoinGetAnime::DestroyObj);
});

static const Register<BarrierCoin, BarrierScript> shield("BarrierCoin");

static void letFly(const std::string& path, Object& from, Object& to) {
    auto coin = copy(Resources::object(path));
    coin->setPosition(from.position() + Up * (from.scale().y + Chance::range(0.f, 0.5f)));
    auto flight = coin->get<CoinGetAnime>();
    if (!flight) flight = coin->add<CoinGetAnime>();
    flight->charatrm = &to;
}

void AttackCoin::Attack(CoinAttackType kind, Ref<CharacterStatus> attacker, Ref<Object> source, Ref<CharacterStatus> target, float multiplier) {
    if (kind == CoinAttackType::CoinThrow) return;
    letFly(CoinPath, *source, *object());
    if (target->Money <= 0) return;
    // The division is between whole numbers and comes first: 1234 gives 2, and a multiplier of 1.5
    // makes it 3. Below 500 nothing is taken. A multiplier of 0 counts as 1.
    int taken = static_cast<int>((multiplier == 0 ? 1 : multiplier) * static_cast<float>(target->Money / 500));
    target->AddMoney(-taken);
    attacker->AddMoney(taken);
    if (target->m_CharacterAI && target->m_CapsuleCollider && target->m_CapsuleCollider->enabled())
        target->m_CharacterAI->OnDamage(attacker->object(), true);
}

void CoinGetAnime::onStart() { later("DestroyObj", 2); }

void CoinGetAnime::DestroyObj() { object()->destroy(); }

void CoinGetAnime::onStep() {
    constexpr float gain = 0.2f, turn = 20;            // a frame
    speed += gain;
    if (charatrm) {
        Vec3  way = charatrm->position() + Up * charatrm->localScale().y - object()->position();
        float far = length(way), step = speed * Time::step();
        // The last step lands exactly on the target. This also avoids dividing by zero once the
        // coin is there.
        object()->setPosition(object()->position() + (far > step ? way * (step / far) : way));
    }
    if (rotate) object()->setRotation(object()->rotation() * Quat::angles({turn, turn, 0}));
}
