/*
 * Joins the points where tyres press or skid into textured strips and draws them as one mesh.
 * AddMark stores a point in a ring and, if the line goes on, has AddSegment write four corners
 * into a second ring; onLateStep builds a new mesh from that one when something has changed. Both
 * counters keep rising and are reduced to a slot only on access, so a number held by a caller can
 * be checked for its age. onEnable has to size the rings first.
 */
#include "vehicles/tire_marks_renderer.hpp"

#include "platform/picture.hpp"

static const RegisterEnum<TireMarksRenderer::MarksMode> modes({{"PressureAndSkid", TireMarksRenderer::MarksMode::PressureAndSkid},
                                                               {"PressureOnly", TireMarksRenderer::MarksMode::PressureOnly}});
static const Register<TireMarksRenderer> type("TireMarksRenderer", [](Fields<TireMarksRenderer>& it) {
    it.field("mode", &TireMarksRenderer::mode);
    it.field("pressureBoost", &TireMarksRenderer::pressureBoost);
    it.field("maxMarks", &TireMarksRenderer::maxMarks);
    it.field("minDistance", &TireMarksRenderer::minDistance);
    it.field("groundOffset", &TireMarksRenderer::groundOffset);
    it.field("textureOffsetY", &TireMarksRenderer::textureOffsetY);
    it.field("fadeOutRange", &TireMarksRenderer::fadeOutRange);
    it.field("colour", &TireMarksRenderer::colour);
});

void TireMarksRenderer::onEnable() {
    constexpr int fewest = 10;
    object()->setPose({}, {});                         // marks lie in the world
    auto shape = object()->get<Shape>() ? object()->get<Shape>() : object()->add<Shape>();
    shape->castsShadow = false;
    shape->mesh = {};
    // Segment slots are taken modulo maxMarks, so raising it later needs a new onEnable, or the
    // rings would be too short.
    maxMarks = std::max(maxMarks, fewest);
    marks_.assign(static_cast<size_t>(maxMarks) * 2, {});
    corners_.assign(static_cast<size_t>(maxMarks) * 4, {});
    intensities_.assign(static_cast<size_t>(maxMarks), {});
    markCount_ = segmentCount_ = 0;
    meshDirty_ = false;
}

int TireMarksRenderer::AddMark(Vec3 position, Vec3 normal, float pressure, float skid, float width, int lastIndex) {
    if (!enabled() || marks_.empty()) return -1;
    float strength = clamp01(pressureCurve_(pressure, .5f + .5f * pressureBoost) * (mode == MarksMode::PressureOnly ? 1 : skid));
    if (strength <= 0) return -1;
    position += normal * groundOffset;
    // Too close to the last point, nothing is stored and the old number goes back, so a slow
    // wheel's line continues once it has covered minDistance.
    if (lastIndex >= 0 && distance(mark(lastIndex).position, position) < minDistance) return lastIndex;

    MarkPoint& made = mark(markCount_) = {position, normal, {}, {}, strength, lastIndex};
    // A last point that has been overwritten can't be joined. With 2048 slots and markCount_ at
    // 3000, the new point has just replaced number 952, so 953 is the oldest that still counts.
    if (lastIndex >= 0 && lastIndex > markCount_ - static_cast<int>(marks_.size())) {
        MarkPoint& last = mark(lastIndex);
        Vec3 side = normalised(cross(position - last.position, normal)) * (width / 2);
        made.leftPosition = position + side;
        made.rightPosition = position - side;
        // A line's first point has no direction until the second arrives, so its edges are set
        // here.
        if (last.previousIndex < 0) {
            last.leftPosition = last.position + side;
            last.rightPosition = last.position - side;
        }
        AddSegment(last, made);
    }
    return markCount_++;
}

void TireMarksRenderer::AddSegment(const MarkPoint& from, const MarkPoint& to) {
    auto   slot = static_cast<size_t>(segmentCount_++ % maxMarks);
    float  low = textureOffsetY, high = 1 - textureOffsetY;
    size_t next = slot * 4;
    for (auto& [end, v] : {std::pair{&from, low}, {&to, high}})
        for (auto& [at, u] : {std::pair{end->leftPosition, 0.f}, {end->rightPosition, 1.f}}) {
            Vertex& corner = corners_[next++];
            corner.at = at;
            corner.normal = end->normal;
            corner.u = u;
            corner.v = v;
        }
    intensities_[slot] = {from.intensity, to.intensity};
    meshDirty_ = true;
}

/// A mesh that is drawn must not change: another one takes its place, at most once a frame.
void TireMarksRenderer::onLateStep() {
    if (!meshDirty_) return;
    meshDirty_ = false;
    auto mesh = std::make_shared<Mesh>();
    int  laid = std::min(segmentCount_, maxMarks), oldest = segmentCount_ > maxMarks ? segmentCount_ % maxMarks : 0;
    int  fades = static_cast<int>(fadeOutRange * static_cast<float>(maxMarks));
    for (int i = 0; i < laid; i++) {
        auto  slot = static_cast<size_t>((oldest + i) % maxMarks);
        // A ring that isn't full starts at a higher age: with 100 of 1024 laid, ages run from 924
        // to 1023, and none is below the 512 that fade.
        int   age = i + maxMarks - laid;               // 0: the next one to go
        // Consecutive segments meet at the same paleness: age 0 goes from 0 to 1/512, age 1 from
        // 1/512 to 2/512. With fades at 0 the division is never reached.
        auto  shown = [&](int end) { return age < fades ? static_cast<float>(age + end) / static_cast<float>(fades) : 1; };
        float alpha[] = {intensities_[slot].x * shown(0), intensities_[slot].y * shown(1)};
        auto  first = static_cast<uint32_t>(mesh->vertices.size());
        for (size_t k = 0; k < 4; k++) {
            Vertex corner = corners_[slot * 4 + k];
            corner.colour = packed({colour.r, colour.g, colour.b, colour.a * alpha[k / 2]});
            mesh->vertices.push_back(corner);
        }
        for (uint32_t k : {0, 2, 1, 2, 3, 1}) mesh->indices.push_back(first + k);
    }
    mesh->pieces = {{Surface::Clear, 0, static_cast<uint32_t>(mesh->indices.size())}};
    mesh->measure();
    object()->get<Shape>()->mesh = laid ? mesh : nullptr;
}

void TireMarksRenderer::Clear() {
    // The rings keep their contents; it is the count of 0 that makes the next late step take the
    // mesh away, unless new segments come first.
    markCount_ = segmentCount_ = 0;
    meshDirty_ = true;
}
