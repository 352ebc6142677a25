#pragma once

/// Tells all programs how the hour looks: sun, sky, fog, lamps and the light on people.
void setFrameLight();
