#pragma once
#include "platform/picture/looks.hpp"

/// What lies over the world at full size: the interface, one batch but for the pictures in it, then the cover that fades
/// all of it.
class Overlay {
public:
    Overlay(Stage& stage, Looks& looks, Ogre::RenderTarget& screen);

    void load();                               ///< what has changed of the interface
    void draw();

private:
    void add(size_t first, size_t end, Ogre::Pass* pass);

    Stage&                       stage_;
    Looks&                       looks_;
    Ogre::Viewport*              view_;
    Ogre::TexturePtr             sheet_;
    Ogre::Pass                  *paint_, *cover_;
    Ogre::VertexData             triangles_;
    std::deque<Ogre::VertexData> parts_;       // of them, that show something of their own or lie between such
    std::deque<Batch>            batches_;
    size_t                       room_ = 0;    // vertices that fit into the buffer
    uint64_t                     version_ = 0;
};
