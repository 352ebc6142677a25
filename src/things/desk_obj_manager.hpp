#pragma once
#include "platform/component.hpp"
#include "things/desk_obj_type.hpp"

/// Turns a kind of thing into a thing in somebody's hand, on a table or in the world.
class DeskObjManager : public Component {
public:
    static inline Ref<DeskObjManager> Instance;

    Ref<Object> HideDanberu;                           ///< the dumbbell that lies about
    Ref<Object> DanberuPosBoku;                        ///< where it lies

    /// `existing` is placed instead of a new one; `faceChara` is who it turns to.
    Ref<Object> GetObj(Ref<Object> parent, DeskObjType kind, bool attach, int sex, Ref<Object> existing = {}, Ref<Object> faceChara = {},
                       bool removeColliders = false, bool keepCover = true);
    DeskObjType GetObjType(Ref<Object> thing) const;
    void        ShowDanbel(bool on);
    void        WarpDanbel(Ref<Object> target);
    void        WarpDanbelBoku();                      ///< the dumbbell back to the player's home

    void onWake() override { Instance = this; }
};
