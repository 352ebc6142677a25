#pragma once

/// What the picture may cost, and how quickly frames follow each other.
struct PictureQuality {
    static inline bool   ShadowCircle = false;
    static inline double NowFPS = 10;                  ///< measured by the frame-rate meter
    static inline int    FpsMinusDistance = 0;
    static inline float  DisplayDistance = 140;        ///< view distance in metres
};
