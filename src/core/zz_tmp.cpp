#include "core/localize_string.hpp"
LocalizeString::~LocalizeString() = default;
