/*
 * Paints triangles into an array of pixels on the CPU and can write that array as a PNG. The
 * constructor takes the vertices in threes, tests the middle of each pixel against the three edges
 * with side, and uses the same three numbers to mix colours and texture coordinates. Triangles are
 * blended over what is already there, so the order of the vertices decides what lies on top.
 */
#include "tests/platform/ui_picture.hpp"

#include <png.h>

static float solidAt(std::span<const uint8_t> texture, float u, float v) {
    constexpr int wide = Painting::TextureWidth;
    auto  high = static_cast<float>(texture.size() / wide);
    // Texels have their middle at .5. The upper limit keeps left at wide - 2 or less, so that the
    // right and lower neighbours are still inside; this needs a texture of at least two rows.
    float x = std::clamp(u * wide - .5f, 0.f, wide - 1.001f), y = std::clamp(v * high - .5f, 0.f, high - 1.001f);
    int left = int(x), top = int(y);
    auto texel = [&](int right, int low) { return texture[(top + low) * wide + left + right] / 255.f; };
    return lerp(lerp(texel(0, 0), texel(1, 0), x - left), lerp(texel(0, 1), texel(1, 1), x - left), y - top);
}

/// Which side of the line from a to b: exactly opposite for the line from b to a.
static double side(const PaintVertex& a, const PaintVertex& b, double x, double y) {
    // Neighbours walk a shared edge in opposite directions; reckoning it one way only gives both
    // the same rounding.
    if (b.x < a.x || (b.x == a.x && b.y < a.y)) return -side(b, a, x, y);
    return (double(b.x) - a.x) * (y - a.y) - (double(b.y) - a.y) * (x - a.x);
}

UiPicture::UiPicture(std::span<const PaintVertex> triangles, std::span<const uint8_t> texture, int width, int height, Colour behind)
    : width(width), height(height), pixels(width * height, behind) {
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const PaintVertex *a = &triangles[i], *b = a + 1, *c = a + 2;
        double area = side(*a, *b, c->x, c->y);
        // Either winding will do: after the swap, points inside have three positive weights.
        if (area < 0) {
            std::swap(b, c);
            area = -area;
        }
        if (area < 1e-6) continue;
        // A pixel on a shared edge belongs to one triangle only, or glass shows seams.
        auto owns = [](const PaintVertex& a, const PaintVertex& b, double w) { return w > 0 || (w == 0 && (b.y < a.y || (b.y == a.y && b.x > a.x))); };
        int left = std::max(int(std::floor(std::min({a->x, b->x, c->x}))), 0), right = std::min(int(std::ceil(std::max({a->x, b->x, c->x}))), width);
        int top = std::max(int(std::floor(std::min({a->y, b->y, c->y}))), 0), low = std::min(int(std::ceil(std::max({a->y, b->y, c->y}))), height);
        for (int y = top; y < low; y++)
            for (int x = left; x < right; x++) {
                // Each weight belongs to the corner opposite its edge, and the three add up to
                // area, which is why mix divides by it.
                double wa = side(*b, *c, x + .5f, y + .5f), wb = side(*c, *a, x + .5f, y + .5f), wc = side(*a, *b, x + .5f, y + .5f);
                if (!owns(*b, *c, wa) || !owns(*c, *a, wb) || !owns(*a, *b, wc)) continue;
                auto mix = [&](float p, float q, float r) { return float((p * wa + q * wb + r * wc) / area); };
                auto channel = [&](int shift) {
                    return mix(a->colour >> shift & 255, b->colour >> shift & 255, c->colour >> shift & 255) / 255;
                };
                float alpha = channel(24) * solidAt(texture, mix(a->u, b->u, c->u), mix(a->v, b->v, c->v));
                Colour& pixel = pixels[y * width + x];
                pixel = {lerp(pixel.r, channel(0), alpha), lerp(pixel.g, channel(8), alpha), lerp(pixel.b, channel(16), alpha), 1};
            }
    }
}

void UiPicture::save(const std::string& path) const {
    std::vector<uint32_t> bytes;
    for (Colour pixel : pixels) bytes.push_back(packed(pixel));
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = width;
    image.height = height;
    image.format = PNG_FORMAT_RGBA;
    // A row stride of 0 tells libpng that the rows follow each other without gaps.
    png_image_write_to_file(&image, path.c_str(), 0, bytes.data(), 0, nullptr);
}
