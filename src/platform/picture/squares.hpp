#pragma once
#include "platform/sight/packed_picture.hpp"

#include <Ogre.h>

/// Onto the chip, from that level on. Ogre takes such pictures for half as large as they are, so they go there without its help.
void loadSquares(Ogre::Texture& texture, const PackedPicture& picture, size_t first);
