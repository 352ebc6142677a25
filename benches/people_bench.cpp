#include "benches/ratio.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/sight/seen.hpp"
#include "platform/world.hpp"
#include "town/system_manager.hpp"

// A school morning: everybody is on the way, half of them near the player. Against the same bodies, motors and agents with their
// behaviour switched off.

constexpr int   People = 150, Pupils = 96;
constexpr float Yard = 30, Town = 300;         // metres: in view, and far out of it

struct Morning : Comparison {
    std::vector<Ref<CharacterAI>> people;
    bool behaving = true;

    static Ref<Object> point(Vec3 at) {
        auto made = makeObject("Point");
        made->setPosition(at);
        return made;
    }

    Morning() {
        World::clear();
        Sight::assumeAllSeen(true);
        auto ground = makeObject("Ground");
        ground->setPosition({0, -1, 0});
        ground->add<BoxCollider>()->setSize({2 * Town, 2, 2 * Town});
        Navigation::build();
        makeObject("SoundManager")->add<SoundManager>();               // steps are heard
        auto game = makeObject("SystemManager")->add<SystemManager>();
        game->setEnabled(false);               // the player stands in the middle, and no event begins
        for (int i = 0; i < People; i++) {
            float angle = static_cast<float>(i) * 2.4f, from = i % 2 ? Yard : Town * 0.7f;
            Vec3  at = Quat::angles(0, degrees(angle), 0) * Forward * from;
            auto  body = copy(Resources::object("Cast/" + std::to_string(1 + i % Pupils)), at, {});
            auto  who = body->get<CharacterAI>();
            who->PatrolPoint = {point(at * -1.f), point(at)};
            who->Patrol = who->PatrolLoop = true;
            people.push_back(who);
        }
        for (int i = 0; i < 200; i++) ours();
    }
    ~Morning() override { World::clear(); }

    void behave(bool on) {
        if (std::exchange(behaving, on) == on) return;
        for (auto& who : people) {
            who->Disabled = false;             // they only pause, and need no new way
            who->setEnabled(on);
        }
    }
    void ours() override {
        behave(true);
        World::frame(Time::physicsStep());
    }
    void bare() override {
        behave(false);
        World::frame(Time::physicsStep());
    }
};

static const Ratio<Morning> morning("150 people on a school morning", 1.3);
