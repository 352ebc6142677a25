#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <memory>
#include <string>
#include <vector>

class Events;
class Scene;
struct WorldParts;

/// A thing in the world: a name, a place in the tree and its components. It is its own transform.
class Object final : public Living {
public:
    // What it is
    uint32_t           id() const { return id_; }
    const std::string& name() const { return name_; }
    const std::string& tag() const { return tag_; }
    int                layer() const { return layer_; }              ///< 0 to 31
    void               setName(std::string name);
    void               setTag(std::string tag);
    void               setLayer(int layer);
    void               setLayer(const std::string& name);
    void               setLayerBelow(int layer);                     ///< the whole subtree
    bool               isTemplate() const { return template_; }

    // Whether it takes part
    bool active() const { return effective_; }                       ///< it and all its parents are switched on
    bool activeSelf() const { return active_; }
    void setActive(bool on);

    // Its place in the tree
    enum class Keep { World, Local };
    Ref<Object>              parent() const { return parent_; }
    void                     setParent(Ref<Object> parent, Keep pose = Keep::World);
    Ref<Object>              root();
    const std::vector<Ref<Object>>& children() const { return children_; }
    int                      childCount() const { return static_cast<int>(children_.size()); }
    Ref<Object>              child(int index) const;                 ///< throws outside
    Ref<Object>              find(const std::string& path) const;    ///< "Arm/Bulb"; direct names, none if missing
    Ref<Object>              findBelow(const std::string& name) const;   ///< depth first, itself first
    bool                     isBelow(const Object* other) const;     ///< itself counts
    template<class Look> void visit(Look&& look) const;              ///< depth first, itself first; false: not below
    int                      indexInParent() const;
    void                     setIndexInParent(int index);
    Scene*                   scene() const { return scene_; }

    // Where it is. A pose written by code counts at once, for the body it carries too.
    Vec3 position() const { refreshPose(); return worldAt_; }
    Quat rotation() const { refreshPose(); return worldTurn_; }
    Vec3 angles() const { return rotation().angles(); }
    Vec3 scale() const { refreshPose(); return worldSize_; }         ///< with all parents'
    void setPosition(Vec3 position);
    void setRotation(Quat rotation);
    void setAngles(Vec3 degrees) { setRotation(Quat::angles(degrees)); }
    void setPose(Vec3 position, Quat rotation);
    Vec3 localPosition() const { return at_; }
    Quat localRotation() const { return turn_; }
    Vec3 localAngles() const { return turn_.angles(); }
    Vec3 localScale() const { return size_; }
    void setLocalPosition(Vec3 position) { change(position, turn_, size_); }
    void setLocalRotation(Quat rotation) { change(at_, normalised(rotation), size_); }
    void setLocalAngles(Vec3 degrees) { setLocalRotation(Quat::angles(degrees)); }
    void setLocalScale(Vec3 scale) { change(at_, turn_, scale); }
    void setLocalPose(Vec3 position, Quat rotation) { change(position, normalised(rotation), size_); }
    Vec3 forward() const { return rotation() * Forward; }
    Vec3 right() const { return rotation() * Right; }
    Vec3 up() const { return rotation() * Up; }
    Vec3 toWorld(Vec3 local) const;
    Vec3 toLocal(Vec3 world) const;
    void move(Vec3 by) { setPosition(position() + by); }
    void turn(Vec3 degrees) { setLocalRotation(turn_ * Quat::angles(degrees)); }
    void lookAt(Vec3 point, Vec3 up = Up);
    /// Where it is drawn: smooth between physics steps. What code reads is the true pose.
    struct Pose { Vec3 at; Quat turn; };
    Pose drawn() const;
    /// A watched object is put into World::moved() when its world pose changes; physics mirrors poses by this.
    void setWatched(bool on) { watched_ = on; }

    // Its components. Lookups find base types too and give none if there is none.
    template<class T> Ref<T> add();
    Ref<Component>           add(const Type& type);
    Ref<Component>           add(const std::string& type);           ///< by registered name
    template<class T> Ref<T> get() const;
    template<class T> std::vector<Ref<T>> all() const;
    template<class T> Ref<T> inParents(bool inactive = false) const;     ///< itself first, nearest first
    template<class T> Ref<T> inChildren(bool inactive = false) const;    ///< itself first, depth first
    template<class T> std::vector<Ref<T>> allInChildren(bool inactive = false) const;
    template<class T> std::vector<Ref<T>> allInParents(bool inactive = false) const;
    const std::vector<std::unique_ptr<Component>>& components() const { return components_; }
    uint32_t hooks() const { return hooks_; }                        ///< all that its components may want to be told

    /// Calls the handler of that name on every component that has one; false if none has.
    bool    send(const std::string& method, const Value& argument = {});
    Events& events();

    // Its end
    void destroy(float afterSeconds = 0);                            ///< at the end of the frame, or of that one
    void destroyNow();
    bool dying() const { return dying_; }

private:
    friend struct WorldParts;                                        // the world's own source files
    friend class World;
    explicit Object(uint32_t id);
    ~Object() override;

    uint32_t    id_;
    std::string name_, tag_;
    int         layer_ = 0;
    bool        active_ = true, effective_ = false, template_ = false, dying_ = false;
    Object*     parent_ = nullptr;
    Scene*      scene_ = nullptr;
    std::vector<Ref<Object>>                children_;
    std::vector<std::unique_ptr<Component>> components_;
    uint32_t                                hooks_ = 0;              // of all that it ever had
    std::unique_ptr<Events>                 events_;

    Vec3 at_, size_{1, 1, 1};
    Quat turn_;
    mutable Vec3 worldAt_, worldSize_{1, 1, 1};
    mutable Quat worldTurn_;
    mutable bool stale_ = true;
    bool         watched_ = false;
    int          smoothedStep_ = -1;                                 // the physics step that moved it
    Pose         before_;                                            // and where it was before that
    void change(Vec3 at, Quat turn, Vec3 size);
    void keepBefore();
    void markStale();
    void refreshPose() const { if (stale_) findPose(); }
    void findPose() const;
    Pose drawnWith(const Object& moving) const;
};

/// A new empty object in the active scene, awake at once unless made under an inactive parent.
Ref<Object> makeObject(std::string name, Ref<Object> parent = {});

/// Copies the tree with its active flags and registered fields; references inside it point into the copy.
/// Named like the original plus "(Clone)". Wakes inside this call if active. Works on templates and on live objects.
Ref<Object> copy(Ref<Object> original, Ref<Object> parent = {});
Ref<Object> copy(Ref<Object> original, Vec3 position, Quat rotation, Ref<Object> parent = {});

#include "platform/object.inl"
