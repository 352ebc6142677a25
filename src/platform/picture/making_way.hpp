#pragma once
#include "platform/picture.hpp"
#include "platform/picture/loaded_mesh.hpp"
#include "platform/sight/view.hpp"

#include <deque>
#include <map>

/// Things that hide whom the camera shows, or fill the picture right before its lens, go as a whole: a hole would leave shreds.
class MakingWay {
public:
    void  look(const Camera& camera);                    ///< from there until the next
    float share(const void* thing, const Placed& it, bool theirs = false);         ///< 1: it is gone; `theirs`: whom the camera shows holds it

    bool  tookSeatOf(Vec3 feet) const;                   ///< whoever sits on what is gone goes, too

    /// What is left of a block's piece: neighbours together, whatever is on its way by itself.
    struct Stretch {
        Ogre::IndexData* corners;
        float            gone;
    };
    std::vector<Stretch> left(const LoadedMesh& block, size_t piece);

private:
    bool isInTheWay(const Placed& it) const;
    bool hidesFace(const Placed& it) const;
    bool liesOnWhatIsGone(const Placed& it) const;
    struct Gone {
        float  share = 0, goal = 0;
        int    changed = -1, asked = 0;                  // frames
        Bounds box;
    };
    std::optional<Camera::Subject> subject_;             // none: nothing makes way
    Vec3                           eye_, ahead_, right_, up_;
    float                          wide_ = 1, high_ = 1;
    std::map<const void*, Gone>    gone_;
    std::deque<Ogre::IndexData>    stretches_;           // of this drawing
};
