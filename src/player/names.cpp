// The names by which data files and clips call things.
#include "platform/enum_members.hpp"
#include "player/camera_state.hpp"

static const RegisterMembers<CameraViewMode> views;
