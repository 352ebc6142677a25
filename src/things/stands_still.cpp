#include "things/stands_still.hpp"

#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "things/movements.hpp"
#include "things/placed_text.hpp"

static const Register<StandsStill> type("StandsStill", [](Fields<StandsStill>& it) { it.handler("HideOwn", &StandsStill::HideOwn); });

// Until the picture has taken them over, things are drawn twice: nobody sees that, but would see a gap.
constexpr float TakenOver = 1.5f;

/// One for all of them: they are merged with each other, not with the town, which would take longer.
static MaterialRef together() {
    static const auto material = [] {
        auto made = std::make_shared<Material>();
        made->name = "Built";
        return made;
    }();
    return material;
}

void StandsStill::settle(Object& prop) {
    auto body = prop.get<Body>();
    if ((body && body->enabled()) || prop.get<Animator>() || prop.get<PlacedText>() || prop.get<StandsStill>()) return;
    auto still = prop.add<StandsStill>();
    std::vector<Ref<Shape>> shapes;
    auto moved = movedParts(prop);
    prop.visit([&](const Object& part) {
        if (moved.contains(&part)) return false;
        if (auto shape = part.get<Shape>(); shape && shape->enabled() && shape->shared.empty()) shapes.push_back(shape);
        return true;
    });
    for (auto& own : shapes) {
        auto twin = own->object()->add<Shape>();
        twin->mesh = own->mesh;
        twin->farMesh = own->farMesh;
        twin->castsShadow = own->castsShadow;
        twin->shared = {together()};
        twin->fixed = true;
        still->parts_.push_back({own, twin});
    }
    still->later("HideOwn", TakenOver);
}

void StandsStill::HideOwn() {
    for (auto& part : parts_)
        if (part.own) part.own->setEnabled(false);
}

void StandsStill::stir(Object& prop) {
    auto still = prop.get<StandsStill>();
    if (!still) return;
    for (auto& part : still->parts_) {
        if (part.own) part.own->setEnabled(true);
        if (part.together) part.together->destroyNow();
    }
    still->destroyNow();
}
