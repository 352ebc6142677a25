/*
 * Keeps a name sign on the screen over each object it was given a text for. Write makes or
 * rewrites a sign and remembers it in labels_; the late step then projects those objects through
 * the main camera, shows the nearest two and stacks them where they would cover each other. Signs
 * out of view are hidden but stay in labels_.
 */
#include "traffic/agent_head_labels.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"

static const Register<AgentHeadLabels> type("AgentHeadLabels", [](Fields<AgentHeadLabels>& it) { it.lateOrder(110); });          // after the camera

void AgentHeadLabels::Write(Ref<Object> over, const std::string& text) {
    auto found = std::ranges::find(labels_, over, &Label::over);
    if (found == labels_.end()) {
        auto original = Resources::object("Interface/RacerName");
        if (!original) return;
        found = labels_.insert(found, {over, copy(original, object())});
        found->sign->setIndexInParent(0);              // below the board, which stays readable
    }
    if (auto line = found->sign->inChildren<Text>(true)) line->text = text;
}

/// Only of the nearest few: one looks at the road. Where two would overlap, the farther one's moves up.
void AgentHeadLabels::onLateStep() {
    constexpr float above = 2.1f, farthest = 45;       // metres
    constexpr float gap = 2;                           // pixels
    constexpr size_t few = 2;
    auto camera = Camera::main();
    if (!camera) return;
    struct Sign { Ref<Place> place; Vec3 at; };
    std::vector<Sign> seen;
    for (auto& label : labels_) {
        // A vanished object gives zero, so its z fails the test below just like one behind the
        // camera.
        Vec3 at = label.over ? camera->toScreen(label.over->position() + Up * above) : Vec3{};
        if (at.z > 0 && at.z < farthest) seen.push_back({label.sign->get<Place>(), at});
        else label.sign->setActive(false);
    }
    std::ranges::sort(seen, {}, [](auto& sign) { return sign.at.z; });
    // Must come before the resize, since the farther signs have to be hidden while they are still
    // in the list.
    for (size_t i = 0; i < seen.size(); i++) seen[i].place->object()->setActive(i < few);
    seen.resize(std::min(seen.size(), few));
    for (size_t i = 0; i < seen.size(); i++) {
        Vec2 size = seen[i].place->size * Canvas::unit();
        for (size_t k = 0; k < i; k++) {
            if (std::abs(seen[i].at.x - seen[k].at.x) >= size.x || std::abs(seen[i].at.y - seen[k].at.y) >= size.y) continue;
            seen[i].at.y = seen[k].at.y + size.y + gap;
            // The loop's k++ wraps this to 0, so all nearer signs are checked again. With a height
            // of 20 and a nearer sign at 100 it moves to 122, which no longer overlaps.
            k = static_cast<size_t>(-1);               // it may lie on another one now
        }
        seen[i].place->putOnScreen({seen[i].at.x, seen[i].at.y});
    }
}
