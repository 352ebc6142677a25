#include "tests/town/remains.hpp"

#include "people/abilities/generic_anime.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "player/camera_controller.hpp"
#include "tests/test_world.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"

#include <set>

namespace {
const std::string tolerant = "about ";                 // as people sway

struct Traces : std::map<std::string, int> {
    Traces() {
        for (auto& root : World::roots()) root->visit([&](const Object& part) { return lookAt(part); });
        auto& body = *TownPlayer::now().m_Character;
        auto& plays = *body.get<Animator>();
        auto& hull = *body.get<CapsuleCollider>();
        static const std::set<std::string> stayWithHer{"CharacterAI_Time", "CharacterStatus", "HeldBody", "SeatedFeet", "Turns"};
        for (auto& one : body.components())
            if (!dynamic_cast<Ability*>(one.get()) && !stayWithHer.contains(one->type().name)) add((one->enabled() ? "she has " : "she lacks ") + one->type().name);
        for (auto& one : TownPlayer::now().m_CharacterController->m_Abilities)
            if (one && one->m_Active) add("she does " + one->type().name);
        for (int layer = 0; layer < Animator::Additive; layer++) add("she plays " + plays.current(layer).name);
        add("she is in " + (body.parent() ? body.parent()->name() : "nothing"));
        measure("her pace", plays.Speed);
        measure("her height", hull.height());
        measure("her width", hull.radius());
        measure("her size", body.localScale().y);
        measure("she is held", body.get<Body>()->isKinematic());
        for (Bone bone : {Bone::Hips, Bone::Head, Bone::LeftHand, Bone::RightHand, Bone::LeftShin, Bone::RightShin})
            measure(tolerant + "her " + boneName(bone) + "'s height", plays.bone(bone)->position().y - body.position().y);
        measure("the view", Camera::main()->fieldOfView);
        measure("filters before it", static_cast<float>(Camera::main()->filters.size()));
        if (auto face = body.get<CharacterStatus>()->m_SkinnedMeshRendererFace)
            for (int shape = 0; shape < face->shapeCount(); shape++)
                if (face->weight(shape) > 50 && face->shapeName(shape) != "MouthClose") add("her face has " + face->shapeName(shape));
        measure("the view follows her", TownCamera::now().m_CameraController->enabled());
        measure("time", Time::scale());
        measure("the air is thick", Surroundings::now().fogTo < 200);
        add(Surroundings::now().sky);
    }

private:
    void add(const std::string& what) { (*this)[what]++; }
    void measure(const std::string& what, float much) { (*this)[what] = static_cast<int>(std::lround(much * 100)); }
    void lookAtNeighbour(const Object& who) {
        constexpr float near = 5;
        auto plays = who.get<Animator>();
        if (!plays || distance(who.position(), TownPlayer::now().m_Character->position()) > near) return;
        if (auto state = plays->current().name; state != "Move.Movement") add("beside her one plays " + state);
        if (auto motion = who.get<GenericAnime>(); motion && motion->IsActive()) add("beside her one is kept by a motion");
        if (plays->Speed != 1) add("beside her one moves slowly or fast");
        if (who.parent() && who.parent()->get<CharacterStatus>()) add("beside her one is held");
    }
    bool lookAt(const Object& part) {
        static const std::set<std::string> comeAndGo{"ArrowSign", "Coin", "Coins", "Feast(Clone)", "Grounds", "JiraiEventManager", "LifeBar", "Lying about", "Road places", "Savings", "Stage scenery", "Traffic", "WearPhotos"};
        bool another = part.get<CharacterStatus>() && !TownPlayer::Steers(part);
        if (another && part.active()) lookAtNeighbour(part);
        if (!part.activeSelf() || another || comeAndGo.contains(part.name())) return false;
        for (auto& one : part.components()) {
            if (!one->enabled()) continue;
            if (auto shape = dynamic_cast<Shape*>(one.get()); shape && shape->mesh) add("thing " + part.name());
            else if (auto grains = dynamic_cast<Particles*>(one.get()); grains && grains->playing()) add("effect " + part.name());
            else if (auto sound = dynamic_cast<SoundSource*>(one.get()); sound && sound->playing() && (sound->loop || sound->clip->loop) && sound->clip->kind != "music") add("sound " + sound->clip->name);
            else if (dynamic_cast<Light*>(one.get())) add("light " + part.name());
            else if (dynamic_cast<Canvas*>(one.get())) add("page " + part.name());
            else if (dynamic_cast<Control*>(one.get())) add("button " + part.name() + (part.name() == "Words" ? " " + part.inChildren<Text>(true)->text : ""));
        }
        return true;
    }
};
}

void Remains::learn() { compare(Traces()); }

std::string Remains::found(TestWorld& town) {
    constexpr float often = 2, most = 12;              // seconds: a lift takes its time
    auto        before = usual_;
    std::string left = compare(Traces());
    for (float waited = 0; !left.empty() && waited < most; waited += often) {
        usual_ = before;
        town.run(often);
        left = compare(Traces());
    }
    return left;
}

std::string Remains::compare(const Count& seen) {
    std::string all;
    Count       now = seen;
    bool        first = usual_.empty();
    for (auto& [what, range] : usual_) now.emplace(what, 0);
    for (auto& [what, count] : now) {
        auto& [least, most] = usual_.try_emplace(what, first ? count : 0, first ? count : 0).first->second;
        int sways = what.starts_with(tolerant) ? 4 : 0;
        if (count < least - sways || count > most + sways) all += "\n" + what + ": " + std::to_string(count) + " instead of " + std::to_string(count < least ? least : most);
        least = std::min(least, count), most = std::max(most, count);
    }
    return all;
}
