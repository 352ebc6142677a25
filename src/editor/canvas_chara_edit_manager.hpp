#pragma once
#include "editor/edit_account.hpp"
#include "editor/edit_camera.hpp"
#include "editor/edit_colours.hpp"
#include "editor/edit_faces.hpp"
#include "editor/edit_filters.hpp"
#include "editor/edit_friends.hpp"
#include "editor/edit_nudges.hpp"
#include "editor/edit_opening.hpp"
#include "editor/edit_poses.hpp"
#include "editor/props_catalogue.hpp"
#include "editor/props_copies.hpp"
#include "editor/props_details.hpp"
#include "editor/props_layouts.hpp"
#include "editor/props_materials.hpp"
#include "editor/props_moving.hpp"
#include "editor/props_placing.hpp"
#include "editor/props_selection.hpp"
#include "editor/props_sharing.hpp"
#include "platform/component.hpp"

/// The canvas on which players pose people and place props. Each of its sides is a class with a header of its own, and
/// each registers its fields and handlers beside its code.
class CanvasCharaEditManager : public Component,
                               public EditOpening, public EditCamera, public EditPoses, public EditFaces, public EditNudges, public EditColours,
                               public EditFriends, public EditFilters,
                               public PropsCatalogue, public PropsPlacing, public PropsSelection, public PropsMoving, public PropsMaterials,
                               public PropsDetails, public PropsCopies, public PropsLayouts, public PropsSharing, public EditAccount {
public:
    static inline Ref<CanvasCharaEditManager> Instance;

    void onWake() override;
    void onStart() override;
    void onEnable() override;
    void onDisable() override;
    void onStep() override;
};

template<class Side> CanvasCharaEditManager& EditSide<Side>::editor() { return static_cast<CanvasCharaEditManager&>(static_cast<Side&>(*this)); }
template<class Side> const CanvasCharaEditManager& EditSide<Side>::editor() const { return static_cast<const CanvasCharaEditManager&>(static_cast<const Side&>(*this)); }
