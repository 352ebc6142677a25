#pragma once
#include "platform/sight/pixels.hpp"

#include <Ogre.h>

/// Pictures on the graphics chip, no larger than the screen's texture limit allows.
namespace textures {

/// Layers lie below one another in the pixels.
Ogre::TexturePtr make(const std::string& name, const Pixels& pixels, int layers = 1, Ogre::PixelFormat format = Ogre::PF_BYTE_RGBA);
void             fill(Ogre::Texture& texture, Pixels pixels);     ///< after the limit has changed

/// What is painted for the whole town: "layers", "clouds" or "texts". The first question has all of them painted side by side.
Ogre::TexturePtr town(const std::string& name);
void             fillTown();

}
