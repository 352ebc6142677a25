/*
 * Renews the ways people walk only where something has changed. Areas enlist with a single
 * builder, which is made when the first of them wakes. Look() compares each area with its last
 * known state and gathers the space it left and the space it now takes; Rebuild() hands that space
 * on. The automatic way waits for a step without news, so a sliding thing causes one rebuild when
 * it stops, while Refresh() does not wait.
 */
#include "props/navigation_area.hpp"

#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<NavigationArea> area("NavigationArea");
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
    // The first builder to wake stays the instance, so one that is already in a scene is used and
    // Spawn makes no other.
    if (!instance) instance = this;
}

void NavigationBuilder::AddArea(Ref<NavigationArea> area) {
    if (std::find(areas_.begin(), areas_.end(), area) == areas_.end()) areas_.push_back(area);
}

void NavigationBuilder::RemoveArea(Ref<NavigationArea> area) {
    std::erase(areas_, area);
    // The area is no longer in the list, so Look() will not see it again; the space it took has to
    // be noted here, or the ways would go on treating it as there.
    if (area->counted_) changed_.add(area->covers_);
}

/// What moves counts where it has come to rest.
void NavigationBuilder::onLateStep() {
    // With autoRefresh off, Look() is not even called, and changes wait until Refresh().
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
        bool counts = area->enabled() && thing.active();
        Object::Pose now{thing.position(), thing.rotation()};
        // Compared exactly, so the slightest drift counts as news and puts off the automatic
        // rebuild for another step.
        if (counts == area->counted_ && now.at == area->last_.at && now.turn == area->last_.turn && thing.scale() == area->size_) continue;
        news = true;
        area->last_ = now;
        area->size_ = thing.scale();
        // The old space has to be noted before covers_ is emptied, the new one after it is filled.
        // A thing that moved from 0..1 to 5..6 thus reports both places. One that no longer counts
        // reports only the place it left.
        if (std::exchange(area->counted_, counts)) changed_.add(area->covers_);
        area->covers_ = {};
        for (auto& solid : thing.allInChildren<Collider>())
            if (counts && !solid->isTrigger()) area->covers_.add(solid->bounds());
        changed_.add(area->covers_);
    }
    return news;
}

void NavigationBuilder::Rebuild() {
    // The gathered box is emptied before asking whether any ways are built, so changes from before
    // then are dropped and not saved up. On quiet steps the box is empty and nothing is rebuilt.
    if (Bounds box = std::exchange(changed_, {}); !box.empty() && Navigation::built()) Navigation::rebuildInside(box);
}
