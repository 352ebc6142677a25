#include "platform/picture/stage.hpp"

#include "platform/picture/loaded_mesh.hpp"

#include <OgreDepthBuffer.h>

const Ogre::MaterialPtr& Batch::getMaterial() const {
    static const Ogre::MaterialPtr none;       // its pass is all that counts
    return none;
}

const Ogre::LightList& Batch::getLights() const {
    static const Ogre::LightList none;
    return none;
}

void Batch::_updateCustomGpuParameter(const Ogre::GpuProgramParameters::AutoConstantEntry& constant, Ogre::GpuProgramParameters* to) const {
    if (constant.data == BonesId) {
        if (bones) to->_writeRawConstants(constant.physicalIndex, bones->front().ptr(), std::min(bones->size(), MostBones * 3) * 4);
    } else to->_writeRawConstants(constant.physicalIndex, own[constant.data].ptr(), 4);
}

static std::unique_ptr<Ogre::VertexData> wholeTarget() {
    const float corners[] = {-1, -1, 0, -1, 3, 0, 3, -1, 0};
    auto        made = std::make_unique<Ogre::VertexData>();
    made->vertexCount = 3;
    made->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    made->vertexBufferBinding->setBinding(0, vertexBuffer(corners, 12, 3));
    return made;
}

Stage::Stage() : SceneManager("stage"), eye_(createCamera("eye")), whole_(wholeTarget()) {
    _setDestinationRenderSystem(Ogre::Root::getSingleton().getRenderSystem());
    getRootSceneNode()->attachObject(eye_);
    getRenderQueue()->getQueueGroup(Ogre::RENDER_QUEUE_MAIN);
}

const Ogre::String& Stage::getTypeName() const {
    static const Ogre::String name = "Stage";
    return name;
}

Ogre::Viewport* Stage::view(Ogre::RenderTarget& target, Depth depth) {
    target.setAutoUpdated(false);
    if (depth == Flat) target.setDepthBufferPool(Ogre::DepthBuffer::POOL_NO_DEPTH);
    Ogre::Viewport* view = target.addViewport(eye_, target.getNumViewports());
    view->setBackgroundColour(Ogre::ColourValue::Black);
    view->setOverlaysEnabled(false);
    view->setSkiesEnabled(false);
    view->setShadowsEnabled(false);
    return view;
}

void Stage::draw(Ogre::Viewport& view, const std::vector<const Batch*>& batches) {
    batches_ = &batches;
    Ogre::RenderTarget& target = *view.getTarget();
    target._beginUpdate();
    target._updateViewport(&view, false);
    target._endUpdate();
    if (target.getFSAA() > 0 && target.requiresTextureFlipping()) target.swapBuffers();   // joins a texture's samples
    batches_ = nullptr;
}

Ogre::RenderOperation Stage::whole() const {
    Ogre::RenderOperation operation;
    operation.vertexData = whole_.get();
    operation.useIndexes = false;
    return operation;
}

void Stage::drawWhole(Ogre::Viewport& view, Ogre::Pass* pass) {
    Batch batch;
    batch.pass = pass;
    batch.operation = whole();
    draw(view, {&batch});
}

// Ogre would turn pictures for textures upside down and their triangles with them; our own views do not.
bool Stage::fireRenderQueueStarted(Ogre::uint8 queue, const Ogre::String&) {
    if (queue != Ogre::RENDER_QUEUE_MAIN || !batches_) return true;
    mDestRenderSystem->setInvertVertexWinding(getCurrentViewport()->getTarget()->requiresTextureFlipping() != mirrored);
    const Ogre::Pass* last = nullptr;
    for (const Batch* batch : *batches_) {
        if (batch->pass != last) {
            for (auto* values : {batch->pass->getVertexProgramParameters().get(), batch->pass->getFragmentProgramParameters().get()})
                values->_copySharedParams();             // Ogre forgets them for a phone's programs that were never used before
            last = _setPass(batch->pass, false, false);
        }
        renderSingleObject(const_cast<Batch*>(batch), last, false, false);
        drawn++;
        triangles += (batch->operation.useIndexes ? batch->operation.indexData->indexCount : batch->operation.vertexData->vertexCount) / 3;
    }
    mDestRenderSystem->setInvertVertexWinding(false);
    return true;
}
