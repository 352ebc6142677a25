#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <functional>
#include <vector>

class ScrollView;

/// A list as long as one likes, out of as many rows as its window shows: what leaves at one end comes back at the other.
/// It is the content of a scroll view.
class InfiniteScroll : public Component {
public:
    Ref<Object> itemPrototype;                         ///< a template
    int  ItemCountW = 1;                               ///< beside each other
    Vec2 itemScale{100, 50};                           ///< from one to the next

    std::function<int()>                   Count;
    std::function<void(int index, Object&)> Fill;

    void Refresh();                                    ///< all that shows is filled anew
    void ScrollTo(float share);                        ///< 0 the first row, 1 the last

    void onEnable() override;                          ///< the player may speak another language by now
    void onLateStep() override { Show(false); }

private:
    struct Row {
        Ref<Object> object;
        int         shows = -1;
    };
    void Show(bool anew);
    Ref<ScrollView>  Window() const;
    std::vector<Row> rows_;
};
