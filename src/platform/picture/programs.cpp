#include "platform/picture/programs.hpp"

#include <fstream>
#include <sstream>

// What programs know beside their own textures. A batch's own values stand in the order of Batch::Own.
static const char* const ownValues[] = {"tint", "tiling", "outline", "lampTowards", "lampColour", "middle", "aside", "blown", "bones"};
static const char* const frameVectors[] = {"eye", "sunDirection", "sunLight", "skyLight", "skyTint", "overcast", "roomSky", "roomWindows", "roomSun", "panes", "fog", "fogColour", "fogSunwards",
                                           "horizonAway", "horizonSunwards", "cloudAway", "cloudSunwards", "cloudShade", "moon", "lamps", "shadeArea", "roomArea", "lampArea",
                                           "personSun", "personShade", "personSky", "personRoom", "snowGround", "snowElse", "screen", "blur", "cover", "right", "up", "pixels", "subject", "opened",
                                           "bloomPaint", "leafPaint", "grassPaint", "wind", "point"};
static const char* const frameMatrices[] = {"viewProjection", "towards", "stillShadowView", "movingShadowView"};

static Ogre::GpuSharedParametersPtr frame() {
    auto& manager = Ogre::GpuProgramManager::getSingleton();
    if (manager.getAvailableSharedParameters().contains("frame")) return manager.getSharedParameters("frame");
    auto made = manager.createSharedParameters("frame");
    for (const char* name : frameVectors) made->addConstantDefinition(name, Ogre::GCT_FLOAT4);
    for (const char* name : frameMatrices) made->addConstantDefinition(name, Ogre::GCT_MATRIX_4X4);
    return made;
}

void Programs::set(const char* value, const Ogre::Vector4& to) { frame()->setNamedConstant(value, to); }
void Programs::set(const char* value, const Ogre::Matrix4& to) { frame()->setNamedConstant(value, to); }

static std::string file(const std::string& name) {
    std::ifstream      in(CONTENT_FOLDER "/shaders/" + name);
    std::ostringstream text;
    if (!in) throw std::runtime_error("content/shaders/" + name + " is missing");
    text << in.rdbuf() << '\n';
    return text.str();
}

static bool isMobile() { return Ogre::Root::getSingleton().getRenderSystem()->getName().find("ES") != Ogre::String::npos; }

bool Programs::byProcessor() {
    std::string name = Ogre::Root::getSingleton().getRenderSystem()->getCapabilities()->getDeviceName();
    return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos || name.find("SwiftShader") != name.npos;
}

static Ogre::GpuProgramPtr program(const std::string& words, bool vertex, const std::string& ownName = {}, const std::string& ownLines = {}) {
    auto&       manager = Ogre::HighLevelGpuProgramManager::getSingleton();
    std::string name = words + (vertex ? ".vert" : ".frag") + ownName;
    if (auto known = manager.getByName(name, Ogre::RGN_DEFAULT)) return known;

    std::istringstream parts(words);
    std::string        kind, source = isMobile() ? "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2D;\n"
                                                   "precision highp sampler2DArray;\nprecision highp sampler2DShadow;\n"
                                                 : "#version 330\n";
    parts >> kind;
    if (Programs::byProcessor()) source += "#define ROUGH 1\n";
    for (std::string word; parts >> word;) source += "#define " + word + " 1\n";
    std::string own = file(kind + (vertex ? ".vert" : ".frag"));
    source += file("common.glsl");
    auto uses = [&](const char* call) { return own.find(call) != own.npos; };
    if (uses("sunReaches(") || uses("PastStill(") || uses("shadeAt(") || uses("lampsAt(")) source += file("shadow.glsl");
    if (uses("fades(") || uses("standsBefore(")) source += file("subject.glsl");
    if (uses("bend(")) source += file("bones.glsl");
    source += own + ownLines;

    auto made = manager.createProgram(name, Ogre::RGN_DEFAULT, isMobile() ? "glsles" : "glsl", vertex ? Ogre::GPT_VERTEX_PROGRAM : Ogre::GPT_FRAGMENT_PROGRAM);
    made->setSource(source);
    made->load();
    if (made->hasCompileError()) throw std::runtime_error("content/shaders/" + name + " cannot be compiled; the log of the picture says why");
    return made;
}

static void addPicture(Ogre::Pass& pass, const Programs::Picture& picture) {
    auto* unit = pass.createTextureUnitState();
    unit->setName(picture.name);
    if (picture.texture) unit->setTexture(picture.texture);
    unit->setTextureAddressingMode(picture.kind == Programs::Picture::Repeated ? Ogre::TextureUnitState::TAM_WRAP : Ogre::TextureUnitState::TAM_CLAMP);
    unit->setTextureFiltering(picture.kind == Programs::Picture::Sharp    ? Ogre::TFO_NONE
                              : picture.kind == Programs::Picture::Shadow ? Ogre::TFO_BILINEAR
                                                                          : Ogre::TFO_TRILINEAR);
    if (picture.kind == Programs::Picture::Shadow) {
        unit->setTextureCompareEnabled(true);
        unit->setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
    }
}

Ogre::Pass* Programs::make(const std::string& vertex, const std::string& fragment, const std::vector<Picture>& pictures) {
    return make(vertex, fragment, pictures, {}, {});
}

Ogre::Pass* Programs::make(const std::string& vertex, const std::string& fragment, const std::vector<Picture>& pictures, const std::string& name,
                           const std::string& lines) {
    static int number = 0;
    auto       material = Ogre::MaterialManager::getSingleton().create("pass " + std::to_string(number++), Ogre::RGN_DEFAULT);
    auto*      pass = material->getTechnique(0)->getPass(0);
    pass->setLightingEnabled(false);
    pass->setCullingMode(Ogre::CULL_ANTICLOCKWISE);      // our triangles are clockwise seen from the front
    pass->setVertexProgram(program(vertex, true)->getName());
    pass->setFragmentProgram(program(fragment, false, name, lines)->getName());
    for (auto& picture : pictures) addPicture(*pass, picture);
    for (auto& values : {pass->getVertexProgramParameters(), pass->getFragmentProgramParameters()}) {
        values->setIgnoreMissingParams(true);
        values->addSharedParameters(frame());
        values->setNamedAutoConstant("world", Ogre::GpuProgramParameters::ACT_WORLD_MATRIX);
        for (size_t i = 0; i < std::size(ownValues); i++) values->setNamedAutoConstant(ownValues[i], Ogre::GpuProgramParameters::ACT_CUSTOM, i);
        for (size_t i = 0; i < pictures.size(); i++) values->setNamedConstant(pictures[i].name, static_cast<int>(i));
    }
    material->load();
    return material->getBestTechnique()->getPass(0);
}

Ogre::Pass* Programs::makeFlat(const std::string& vertex, const std::string& fragment, const std::vector<Picture>& pictures) {
    Ogre::Pass* pass = make(vertex, fragment, pictures);
    pass->setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
    pass->setDepthCheckEnabled(false);
    pass->setDepthWriteEnabled(false);
    pass->setCullingMode(Ogre::CULL_NONE);
    return pass;
}

void Programs::setPicture(Ogre::Pass& pass, const char* name, const Ogre::TexturePtr& texture) {
    pass.getTextureUnitState(name)->setTexture(texture);
}
