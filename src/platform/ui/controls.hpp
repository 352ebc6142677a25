#pragma once
#include "platform/ui/touches.hpp"
#include "platform/ui/widget.hpp"

/// Something that fingers use. It may be drawn small: fingers find it within 63 x 63 units.
class Control : public Widget {
public:
    bool interactable = true;

    bool held() const { return fingers_ > 0; }
    bool usable() const;                                  ///< by itself and by all above it
    Vec2 toLocal(Vec2 pixel) const;                       ///< units from its upper left corner, y down

    virtual void onPress(const Finger&) {}
    virtual void onDrag(const Finger&) {}
    virtual void onRelease(const Finger&) {}              ///< wherever the finger is by now
    virtual void onClick() {}                             ///< released on it, and not dragged away
    virtual bool keepsFinger() const { return false; }    ///< no scroll view may take its drags
    virtual bool isGround() const { return false; }       ///< wide and behind others: a near miss of those counts
    virtual Mood mood() const;

    void arrange(Spot& spot) override;
    bool isSolid() const override { return true; }
    void onDisable() override { fingers_ = 0; }

private:
    friend class Fingers;
    int fingers_ = 0;
};

/// Calls a named method when it is pressed.
class Button : public Control {
public:
    std::string press;                                    ///< "Component.Method(argument)"
    bool        repeats = false;                          ///< a finger that stays goes on and on, and ever faster

    void click();                                         ///< as a finger would

    void onPress(const Finger& finger) override;
    void onClick() override;

private:
    Routine       GoOn();
    RoutineHandle goesOn_;
    bool          wentOn_ = false;
};

class ToggleGroup : public Component {
public:
    bool allowsNone = false;
};

/// A switch, a tab or one of several choices.
class Toggle : public Control {
public:
    std::string      changed;                             ///< called with the new state
    Ref<ToggleGroup> group;                               ///< at most one of a group is on
    Ref<Widget>      mark;                                ///< shown while it is on

    bool isOn() const { return on_; }
    void set(bool on);                                    ///< calls `changed` only if that is a change
    void setSilently(bool on);

    void onWake() override;
    void onDestroy() override;
    void onClick() override;
    Mood mood() const override;
    void measure() override;

private:
    void change(bool on, bool tell);
    void tell();
    bool on_ = false;
};

class Slider : public Control {
public:
    float       low = 0, high = 1;
    bool        whole = false;                            ///< only whole numbers
    bool        knob = true;                              ///< without one it only shows
    std::string filled = "bar-on";                        ///< the sprite up to its value
    std::string changed;                                  ///< called with the new value

    float value() const { return value_; }
    void  set(float value);                               ///< calls `changed` only if that is a change
    void  setSilently(float value);

    void onPress(const Finger& finger) override;
    void onDrag(const Finger& finger) override;
    bool keepsFinger() const override { return true; }
    void paint(Painter& painter, const Spot& spot) override;

private:
    float fitted(float value) const;
    float value_ = 0;
};

/// Shows its choice; pressed, it opens a list of all.
class Dropdown : public Control {
public:
    std::vector<std::string> options;
    std::string              changed;                     ///< called with the number of the new choice

    int  choice() const { return choice_; }
    void set(int choice);                                 ///< calls `changed` only if that is a change
    void setSilently(int choice);
    void choose(int choice);                              ///< from the open list
    void close();

    void measure() override;
    void onClick() override;
    void onDisable() override;

private:
    int         choice_ = 0;
    Ref<Object> list_;
};
