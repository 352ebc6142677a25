#pragma once
#include "core/resouces_manager.hpp"

#include <string>

/// An area whose things are there only while the camera is near, so that far ones cost nothing. Those of one kind are shared
/// by all zones of that kind.
class EnterTriggerResources : public Component {
public:
    std::vector<std::string> ResourceObjs;             ///< templates, in the order in which they are made
    std::vector<Ref<Object>> objs;                     ///< what was made of each
    std::vector<Ref<Object>> UnVisibleObjs;            ///< what stands there while one is far away
    AreaObjKind              mType = AreaObjKind::None;
    std::vector<Vec3>        Pos, Rotate;              ///< where each goes; none: where its template says
    bool                     In = true, Exit = true;

    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;

private:
    Routine Load();
    Routine Unload();
    void    showStandIns(bool on);

    int change_ = 0;                                   // a later one ends those before it
};
