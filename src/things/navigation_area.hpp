#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/mesh.hpp"
#include "platform/object.hpp"

/// On things that come, go and move while the game runs: people find their way over and round them at once, solid or not.
class NavigationArea : public Component {
public:
    int area = 0;                                      ///< how gladly people walk on it: a line of content/ways.txt, counted from 0

    void onWake() override;
    void onDestroy() override;

private:
    friend class NavigationBuilder;
    struct State {                                     // as it counts in the ways now
        bool    counts = false;
        int     area = 0;
        Vec3    at, size;
        Quat    turn;
        MeshRef mesh;
        bool operator==(const State&) const = default;
    };
    State  last_;
    Bounds covers_;
};

/// Keeps the ways up to date with a scene's NavigationAreas.
class NavigationBuilder : public Component {
public:
    static inline Ref<NavigationBuilder> instance;
    bool autoRefresh = true;

    static void Spawn();
    void AddArea(Ref<NavigationArea> area);
    void RemoveArea(Ref<NavigationArea> area);
    void Refresh();                                    ///< new ways wherever an area has changed

    void onWake() override;
    void onDestroy() override;
    void onLateStep() override;

private:
    bool Look();                                       // has any changed since the last time?
    void Rebuild();
    void Lay() const;
    std::vector<Ref<NavigationArea>> areas_;
    Bounds changed_;
};
