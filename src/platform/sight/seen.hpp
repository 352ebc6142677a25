#pragma once
#include "platform/picture.hpp"

/// Tells components when the shape on their object comes into a camera's view and when it leaves it. Walls hide nobody.
class Sight {
public:
    static void look();                              ///< once a frame
    /// Tests need no cameras: all counts as seen, but for what `see` says.
    static void assumeAllSeen(bool on);
    static void see(Object& thing, bool seen);       ///< with all below it; the report comes at once

private:
    friend class Renderer;
    static void lost(Renderer& shape);               ///< switched off while it was seen
};
