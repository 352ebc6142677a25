/*
 * Moves `content` beneath a window and narrows the clip to that window. The position is kept in
 * `content->at`: x runs from minus the furthest to 0, y from 0 up to the furthest. `onPress` notes
 * where a drag begins, `onDrag` places the content from there, and `onStep` measures the speed
 * while held, then lets the content glide on or spring back.
 */
#include "platform/ui/scroll_view.hpp"

#include "platform/ui/canvas.hpp"
#include "platform/ui/sprites.hpp"
#include "platform/world.hpp"

static const Register<ScrollView, Control> type("ScrollView", [](Fields<ScrollView>& it) {
    it.field("content", &ScrollView::content);
    it.field("across", &ScrollView::across);
    it.field("upright", &ScrollView::upright);
    it.field("tapThreshold", &ScrollView::tapThreshold);
});

// Content 500 high in a window of 300 can go 200; content that fits gives 0.
Vec2 ScrollView::furthest() const {
    if (!content)
        return {};
    Vec2 all = content->measured(), seen = spot().size;
    return {across ? std::max(all.x - seen.x, 0.f) : 0, upright ? std::max(all.y - seen.y, 0.f) : 0};
}

void ScrollView::scrollTo(Vec2 share) {
    Vec2 most = furthest();
    speed_ = {};
    content->at = {across ? -most.x * share.x : content->at.x, upright ? most.y * share.y : content->at.y};
}

void ScrollView::scrollBy(Vec2 units) {
    Vec2 most = furthest();
    speed_ = {};
    content->at = {std::clamp(content->at.x - units.x, -most.x, 0.f), std::clamp(content->at.y + units.y, 0.f, most.y)};
}

void ScrollView::onPress(const Finger&) {
    speed_ = {};
    start_ = before_ = content ? content->at : Vec2{};
}

/// Beyond the end the content follows the finger only a little.
static float drawn(float at, float low, float high) {
    // Pulling 100 units beyond an end shows only 35 of them.
    constexpr float give = .35f;
    return at < low ? low + (at - low) * give : at > high ? high + (at - high) * give : at;
}

void ScrollView::onDrag(const Finger& finger) {
    if (!content) return;
    Vec2 most = furthest();
    // Measured from the press, not from the last position, so the give beyond an end is not
    // applied again with every move.
    Vec2 way = (finger.at - finger.start) / spot().frame.scale;
    if (across && most.x > 0) content->at.x = drawn(start_.x + way.x, -most.x, 0);
    if (upright && most.y > 0) content->at.y = drawn(start_.y + way.y, 0, most.y);
}

void ScrollView::onStep() {
    float step = Time::realStep();
    if (!content || step <= 0) return;
    if (held()) {
        // Averaging with the earlier speed evens out a jerky finger before the fling.
        speed_ = lerp(speed_, (content->at - before_) / step, .5f);
        before_ = content->at;
        return;
    }
    constexpr float friction = 3, spring = 14, least = 4;
    Vec2 most = furthest();
    auto glide = [&](float& at, float& speed, float low, float high) {
        // Beyond an end the speed is dropped and the content eases back, snapping once within half
        // a unit.
        if (float end = std::clamp(at, low, high); end != at) {
            speed = 0;
            at = std::abs(end - at) < .5f ? end : lerp(at, end, spring * step);
        } else if (speed != 0) {
            at += speed * step;
            speed *= std::exp(-friction * step);
            if (std::abs(speed) < least) speed = 0;
        }
    };
    if (across) glide(content->at.x, speed_.x, -most.x, 0);
    if (upright) glide(content->at.y, speed_.y, 0, most.y);
}

void ScrollView::arrange(Spot& spot) {
    Control::arrange(spot);
    Vec2 corner = spot.frame.toScreen({}), end = spot.frame.toScreen(spot.size);
    spot.clip = common(spot.clip, {corner.x, corner.y, end.x - corner.x, end.y - corner.y});
}

void ScrollView::paintOver(Painter& painter, const Spot& spot) {
    constexpr float width = 4;
    Vec2 most = furthest();
    if (!upright || most.y <= 0) return;
    // A window of 300 with 200 to go gets a bar of 180, whose top ends at 120.
    float height = spot.size.y * spot.size.y / (spot.size.y + most.y);
    float top = (spot.size.y - height) * clamp01(content->at.y / most.y);
    Sprite::named("bar", Mood::Plain).paint(painter, {spot.size.x - width, top, width, height});
}
