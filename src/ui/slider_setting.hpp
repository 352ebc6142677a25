#pragma once
#include "platform/component.hpp"

/// Stands beside the volume sliders, whose table of `Calls` is in its source.
class SliderSetting : public Component {};
