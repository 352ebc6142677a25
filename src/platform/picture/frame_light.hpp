#pragma once

/// Tells all programs how the hour looks: sun, sky, fog, lamps and the light on people.
void setFrameLight();

/// 0 by day to 1 at night: how much lamps are seen to shine.
float darkness();
