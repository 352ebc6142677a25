/*
 * Shows a long list through a small pool of copied objects. Every late step works out from the
 * scroll position which indices are near the window and fills only the rows whose index has
 * changed; Refresh and ScrollTo fill them all. Nothing appears until Count and Fill are set, and
 * ItemCountW must be at least 1.
 */
#include "editor/infinite_scroll.hpp"

#include "platform/ui/scroll_view.hpp"

#include <cmath>

static const Register<InfiniteScroll> type("InfiniteScroll", [](Fields<InfiniteScroll>& it) {
    it.field("itemPrototype", &InfiniteScroll::itemPrototype);
    it.field("ItemCountW", &InfiniteScroll::ItemCountW);
    it.field("itemScale", &InfiniteScroll::itemScale);
});

Ref<ScrollView> InfiniteScroll::Window() const { return object()->inParents<ScrollView>(true); }

void InfiniteScroll::onEnable() {
    for (auto& row : rows_) row.shows = -1;
}

void InfiniteScroll::Refresh() { Show(true); }

void InfiniteScroll::ScrollTo(float share) {
    Show(true);
    if (auto window = Window(); window && std::isfinite(share)) window->scrollTo({0, clamp01(share)});
}

void InfiniteScroll::Show(bool anew) {
    auto window = Window();
    auto place = object()->get<Place>();
    if (!window || !place || !itemPrototype || !Count || !Fill) return;
    int count = Count(), lines = (count + ItemCountW - 1) / ItemCountW;
    place->size.y = static_cast<float>(lines) * itemScale.y;

    // A row more than fits, above and below: it comes into view already filled.
    float high = window->object()->active() ? window->spot().size.y : 0;
    auto  wanted = static_cast<size_t>((static_cast<int>(std::ceil(high / itemScale.y)) + 2) * ItemCountW);
    while (rows_.size() < wanted) {
        rows_.push_back({copy(itemPrototype, object()), -1});
        rows_.back().object->setActive(false);
    }
    int room = static_cast<int>(rows_.size());
    if (!room) return;
    int first = std::max(static_cast<int>(std::floor(place->at.y / itemScale.y)) - 1, 0) * ItemCountW;
    for (int index = first; index < first + room; index++) {
        Row& row = rows_[static_cast<size_t>(index % room)];
        if (!anew && row.shows == index) continue;
        row.shows = index;
        row.object->setActive(index < count);
        if (index >= count) continue;
        auto at = row.object->get<Place>();
        at->setAnchor({0, 1});
        at->pivot = {0, 1};
        at->at = {static_cast<float>(index % ItemCountW) * itemScale.x, -static_cast<float>(index / ItemCountW) * itemScale.y};
        Fill(index, *row.object);
    }
}
