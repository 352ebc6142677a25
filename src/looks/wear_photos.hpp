#pragma once
#include "looks/edit_type.hpp"
#include "platform/picture.hpp"
#include "platform/ui/widget.hpp"

#include <compare>
#include <deque>
#include <future>
#include <map>

struct Person;

/// Takes a picture of everything that can be worn, on somebody who has it on: a few in each frame, as soon as other
/// processor cores have sewn it. Once taken, a picture is kept.
class WearPhotos : public Component {
public:
    static inline Ref<WearPhotos> Instance;

    struct Wish {
        EditType what;
        int      chara, number;
        auto operator<=>(const Wish&) const = default;
    };
    static TextureRef taken(const Wish& wish);         ///< none yet
    void   take(const std::vector<Wish>& wishes);      ///< before all that still wait, behind those of the same frame
    size_t waiting() const { return wishes_.size(); }

    void onWake() override { Instance = this; }
    void onStep() override;

private:
    /// A small room under the town.
    struct Booth {
        Ref<Object> room, who;
        Ref<Camera> camera;
        std::shared_ptr<Texture> film;
        Wish        wish;
        int         posed = 0;                         ///< the frame in which it was to be drawn
    };
    void build();
    void keep(Booth& booth);
    bool pose(Booth& booth);

    std::vector<Booth> booths_;
    std::deque<Wish>   wishes_;
    int    asked_ = -1;                                ///< the last frame with a wish
    size_t first_ = 0;                                 ///< how many wishes are of that frame
    std::map<Wish, std::shared_future<std::shared_ptr<const Person>>> sewn_;
};

/// Shows the picture of something to wear.
class WearPicture : public Widget {
public:
    WearPhotos::Wish shown{};

    void paint(Painter& painter, const Spot& spot) override;
};

/// Shows the face of somebody whom one can play, as they look now.
class FacePicture : public WearPicture {
public:
    int chara = 0;

    void paint(Painter& painter, const Spot& spot) override;
};
