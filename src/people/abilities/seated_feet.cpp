#include "people/abilities/seated_feet.hpp"

#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

#include <algorithm>

static const Register<SeatedFeet> type("SeatedFeet");

/// The foot goes down by so much: first the toes, then the knee.
static void lower(Object& thigh, Object& shin, Object& foot, Vec3 side, float by) {
    constexpr float steepest = 0.3f, tiptoe = 0.035f, sole = 0.13f;            // of the thigh; metres
    Vec3  way = shin.position() - thigh.position();
    float toes = std::clamp(by * 0.4f, 0.f, tiptoe), knee = std::clamp((by - toes) / length(way), -steepest, steepest);
    Quat  shinWas = shin.rotation(), footWas = foot.rotation();
    thigh.setRotation(Quat::fromTo(way, way - Up * (knee * length(way))) * thigh.rotation());
    shin.setRotation(shinWas);
    foot.setRotation(Quat::around(side, degrees(std::asin(toes / sole))) * footWas);
}

void SeatedFeet::onLateStep() {
    now_ = moveTowards(now_, over, Time::step());
    if (!animator_) animator_ = object()->get<Animator>();
    if (now_ == 0 || !animator_ || !animator_->posed() || !animator_->isHuman()) return;
    for (auto [thigh, shin, foot] : {std::array{Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot}, {Bone::RightThigh, Bone::RightShin, Bone::RightFoot}})
        lower(*animator_->bone(thigh), *animator_->bone(shin), *animator_->bone(foot), object()->right(), now_);
}

void bringFeetDown(Object& sitter, const Object* seat) {
    constexpr float most = 0.3f;                       // metres; what is higher up has no floor under it
    auto  feet = sitter.get<SeatedFeet>();
    auto  furniture = seat ? seat->parent() : nullptr; // it stands on the floor
    float over = furniture ? sitter.position().y - furniture->position().y : 0;
    if (!feet && over != 0) feet = sitter.add<SeatedFeet>();
    if (feet) feet->over = std::abs(over) < most ? over : 0;
}
