/*
 * Turns a few points into a smooth curve and moves the object along it at an even speed. marks()
 * cuts the curve into short pieces with their distance from the start, pointAt() looks a distance
 * up in them, and onStep() moves that distance on and sets the pose through setTravelled().
 */
#include "platform/navigation.hpp"
#include "platform/world.hpp"

// Moves its object along a smooth line through points: coaster boats, pupils on their way to school.

static const Register<PathMover> type("PathMover", [](Fields<PathMover>& it) {
    it.field("Points", &PathMover::Points);
    it.field("Speed", &PathMover::Speed);
    it.field("Closed", &PathMover::Closed);
    it.field("LooksAhead", &PathMover::LooksAhead);
    it.field("Playing", &PathMover::Playing);
});

constexpr int Parts = 32;                      // straight pieces between two points

static Vec3 between(const PathMover& path, int from, float t) {
    int  count = static_cast<int>(path.Points.size());
    // A closed line wraps around, so of 4 points the one before the first is 3. An open line
    // repeats its end points instead.
    auto point = [&](int i) { return path.Points[static_cast<size_t>(path.Closed ? (i + count) % count : std::clamp(i, 0, count - 1))]; };
    Vec3 a = point(from - 1), b = point(from), c = point(from + 1), d = point(from + 2);
    // A Catmull-Rom curve: t 0 gives b and t 1 gives c, so the line runs through the points
    // themselves.
    return .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
}

// The line as straight pieces, each with the metres before its end. Measured again only when the points change.
const std::vector<PathMover::Mark>& PathMover::marks() const {
    if (!marks_.empty() && measured_ == Points && measuredClosed_ == Closed) return marks_;
    measured_ = Points;
    measuredClosed_ = Closed;
    marks_.clear();
    if (Points.empty()) return marks_;
    marks_.push_back({0, Points[0]});
    // A closed line has one more piece, back to the start: 4 points give 97 marks open and 129
    // closed.
    int pieces = static_cast<int>(Points.size()) - (Closed ? 0 : 1);
    for (int i = 0; i < pieces; i++)
        for (int part = 1; part <= Parts; part++) {
            Vec3 at = between(*this, i, static_cast<float>(part) / Parts);
            marks_.push_back({marks_.back().metres + distance(marks_.back().at, at), at});
        }
    return marks_;
}

float PathMover::length() const { return marks().empty() ? 0 : marks().back().metres; }

Vec3 PathMover::pointAt(float metres) const {
    auto& all = marks();
    if (all.empty()) return object()->position();
    float whole = length();
    // On a closed line of 10 metres, 23 becomes 3 and -1 becomes 9.
    if (Closed && whole > 0) metres -= std::floor(metres / whole) * whole;
    // Finds the first mark at or after the distance. The one before it is truly smaller, so the
    // two are never the same distance apart as zero when it comes to inverseLerp.
    auto next = std::lower_bound(all.begin(), all.end(), metres, [](const Mark& mark, float at) { return mark.metres < at; });
    if (next == all.begin()) return all.front().at;
    if (next == all.end()) return all.back().at;
    auto last = next - 1;
    return lerp(last->at, next->at, inverseLerp(last->metres, next->metres, metres));
}

void PathMover::setTravelled(float metres) {
    travelled_ = metres;
    if (Points.empty()) return;
    // The direction is taken from 0.1 metres behind to 0.1 ahead. At an open end one side stands
    // still and the other still gives it; a line without length gives none, and the rotation
    // stays.
    Vec3 at = pointAt(metres), way = pointAt(metres + .1f) - pointAt(metres - .1f);
    object()->setPose(at, LooksAhead && way != Vec3{} ? Quat::looking(way) : object()->rotation());
}

void PathMover::onStep() {
    if (!Playing || Points.empty()) return;
    float next = travelled_ + Speed * Time::step(), whole = length();
    if (Closed && whole > 0) next -= std::floor(next / whole) * whole;
    else if (next >= whole) Playing = false;
    setTravelled(Closed ? next : std::clamp(next, 0.f, whole));
}
