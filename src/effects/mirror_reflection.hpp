#pragma once
#include "platform/component.hpp"

class Camera;
struct Texture;

/// Makes the upper side of its object's shape a mirror for who stands before it.
class MirrorReflection : public Component {
public:
    int      m_TextureSize = 256;              ///< pixels across
    float    m_ClipPlaneOffset = 0.07f;        ///< metres that the mirrored world is pushed out of the glass
    uint32_t m_ReflectLayers = ~0u;            ///< layer 4 is always left out

    std::shared_ptr<Texture> m_MirrorTexture;  ///< none until somebody has looked

    void onLateStep() override;
    void onDisable() override;

private:
    void        setUpTexture();
    Ref<Camera> reflection_;                   // works only while it is looked at
};
