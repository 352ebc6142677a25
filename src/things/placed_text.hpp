#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <optional>
#include <string>

/// Letters that stand in the town by themselves.
class PlacedText : public Component {
public:
    static constexpr int Most = 40;                    ///< characters; more are cut off

    std::string        text() const { return text_; }
    Colour             colour() const { return colour_; }
    bool               outlined() const { return outlined_; }
    void setText(std::string text);
    void setColour(Colour colour);
    void setOutlined(bool on);
    void setPicked(std::optional<Colour> glow);        ///< the line around each letter while it is edited

    void onStart() override { write(); }

private:
    void write();
    std::string text_ = "Text";
    Colour      colour_;
    bool        outlined_ = false;
    std::optional<Colour> glow_;
};
