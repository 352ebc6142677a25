#include "events/clubs.hpp"

#include "platform/object.hpp"

static const Register<BasketManager> basket("BasketManager", [](Fields<BasketManager>& it) {
    it.field("BasketBall", &BasketManager::BasketBall);
    it.field("RandomPoint1", &BasketManager::RandomPoint1);
    it.field("RandomPoint2", &BasketManager::RandomPoint2);
    it.field("ShootPoint1", &BasketManager::ShootPoint1);
    it.field("ShootPoint2", &BasketManager::ShootPoint2);
});
static const Register<BalletManager> ballet("BalletManager", [](Fields<BalletManager>& it) {
    it.field("RandomPoint1", &BalletManager::RandomPoint1);
    it.field("RandomPoint2", &BalletManager::RandomPoint2);
});
static const Register<KumitaisouManager> gymnastics("KumitaisouManager", [](Fields<KumitaisouManager>& it) {
    it.field("RandomPoint1", &KumitaisouManager::RandomPoint1);
    it.field("RandomPoint2", &KumitaisouManager::RandomPoint2);
});

Ref<Object> BasketManager::Add(Ref<Object> parent) {
    if (!BasketBall || !parent) return {};
    auto ball = copy(BasketBall, parent);
    ball->setActive(true);
    return ball;
}
