#pragma once
#include "platform/maths.hpp"

#include <Ogre.h>

#include <array>
#include <vector>

/// One thing to draw: triangles, where they are and the values that only they have.
class Batch final : public Ogre::Renderable {
public:
    /// What programs may ask of a single batch, by the order of `ownValues` in programs.cpp.
    enum Own { Tint, Tiling, Outline, LampTowards, LampColour, Middle, Aside, Blown, OwnCount };

    Ogre::Pass*                       pass = nullptr;
    Ogre::RenderOperation             operation;
    Ogre::Matrix4                     world = Ogre::Matrix4::IDENTITY;
    std::array<Ogre::Vector4, OwnCount> own{Ogre::Vector4(1, 1, 1, 1), Ogre::Vector4(1, 1, 0, 0), Ogre::Vector4(1, 0, 0, 0), {}, {}, {}, {}};
    const std::vector<Ogre::Vector4>* bones = nullptr;   ///< three rows each

    static constexpr size_t BonesId = OwnCount;
    static constexpr size_t MostBones = 32;              ///< a person has 31; chips take in all of them for each batch

private:
    const Ogre::MaterialPtr& getMaterial() const override;
    void getRenderOperation(Ogre::RenderOperation& op) override { op = operation; }
    void getWorldTransforms(Ogre::Matrix4* matrix) const override { *matrix = world; }
    Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return 0; }
    const Ogre::LightList& getLights() const override;
    void _updateCustomGpuParameter(const Ogre::GpuProgramParameters::AutoConstantEntry& constant, Ogre::GpuProgramParameters* to) const override;
};

/// Draws batches in the order in which they are given. What is in view and how it follows is decided before.
class Stage final : public Ogre::SceneManager {
public:
    Stage();

    /// One view of a target, which is updated only by `draw`. Where nothing hides what is behind it, a flat one does without depth.
    enum Depth { Deep, Flat };
    Ogre::Viewport* view(Ogre::RenderTarget& target, Depth depth = Deep);
    void            draw(Ogre::Viewport& view, const std::vector<const Batch*>& batches);
    void            drawWhole(Ogre::Viewport& view, Ogre::Pass* pass);
    Ogre::RenderOperation whole() const;       ///< one triangle over all of a target

    bool   mirrored = false;                   ///< the view shows the backs of things as their fronts
    size_t drawn = 0, triangles = 0;           ///< since somebody set them to 0

private:
    const Ogre::String& getTypeName() const override;
    bool fireRenderQueueStarted(Ogre::uint8 queue, const Ogre::String& invocation) override;

    Ogre::Camera*                    eye_;     // stands for all: programs get their views from Programs::set
    std::unique_ptr<Ogre::VertexData> whole_;
    const std::vector<const Batch*>* batches_ = nullptr;
};
