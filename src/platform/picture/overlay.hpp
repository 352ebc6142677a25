#pragma once
#include "platform/picture/stage.hpp"

/// What lies over the world at full size: the interface as one batch, then the cover that fades all of it.
class Overlay {
public:
    Overlay(Stage& stage, Ogre::RenderTarget& screen);

    void draw();

private:
    void load();

    Stage&           stage_;
    Ogre::Viewport*  view_;
    Ogre::TexturePtr sheet_;
    Ogre::Pass      *paint_, *cover_;
    Ogre::VertexData triangles_;
    size_t           room_ = 0;                // vertices that fit into the buffer
    uint64_t         version_ = 0;
};
