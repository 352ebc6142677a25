/*
 * Stills the characters and bodies that do not belong to the given actors: hold() keeps the
 * bodies' motion in speeds_, and release() hands it back, for one actor through join() or for all
 * through letGo().
 */
#include "editor/still_world.hpp"

#include "npc/character_ai.hpp"
#include "npc/mob_people_manager.hpp"
#include "npc/student_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/stillness.hpp"
#include "platform/world.hpp"

void StillWorld::hold(const std::vector<Ref<Object>>& actors) {
    // Ends an earlier hold first, else actors new to the list would stay still from it.
    letGo();
    holds_ = true;
    auto acts = [&](const Object& thing) {
        return std::ranges::any_of(actors, [&](auto& actor) { return actor && (actor->isBelow(&thing) || thing.isBelow(actor.get())); });
    };
    if (auto school = StudentManager::Instance) setStill(*school->object(), true);             // it would send others on their way
    if (auto crowd = MobPeopleManager::Instance) setStill(*crowd->object(), true);
    for (auto& mind : World::all<CharacterAI>(true))
        if (!acts(*mind->object())) setStill(*mind->object(), true);
    for (auto& body : World::all<Body>(true)) {
        if (body->isKinematic() || acts(*body->object())) continue;
        if (!isStill(*body->object())) setStill(*body->object(), true);
        // Read before the body turns kinematic, so that release() can give back the same motion.
        speeds_.push_back({body, body->velocity(), body->angularVelocity()});
        body->setKinematic(true);
    }
}

void StillWorld::release(Object* only) {
    for (auto& [body, way, spin] : speeds_) {
        if (!body || (only && !body->object()->isBelow(only))) continue;
        body->setKinematic(false);
        body->setVelocity(way);
        body->setAngularVelocity(spin);
        // Only emptied here and erased after the loop; entries of others wait for a later release.
        body = {};
    }
    std::erase_if(speeds_, [](auto& one) { return !one.body; });
}

void StillWorld::join(Object& actor) {
    setStill(actor, false);
    release(&actor);
}

void StillWorld::letGo() {
    holds_ = false;
    endStillness();
    release(nullptr);
}
