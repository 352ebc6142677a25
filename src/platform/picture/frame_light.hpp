#pragma once

/// Tells all programs how the hour looks: sun, sky, fog, lamps and the light on people. `sheltered`: 1 if the eye is under a
/// roof, where the air is clear.
void setFrameLight(float sheltered);
/// Maps and portraits are seen without any.
void setFog(float sheltered, bool seen);

/// 0 in clear air to 1 in fog; rain and snow lie between. Lamps have wide halos there.
float thickAir();

/// 0 by day to 1 at night: how much lamps are seen to shine.
float darkness();
