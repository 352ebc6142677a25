#pragma once

class CanvasCharaEditManager;

/// What each side of the edit canvas knows of the others. Only source files that include the whole canvas may ask.
template<class Side> class EditSide {
protected:
    CanvasCharaEditManager& editor();
    const CanvasCharaEditManager& editor() const;
};
