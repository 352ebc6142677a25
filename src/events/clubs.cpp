/*
 * Copies the template ball under the given parent and switches the copy on, or gives nothing if
 * either is missing.
 */
#include "events/clubs.hpp"

#include "platform/object.hpp"

static const Register<BasketManager> basket("BasketManager", [](Fields<BasketManager>& it) {
    it.field("BasketBall", &BasketManager::BasketBall);
});

Ref<Object> BasketManager::Add(Ref<Object> parent) {
    if (!BasketBall || !parent) return {};
    auto ball = copy(BasketBall, parent);
    ball->setActive(true);
    return ball;
}
