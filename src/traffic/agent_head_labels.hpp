#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

/// Writes over each rival who that is.
class AgentHeadLabels : public Component {
public:
    void Write(Ref<Object> over, const std::string& text);

    void onLateStep() override;

private:
    struct Label {
        Ref<Object> over, sign;
    };
    std::vector<Label> labels_;
};
