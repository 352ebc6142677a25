#pragma once

/// Work that need not run every frame has a slot of its own, so that no frame carries all of it.
struct FrameSlots {
    static inline int FrameCnt = 0;                    ///< the frame's slot, 0 to 30
};
