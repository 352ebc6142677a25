// The names by which data files and clips call things.
#include "platform/enum_members.hpp"
#include "save/student_density.hpp"

static const RegisterMembers<StudentDensity> densities;
