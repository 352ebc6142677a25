#pragma once
#include "platform/mesh.hpp"

/// Moves a mesh that nobody reads yet off the heap, into a file of the player's cache that ends with the game: the system keeps of it
/// what is looked at. Without a disk, or with a full one, it stays where it is.
void layAside(const MeshRef& mesh);
