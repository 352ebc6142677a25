#pragma once
#include "platform/component.hpp"

/// Makes a car part of the street until somebody drives it: it stands, keeps silent and harms nobody who runs into it.
class VehicleDisabler : public Component {
public:
    void onStart() override;
};
