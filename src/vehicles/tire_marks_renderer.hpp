#pragma once
#include "platform/mesh.hpp"
#include "platform/object.hpp"
#include "vehicles/bias_curve.hpp"

/// All marks that tyres leave on one kind of ground, in one mesh. When it is full the newest ones take the oldest
/// one's place, and the older half grows paler.
class TireMarksRenderer : public Component {
public:
    enum class MarksMode { PressureAndSkid, PressureOnly };

    MarksMode mode = MarksMode::PressureAndSkid;
    float     pressureBoost = 0;                       ///< above 0 light wheels leave more
    int       maxMarks = 1024;
    float     minDistance = .1f, groundOffset = .02f;  ///< metres between two marks of a line, and above the ground
    float     textureOffsetY = .05f;                   ///< share of the picture left out at both ends
    float     fadeOutRange = .5f;                      ///< share of them that grows paler
    Colour    colour{0, 0, 0, 1};

    /// Gives the number to pass with the line's next mark, or -1 if there is none.
    int  AddMark(Vec3 position, Vec3 normal, float pressure, float skid, float width, int lastIndex);
    void Clear();
    int  segmentCount() const { return segmentCount_; }        ///< ever laid

    void onEnable() override;
    void onLateStep() override;

private:
    struct MarkPoint {
        Vec3  position, normal, leftPosition, rightPosition;
        float intensity = 0;
        int   previousIndex = -1;
    };
    MarkPoint& mark(int index) { return marks_[static_cast<size_t>(index) % marks_.size()]; }
    void AddSegment(const MarkPoint& from, const MarkPoint& to);

    std::vector<MarkPoint> marks_;
    std::vector<Vertex>    corners_;                   // four a segment
    std::vector<Vec2>      intensities_;               // of a segment's two ends
    BiasCurve pressureCurve_;
    int       markCount_ = 0, segmentCount_ = 0;
    bool      meshDirty_ = false;
};
