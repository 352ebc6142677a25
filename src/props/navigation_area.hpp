#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/object.hpp"

/// On things that come, go and move while the game runs: people find their way over and round them at once.
class NavigationArea : public Component {
public:
    void onWake() override;
    void onDestroy() override;

private:
    friend class NavigationBuilder;
    bool         counted_ = false;                     // in the ways as they are now
    Object::Pose last_;
    Vec3         size_;
    Bounds       covers_;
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
    void onLateStep() override;

private:
    bool Look();                                       // has any changed since the last time?
    void Rebuild();
    std::vector<Ref<NavigationArea>> areas_;
    Bounds changed_;
};
