#pragma once
#include "npc/action_mode.hpp"
#include "zones/resouces_manager.hpp"

#include <string>

class SitObject;

/// An area whose things are there only while the camera is near, so that far ones cost nothing. Those of one kind are shared
/// by all zones of that kind.
class EnterTriggerResources : public Component {
public:
    std::vector<std::string> ResourceObjs;             ///< templates, in the order in which they are made
    std::vector<Ref<Object>> objs;                     ///< what was made of each
    std::vector<Ref<Object>> UnVisibleObjs;            ///< what stands there while one is far away
    AreaObjKind              mType = AreaObjKind::None;
    std::vector<Vec3>        Pos, Rotate;              ///< where each goes; none: where its template says
    std::vector<Ref<Object>> Trms;                     ///< or as something stands there
    bool                     In = true, Exit = true;
    bool                     ObjSizeFitTrm = false;    ///< as big as that, too
    // Residents
    bool                        Character = false, SitCharacter = false;       ///< they are people, and have seats
    std::vector<Ref<SitObject>> m_sitObjects;
    std::vector<ActionMode>     m_Actions;             ///< what each begins with
    std::vector<std::string>    ChatStrings;           ///< how each greets

    void onStart() override;
    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;

private:
    Routine Load();
    Routine Unload();
    void    showStandIns(bool on);
    void    place(Object& made, size_t i) const;
    void    settle(Object& resident, size_t i) const;
    bool    stays(const Object& one) const;

    int change_ = 0;                                   // a later one ends those before it
};
