#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class Health;

enum class BarrierType { None, CoinTubeHalf };

/// A ring of shields that rise one after the other. It is down as soon as one of them breaks.
class BarrierScript : public Component {
public:
    BarrierType              btype = BarrierType::None;
    std::vector<Ref<Health>> Objs;                     ///< in the order in which they rise
    int                      BarrierLife = 0;          ///< 0: it is down

    void BarrierStart();
    void BarrierEnd();
    void LifeMinus();
    void RaiseSegment();
    /// Whether a shield stands between a blow and whom it is meant for. One's own lets one strike.
    static bool Stops(Vec3 from, const Object& meant, Ref<Object> striker = {});

    void onWake() override;

private:
    int raiseIndex_ = 0;
};
