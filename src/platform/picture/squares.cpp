#include "platform/picture/squares.hpp"

#include <SDL.h>
#include <SDL_opengl.h>

template<class Call> static Call called(const char* name) { return reinterpret_cast<Call>(SDL_GL_GetProcAddress(name)); }

void loadSquares(Ogre::Texture& texture, const PackedPicture& picture, size_t first) {
    if (SDL_GL_LoadLibrary(nullptr) != 0) throw std::runtime_error(std::string("no pictures: ") + SDL_GetError());
    auto bind = called<decltype(&glBindTexture)>("glBindTexture");
    auto ask = called<decltype(&glGetIntegerv)>("glGetIntegerv");
    auto makeRoom = called<PFNGLTEXSTORAGE2DPROC>("glTexStorage2D");
    auto makeRooms = called<PFNGLTEXSTORAGE3DPROC>("glTexStorage3D");
    auto load = called<PFNGLCOMPRESSEDTEXSUBIMAGE2DPROC>("glCompressedTexSubImage2D");
    auto loadAll = called<PFNGLCOMPRESSEDTEXSUBIMAGE3DPROC>("glCompressedTexSubImage3D");
    const bool   one = picture.layers == 1;
    const GLenum kind = one ? GL_TEXTURE_2D : GL_TEXTURE_2D_ARRAY, format = picture.way == PackedPicture::Squares ? GL_COMPRESSED_RGBA8_ETC2_EAC : GL_COMPRESSED_RG11_EAC;
    GLuint own = 0;
    GLint  before = 0;
    texture.getCustomAttribute("GLID", &own);
    ask(one ? GL_TEXTURE_BINDING_2D : GL_TEXTURE_BINDING_2D_ARRAY, &before);
    bind(kind, own);
    auto size = [](size_t count) { return static_cast<GLsizei>(count); };
    auto levels = size(picture.levels.size() - first), wide = size(picture.widthOf(first)), high = size(picture.heightOf(first)), layers = size(picture.layers);
    one ? makeRoom(kind, levels, format, wide, high) : makeRooms(kind, levels, format, wide, high, layers);
    for (size_t i = first; i < picture.levels.size(); i++) {
        auto& bytes = picture.levels[i];
        wide = size(picture.widthOf(i)), high = size(picture.heightOf(i));
        if (one) load(kind, size(i - first), 0, 0, wide, high, format, size(bytes.size()), bytes.data());
        else loadAll(kind, size(i - first), 0, 0, 0, wide, high, layers, format, size(bytes.size()), bytes.data());
    }
    bind(kind, static_cast<GLuint>(before));
}
