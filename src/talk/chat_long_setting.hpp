#pragma once
#include "platform/component.hpp"

/// The long talks of special characters.
class ChatLongSetting : public Component {
public:
    bool Chat();                                       ///< true if it had something to say
};
