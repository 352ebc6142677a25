#pragma once
#include "platform/picture.hpp"

#include <map>
#include <unordered_map>

/// A body with its wheels, seats and lamps in one mesh, for whoever is too far away to see them turn: a row of bicycles
/// then costs one batch each instead of seven.
class Wholes {
public:
    struct Whole {
        const Object*                 top = nullptr;     ///< has the body
        std::vector<Ref<const Shape>> parts;             ///< of one material
        float                         size = 0, from = 0;        ///< metres
        bool                          shown = false;     ///< instead of its parts
        uint64_t                      state = 0;         ///< another one after something was built on or taken off
    };

    /// What somebody wears or holds belongs to no whole.
    void           gather(const std::vector<Shape*>& things);
    bool           complete() const;                     ///< no part has gone since
    const Whole*   of(const Shape* part) const;          ///< none if it has no others beside it
    void           look(Vec3 eye);                       ///< decides which are shown from there
    const MeshRef& mesh(const Whole& whole, bool far);   ///< made when it is first seen; equal ones share it
    const std::vector<Whole>& all() const { return all_; }

private:
    std::vector<Whole>                           all_;
    std::unordered_map<const Shape*, size_t>     places_;        // in `all_`
    std::map<std::pair<uint64_t, bool>, MeshRef> meshes_;
};
