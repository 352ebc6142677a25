#include "tests/town/remains.hpp"

#include "people/abilities/ability.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/controls.hpp"
#include "tests/test_world.hpp"
#include "town/town_player.hpp"

#include <set>

namespace {
struct Traces : std::map<std::string, int> {
    Traces() {
        for (auto& root : World::roots()) root->visit([&](const Object& part) { return lookAt(part); });
        auto& body = *TownPlayer::now().m_Character;
        auto& plays = *body.get<Animator>();
        auto& hull = *body.get<CapsuleCollider>();
        for (auto& one : body.components())
            if (!one->enabled() && one->type().name != "CharacterStatus") add("she lacks " + one->type().name);
        for (auto& one : TownPlayer::now().m_CharacterController->m_Abilities)
            if (one && one->m_Active) add("she does " + one->type().name);
        for (int layer = 0; layer < Animator::Additive; layer++) add("she plays " + plays.current(layer).name);
        add("she is in " + (body.parent() ? body.parent()->name() : "nothing"));
        measure("her pace", plays.Speed);
        measure("her height", hull.height());
        measure("her width", hull.radius());
        measure("her size", body.localScale().y);
        measure("she is held", body.get<Body>()->isKinematic());
        measure("the view", Camera::main()->fieldOfView);
        measure("time", Time::scale());
        measure("the air is thick", Surroundings::now().fogTo < 200);
        add(Surroundings::now().sky);
    }

private:
    void add(const std::string& what) { (*this)[what]++; }
    void measure(const std::string& what, float much) { (*this)[what] = static_cast<int>(std::lround(much * 100)); }
    bool lookAt(const Object& part) {
        static const std::set<std::string> comeAndGo{"ArrowSign", "Coin", "Coins", "Feast(Clone)", "Grounds", "JiraiEventManager", "LifeBar", "Lying about", "Road places", "Savings", "Stage scenery", "Traffic", "WearPhotos"};
        bool another = part.get<CharacterStatus>() && !TownPlayer::Steers(part);
        if (!part.activeSelf() || another || comeAndGo.contains(part.name())) return false;
        for (auto& one : part.components()) {
            if (!one->enabled()) continue;
            if (auto shape = dynamic_cast<Shape*>(one.get()); shape && shape->mesh) add("thing " + part.name());
            else if (auto grains = dynamic_cast<Particles*>(one.get()); grains && grains->playing()) add("effect " + part.name());
            else if (auto sound = dynamic_cast<SoundSource*>(one.get()); sound && sound->playing() && sound->loop && sound->clip->kind != "music") add("sound " + sound->clip->name);
            else if (dynamic_cast<Light*>(one.get())) add("light " + part.name());
            else if (dynamic_cast<Control*>(one.get())) add("button " + part.name());
        }
        return true;
    }
};
}

void Remains::learn() { compare(Traces()); }

std::string Remains::found(TestWorld& town) {
    constexpr float puff = 3;                          // seconds that some effects last
    auto before = usual_;
    if (compare(Traces()).empty()) return {};
    usual_ = before;
    town.run(puff);
    return compare(Traces());
}

std::string Remains::compare(const Count& seen) {
    std::string all;
    Count       now = seen;
    bool        first = usual_.empty();
    for (auto& [what, range] : usual_) now.emplace(what, 0);
    for (auto& [what, count] : now) {
        auto& [least, most] = usual_.try_emplace(what, first ? count : 0, first ? count : 0).first->second;
        if (count < least || count > most) all += "\n" + what + ": " + std::to_string(count) + " instead of " + std::to_string(count < least ? least : most);
        least = std::min(least, count), most = std::max(most, count);
    }
    return all;
}
