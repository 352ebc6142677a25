#pragma once

/// What the picture may cost, and how quickly frames follow each other.
struct PictureQuality {
    static inline bool   Shadow = false, Shade = true, ShadowCircle = false;
    static inline int    FPS_Limit = 30;
    static inline double NowFPS = 10;                  ///< measured by the frame-rate meter
    static inline int    FpsDownCnt = 0, FpsMinusDistance = 0;
    static inline float  DisplayDistance = 140;        ///< view distance in metres
};
