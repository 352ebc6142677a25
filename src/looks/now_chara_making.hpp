#pragma once
#include "platform/component.hpp"

/// Exists only while the maker runs. Bodies that wake then stay still.
class NowCharaMaking : public Component {
public:
    static inline Ref<NowCharaMaking> Instance;

    void onWake() override { Instance = this; }
};
