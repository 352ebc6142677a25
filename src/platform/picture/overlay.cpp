#include "platform/picture/overlay.hpp"

#include "platform/picture.hpp"
#include "platform/picture/loaded_mesh.hpp"
#include "platform/picture/programs.hpp"
#include "platform/ui/painter.hpp"

static void blend(Ogre::Pass* pass) {
    pass->setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    pass->setDepthCheckEnabled(false);
    pass->setDepthWriteEnabled(false);
    pass->setCullingMode(Ogre::CULL_NONE);
}

Overlay::Overlay(Stage& stage, Ogre::RenderTarget& screen) : stage_(stage), view_(stage.view(screen)) {
    view_->setClearEveryFrame(false);
    sheet_ = Ogre::TextureManager::getSingleton().createManual("interface", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, Painting::TextureSize, Painting::TextureSize, 0,
                                                               Ogre::PF_R8);
    paint_ = Programs::make("interface", "interface", {{"sheet", sheet_, Programs::Picture::Clamped}});
    cover_ = Programs::make("screen", "cover");
    blend(paint_);
    blend(cover_);
    auto& layout = *triangles_.vertexDeclaration;
    layout.addElement(0, 0, Ogre::VET_FLOAT2, Ogre::VES_POSITION);
    layout.addElement(0, 8, Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    layout.addElement(0, 16, Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
}

void Overlay::load() {
    Painting now = paintInterface();
    if (now.firstRow < now.endRow) {
        auto  first = static_cast<Ogre::uint32>(now.firstRow), end = static_cast<Ogre::uint32>(now.endRow), wide = static_cast<Ogre::uint32>(Painting::TextureSize);
        auto* rows = const_cast<uint8_t*>(now.texture.data()) + size_t(first) * wide;
        sheet_->getBuffer()->blitFromMemory(Ogre::PixelBox(wide, end - first, 1, Ogre::PF_R8, rows), Ogre::Box(0, first, wide, end));
    }
    if (now.version == version_) return;
    version_ = now.version;
    triangles_.vertexCount = now.triangles.size();
    if (now.triangles.empty()) return;
    if (now.triangles.size() > room_) {
        room_ = now.triangles.size() * 2;
        triangles_.vertexBufferBinding->setBinding(0, vertexBuffer(nullptr, sizeof(PaintVertex), room_));
    }
    triangles_.vertexBufferBinding->getBuffer(0)->writeData(0, now.triangles.size_bytes(), now.triangles.data(), true);
}

void Overlay::draw() {
    load();
    Programs::set("cover", Surroundings::now().cover, Surroundings::now().cover.a);
    Batch interface, cover;
    interface.pass = paint_;
    interface.operation.vertexData = &triangles_;
    interface.operation.useIndexes = false;
    cover.pass = cover_;
    cover.operation = stage_.whole();
    std::vector<const Batch*> batches;
    if (triangles_.vertexCount) batches.push_back(&interface);
    if (Surroundings::now().cover.a > 0) batches.push_back(&cover);
    if (!batches.empty()) stage_.draw(*view_, batches);
}
