/*
 * Keeps the ways in step with areas that come, go or change. Areas sign on with the one builder
 * when they wake; its Look() compares each with its last state and gathers old and new bounds in
 * changed_, and Rebuild() hands over the surfaces and renews the ways inside that box.
 */
#include "things/navigation_area.hpp"

#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

static const Register<NavigationArea> area("NavigationArea", [](Fields<NavigationArea>& it) { it.field("area", &NavigationArea::area); });
static const Register<NavigationBuilder> builder("NavigationBuilder", [](Fields<NavigationBuilder>& it) { it.field("autoRefresh", &NavigationBuilder::autoRefresh); });

void NavigationArea::onWake() {
    NavigationBuilder::Spawn();
    NavigationBuilder::instance->AddArea(this);
}

void NavigationArea::onDestroy() {
    if (NavigationBuilder::instance) NavigationBuilder::instance->RemoveArea(this);
}

// ---- The builder ----

void NavigationBuilder::Spawn() {
    if (!instance) instance = makeObject("Navigation Builder")->add<NavigationBuilder>();
}

void NavigationBuilder::onWake() {
    if (!instance) instance = this;
}

void NavigationBuilder::onDestroy() { Navigation::lay({}); }

void NavigationBuilder::AddArea(Ref<NavigationArea> area) {
    if (std::find(areas_.begin(), areas_.end(), area) == areas_.end()) areas_.push_back(area);
}

void NavigationBuilder::RemoveArea(Ref<NavigationArea> area) {
    std::erase(areas_, area);
    // Look() no longer sees this area, so the place it leaves is added to the box here.
    if (area->last_.counts) changed_.add(area->covers_);
}

/// What moves counts where it has come to rest.
void NavigationBuilder::onLateStep() {
    // Look() returns true as long as something still changes, so the rebuild waits for the first
    // step without news while changed_ grows. Refresh() does not wait.
    if (autoRefresh && !Look()) Rebuild();
}

void NavigationBuilder::Refresh() {
    Look();
    Rebuild();
}

bool NavigationBuilder::Look() {
    bool news = false;
    for (auto& area : areas_) {
        const Object& thing = *area->object();
        auto shape = thing.get<Shape>();
        NavigationArea::State now{area->enabled() && thing.active(), area->area, thing.position(), thing.scale(), thing.rotation(), shape ? shape->mesh : nullptr};
        if (now == area->last_) continue;
        news = true;
        // The old bounds go in before they are overwritten, or the ways would stay as they were at
        // the place the thing has left.
        if (area->last_.counts) changed_.add(area->covers_);
        area->last_ = now;
        area->covers_ = {};
        if (!now.counts) continue;
        if (now.mesh) area->covers_.add(shape->bounds());
        // Triggers stop nobody, so they add nothing to the bounds.
        for (auto& solid : thing.allInChildren<Collider>())
            if (!solid->isTrigger()) area->covers_.add(solid->bounds());
        changed_.add(area->covers_);
    }
    return news;
}

void NavigationBuilder::Rebuild() {
    // Taking the box also empties it, so a step without changes ends at the next line.
    Bounds box = std::exchange(changed_, {});
    if (box.empty()) return;
    // Done before the rebuild, so that it meets the new surfaces, and also while no ways are built
    // yet.
    Lay();
    if (Navigation::built()) Navigation::rebuildInside(box);
}

/// What is solid counts anyhow; what is seen does so here.
void NavigationBuilder::Lay() const {
    std::vector<Navigation::Cover> all;
    for (auto& area : areas_) {
        auto& mesh = area->last_.mesh;
        if (!area->last_.counts || !mesh) continue;
        Navigation::Cover cover{{}, area->last_.area};
        for (uint32_t corner : mesh->indices) cover.corners.push_back(area->object()->toWorld(mesh->vertices[corner].at));
        all.push_back(std::move(cover));
    }
    Navigation::lay(std::move(all));
}
