#include "platform/picture/overlay.hpp"

#include "platform/picture.hpp"
#include "platform/picture/loaded_mesh.hpp"
#include "platform/picture/programs.hpp"
#include "platform/ui/painter.hpp"

Overlay::Overlay(Stage& stage, Looks& looks, Ogre::RenderTarget& screen) : stage_(stage), looks_(looks), view_(stage.view(screen)) {
    view_->setClearEveryFrame(false);
    sheet_ = Ogre::TextureManager::getSingleton().createManual("interface", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, Painting::TextureWidth, 1, 0,
                                                               Ogre::PF_R8);
    paint_ = Programs::makeFlat("interface", "interface", {{"sheet", sheet_, Programs::Picture::Clamped}});
    cover_ = Programs::makeFlat("screen", "cover");
    auto& layout = *triangles_.vertexDeclaration;
    layout.addElement(0, 0, Ogre::VET_FLOAT2, Ogre::VES_POSITION);
    layout.addElement(0, 8, Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    layout.addElement(0, 16, Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
}

void Overlay::load() {
    Painting now = paintInterface();
    if (auto high = static_cast<Ogre::uint32>(now.texture.size() / Painting::TextureWidth); high != sheet_->getHeight()) {
        sheet_->freeInternalResources();
        sheet_->setHeight(high);
        sheet_->createInternalResources();
    }
    if (now.firstRow < now.endRow) {
        auto  first = static_cast<Ogre::uint32>(now.firstRow), end = static_cast<Ogre::uint32>(now.endRow), wide = static_cast<Ogre::uint32>(Painting::TextureWidth);
        auto* rows = const_cast<uint8_t*>(now.texture.data()) + size_t(first) * wide;
        sheet_->getBuffer()->blitFromMemory(Ogre::PixelBox(wide, end - first, 1, Ogre::PF_R8, rows), Ogre::Box(0, first, wide, end));
    }
    if (now.version == version_) return;
    version_ = now.version;
    batches_.clear();
    parts_.clear();
    if (now.triangles.empty()) return;
    if (now.triangles.size() > room_) {
        room_ = now.triangles.size() * 2;
        triangles_.vertexBufferBinding->setBinding(0, vertexBuffer(nullptr, sizeof(PaintVertex), room_));
    }
    triangles_.vertexBufferBinding->getBuffer(0)->writeData(0, now.triangles.size_bytes(), now.triangles.data(), true);
    size_t done = 0;
    for (auto& shown : now.pictures) {
        add(done, shown.first, paint_);
        done = shown.first + shown.count;
        add(shown.first, done, looks_.interface(shown.picture));
        if (shown.picture->pixels.empty()) batches_.back().own[Batch::Tiling] = {1, -1, 0, 1};   // what cameras draw stands on its head
    }
    add(done, now.triangles.size(), paint_);
}

void Overlay::add(size_t first, size_t end, Ogre::Pass* pass) {
    if (first == end) return;
    Ogre::VertexData& part = parts_.emplace_back(triangles_.vertexDeclaration, triangles_.vertexBufferBinding);
    part.vertexStart = first;
    part.vertexCount = end - first;
    Batch& batch = batches_.emplace_back();
    batch.pass = pass;
    batch.operation.vertexData = &part;
    batch.operation.useIndexes = false;
}

void Overlay::draw() {
    load();
    Programs::set("cover", Surroundings::now().cover, Surroundings::now().cover.a);
    Batch cover;
    cover.pass = cover_;
    cover.operation = stage_.whole();
    std::vector<const Batch*> batches;
    for (auto& batch : batches_) batches.push_back(&batch);
    if (Surroundings::now().cover.a > 0) batches.push_back(&cover);
    if (!batches.empty()) stage_.draw(*view_, batches);
}
