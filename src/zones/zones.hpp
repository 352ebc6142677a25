#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

// Zones that change something for whoever is in them.

/// Takes the player somewhere else, a metre over it.
class WarpTrigger : public Component {
public:
    std::string trm;                                   ///< a point of the town, by its name
    Vec3        Pos;                                   ///< else there

    void onTriggerEnter(const Contact& guest) override;
};

/// Shows something while the player is inside, or hides it.
class EnterVisibleTrigger : public Component {
public:
    Ref<Object> Obj;
    bool        OnStartVisible = false, UnVisible = false;

    void onStart() override;
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// The same for whoever has that tag, and for several things.
class EnterTriggerObjActive : public Component {
public:
    std::string              Tag = "Player";
    std::vector<Ref<Object>> objs;
    bool In = true, Exit = true, In_Active = true;     ///< entering and leaving count; what entering does

    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

private:
    void show(const Contact& guest, bool on);
};

/// Shows a part of the scenery while the camera is in it.
class EnterArea : public Component {
public:
    int         num = 0;
    std::string AreaName;

    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;
};
