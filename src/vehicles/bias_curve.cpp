/*
 * Bends x as x to the power -log2(bias), which takes .5 to the bias itself: with .25 the exponent
 * is 2 and .5 becomes .25.
 */
#include "vehicles/bias_curve.hpp"

#include <cmath>

float BiasCurve::Bias(float x, float bias) {
    if (x <= 0 || x >= 1) return x <= 0 ? 0 : 1;
    if (bias == .5f) return x;
    if (bias <= 0 || bias >= 1) return bias <= 0 ? 0 : 1;
    if (bias != lastBias_) {
        lastBias_ = bias;
        lastExponent_ = -std::log2(bias);
    }
    return std::pow(x, lastExponent_);
}

float BiasCurve::operator()(float x, float bias) {
    // Above .5 the curve for 1 - bias is turned round: at .75, .5 gives 1 - .25 = .75.
    float far = std::abs(x), bent = bias > .5f ? 1 - Bias(1 - far, 1 - bias) : Bias(far, bias);
    return std::copysign(bent, x);
}
