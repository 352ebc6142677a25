#include "platform/picture/squares.hpp"

#include <SDL.h>
#include <SDL_opengl.h>

template<class Call> static Call called(const char* name) { return reinterpret_cast<Call>(SDL_GL_GetProcAddress(name)); }

void loadSquares(Ogre::Texture& texture, const PackedPicture& picture, size_t first) {
    if (SDL_GL_LoadLibrary(nullptr) != 0) throw std::runtime_error(std::string("no pictures: ") + SDL_GetError());
    auto bind = called<decltype(&glBindTexture)>("glBindTexture");
    auto ask = called<decltype(&glGetIntegerv)>("glGetIntegerv");
    auto makeRoom = called<PFNGLTEXSTORAGE3DPROC>("glTexStorage3D");
    auto load = called<PFNGLCOMPRESSEDTEXSUBIMAGE3DPROC>("glCompressedTexSubImage3D");
    GLuint own = 0;
    GLint  before = 0;
    texture.getCustomAttribute("GLID", &own);
    ask(GL_TEXTURE_BINDING_2D_ARRAY, &before);
    bind(GL_TEXTURE_2D_ARRAY, own);
    auto size = [](uint32_t pixels) { return static_cast<GLsizei>(pixels); };
    makeRoom(GL_TEXTURE_2D_ARRAY, size(picture.levels.size() - first), GL_COMPRESSED_RGBA8_ETC2_EAC, size(picture.widthOf(first)), size(picture.heightOf(first)), size(picture.layers));
    for (size_t i = first; i < picture.levels.size(); i++)
        load(GL_TEXTURE_2D_ARRAY, size(i - first), 0, 0, 0, size(picture.widthOf(i)), size(picture.heightOf(i)), size(picture.layers), GL_COMPRESSED_RGBA8_ETC2_EAC,
             size(picture.levels[i].size()), picture.levels[i].data());
    bind(GL_TEXTURE_2D_ARRAY, static_cast<GLuint>(before));
}
