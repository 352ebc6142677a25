#pragma once
#include "platform/component.hpp"

#include <string>

/// Shows a part of the scenery while the camera is in it.
class EnterArea : public Component {
public:
    int         num = 0;
    std::string AreaName;
};
