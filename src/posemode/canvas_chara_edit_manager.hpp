/*
 * Joins the many sides of the editor into one component by inheritance, so that they live in one
 * object and can reach each other's members. A side by itself knows only EditSide, whose editor()
 * leads from the side to the whole canvas. That step needs the complete canvas class, which is why
 * editor() is defined below it, and why code that calls it has to include this header.
 */
#pragma once
#include "online/edit_account.hpp"
#include "platform/component.hpp"
#include "posemode/edit_camera.hpp"
#include "posemode/edit_colours.hpp"
#include "posemode/edit_faces.hpp"
#include "posemode/edit_filters.hpp"
#include "posemode/edit_friends.hpp"
#include "posemode/edit_nudges.hpp"
#include "posemode/edit_opening.hpp"
#include "posemode/edit_poses.hpp"
#include "props/props_catalogue.hpp"
#include "props/props_copies.hpp"
#include "props/props_details.hpp"
#include "props/props_layouts.hpp"
#include "props/props_materials.hpp"
#include "props/props_moving.hpp"
#include "props/props_placing.hpp"
#include "props/props_selection.hpp"
#include "props/props_sharing.hpp"

/// The canvas on which players pose people and place props. Each of its sides is a class with a header of its own, and
/// each registers its fields and handlers beside its code.
class CanvasCharaEditManager : public Component,
                               public EditOpening, public EditCamera, public EditPoses, public EditFaces, public EditNudges, public EditColours,
                               public EditFriends, public EditFilters,
                               public PropsCatalogue, public PropsPlacing, public PropsSelection, public PropsMoving, public PropsMaterials,
                               public PropsDetails, public PropsCopies, public PropsLayouts, public PropsSharing, public EditAccount {
public:
    // Empty until a canvas wakes. onWake assigns it without asking, so a second canvas that wakes
    // takes the place of the first.
    static inline Ref<CanvasCharaEditManager> Instance;

    void onWake() override;
    void onStart() override;
    void onEnable() override;
    void onDisable() override;
    void onStep() override;
};

// Two steps down: from EditSide to the side that derives from it, then from the side to the
// canvas. The bases lie one behind another in the canvas, and static_cast shifts the address to
// suit. Nothing is checked at run time, so a side must never be created by itself, only as part of
// a canvas.
template<class Side> CanvasCharaEditManager& EditSide<Side>::editor() { return static_cast<CanvasCharaEditManager&>(static_cast<Side&>(*this)); }
template<class Side> const CanvasCharaEditManager& EditSide<Side>::editor() const { return static_cast<const CanvasCharaEditManager&>(static_cast<const Side&>(*this)); }
