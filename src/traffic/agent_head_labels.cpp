#include "traffic/agent_head_labels.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/ui/images.hpp"

static const Register<AgentHeadLabels> type("AgentHeadLabels", [](Fields<AgentHeadLabels>& it) { it.lateOrder(110); });          // after the camera

void AgentHeadLabels::Write(Ref<Object> over, const std::string& text) {
    auto found = std::ranges::find(labels_, over, &Label::over);
    if (found == labels_.end()) {
        auto original = Resources::object("Interface/RacerName");
        if (!original) return;
        found = labels_.insert(found, {over, copy(original, object())});
    }
    if (auto line = found->sign->inChildren<Text>(true)) line->text = text;
}

/// Only of those who are near enough to be read.
void AgentHeadLabels::onLateStep() {
    constexpr float above = 2.1f, farthest = 45;       // metres
    auto camera = Camera::main();
    if (!camera) return;
    for (auto& label : labels_) {
        Vec3 at = label.over ? camera->toScreen(label.over->position() + Up * above) : Vec3{};
        bool seen = at.z > 0 && at.z < farthest;
        label.sign->setActive(seen);
        if (seen) label.sign->get<Place>()->putOnScreen({at.x, at.y});
    }
}
