#pragma once

/// The last frame that cameras drew. None: there is no window, or it has not shown a scene yet.
inline int lastDrawnFrame = -1;
