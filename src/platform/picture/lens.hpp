#pragma once
#include "platform/picture.hpp"
#include "platform/picture/stage.hpp"

#include <map>

/// Between the cameras and the screen: the world may be drawn smaller than the screen, and seen through filters.
/// A filter is a few lines of a program in content/filters/*.glsl.
class Lens {
public:
    /// `smooth`: edges are drawn from four samples a pixel.
    Lens(Stage& stage, Ogre::RenderTarget& screen, bool smooth);

    Ogre::Viewport& world(const std::vector<Camera::Filter>& filters);   ///< where the cameras draw to in this frame
    void            show(const std::vector<Camera::Filter>& filters, float sheltered);       ///< on the screen; 1: a roof keeps the weather off

    Ogre::Pass*     another();                                           ///< of a filter that the weather may need, none when all are made

private:
    struct Target {
        Ogre::TexturePtr texture;
        Ogre::Viewport*  view = nullptr;
    };
    struct Filter {
        Ogre::Pass*                  pass = nullptr;
        std::map<std::string, float> values;
    };
    bool          direct(const std::vector<Camera::Filter>& filters) const;   // onto the screen at once
    void          resize(int width, int height);
    const Target& target(size_t index);
    const Filter& filter(const std::string& name);

    Stage&                        stage_;
    Ogre::Viewport*               screen_;
    bool                          smooth_;
    std::array<Target, 3>         targets_;    // the world, and two of which filters read one and draw into the other
    int                           width_ = 0, height_ = 0;
    std::map<std::string, Filter> filters_;
    Ogre::Pass*                   copy_;
};
