#pragma once
#include "platform/navigation.hpp"
#include "platform/physics/scenery.hpp"

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

/// What the files of this folder share. Nobody else includes this.
namespace navigation {

/// Where someone stands on the mesh.
struct Foothold {
    dtPolyRef polygon = 0;
    Vec3      at;
    explicit operator bool() const { return polygon; }
};

constexpr int MostPolygons = 1024, MostCorners = 256;    // of one way; a longer one ends where it is full and is asked for again there

dtNavMesh&           mesh();
dtNavMeshQuery&      query();
const dtQueryFilter& filter();                           // knows how gladly people walk on each kind of ground
unsigned char        areaOf(int kind);                   // its number in the mesh; 0 if nobody walks there
int                  changes();                          // counts rebuilt tiles: footholds may be gone then
Foothold             footholdNear(Vec3 at, Vec3 reach);
std::vector<Scenery::Block> obstacles();                 // that agents walk around
std::vector<Scenery::Block> holesIn(const Bounds& box);  // cut by obstacles
PathState            cornersOf(const dtPolyRef* way, int length, const Foothold& from, const Foothold& to, std::vector<Vec3>& corners);

}
