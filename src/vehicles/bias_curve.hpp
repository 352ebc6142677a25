#pragma once

/// A curve from 0 to 1: straight for a bias of .5, below that it bends down, above it up. Each user keeps one, since
/// the bias hardly ever changes and its logarithm is dear.
class BiasCurve {
public:
    float operator()(float x, float bias);             ///< takes x's sign along

private:
    float Bias(float x, float bias);
    float lastBias_ = -1, lastExponent_ = 0;
};
