/*
 * Draws a short text into a picture and shows it on a thin two-sided board. The setters store what
 * they are given and call write(), which has drawn() stamp the letters, pictureOf() colour them
 * and board() make a mesh of fitting width, then puts it all into the object's Shape. Without a
 * Shape the values are just kept for the next write().
 */
#include "things/placed_text.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/letters.hpp"

#include <cstring>

static const Register<PlacedText> type("PlacedText", [](Fields<PlacedText>& it) {
    it.property("text", &PlacedText::text, &PlacedText::setText);
    it.property("colour", &PlacedText::colour, &PlacedText::setColour);
    it.property("outlined", &PlacedText::outlined, &PlacedText::setOutlined);
});

constexpr int   Pixels = 56, Edge = 4;                 // of a letter, of the line around it
constexpr float Height = .3f;                          // metres

void PlacedText::setText(std::string text) {
    std::string kept;
    int         count = 0;
    // Counts letters, not bytes: next() takes one letter off the front, and what rest has lost is
    // copied whole, so the cut does not fall inside a letter.
    for (std::string_view rest = text; !rest.empty() && count < Most; count++) {
        auto before = rest;
        letters::next(rest);
        kept += before.substr(0, before.size() - rest.size());
    }
    text_ = std::move(kept);
    write();
}

void PlacedText::setColour(Colour colour) {
    colour_ = colour;
    write();
}

void PlacedText::setOutlined(bool on) {
    outlined_ = on;
    write();
}

void PlacedText::setPicked(std::optional<Colour> glow) {
    // Each write() makes a new picture, material and mesh, so an unchanged glow is left alone.
    if (glow == glow_) return;
    glow_ = glow;
    write();
}

/// How much of each pixel the letters cover.
static std::vector<uint8_t> drawn(const std::string& text, int width, int height) {
    std::vector<uint8_t> cover(static_cast<size_t>(width) * static_cast<size_t>(height));
    float pen = Edge;
    // The line the letters stand on: 4 + 56 * 4 / 5 = 48 of the picture's 64 rows.
    int   line = Edge + Pixels * 4 / 5;
    for (std::string_view rest = text; !rest.empty();) {
        char32_t letter = letters::next(rest);
        Stamp    stamp = letters::draw(letter, Pixels, true, 0);
        for (int y = 0; y < stamp.height; y++)
            for (int x = 0; x < stamp.width; x++) {
                int right = static_cast<int>(pen) + stamp.left + x, down = line + stamp.top + y;
                // A long text can run past the 2048 pixels that write() allows; what lies outside
                // is cut off.
                if (right < 0 || right >= width || down < 0 || down >= height) continue;
                uint8_t& pixel = cover[static_cast<size_t>(down * width + right)];
                // The larger value wins, so that the empty parts of one stamp do not wipe out the
                // letter beside it.
                pixel = std::max(pixel, stamp.solid[static_cast<size_t>(y * stamp.width + x)]);
            }
        pen += letters::advance(letter, true) * Pixels;
    }
    return cover;
}

static TextureRef pictureOf(const std::string& text, int width, int height, Colour colour, std::optional<Colour> line) {
    auto picture = std::make_shared<Texture>();
    auto cover = drawn(text, width, height);
    picture->name = "Letters";
    picture->width = width;
    picture->height = height;
    picture->pixels.resize(cover.size() * 4);
    // The strongest cover within 4 pixels each way, looked up at every second pixel: 5 by 5
    // samples. This is what widens the letters into a line around them.
    auto near = [&](int x, int y) {
        int most = 0;
        for (int down = -Edge; down <= Edge; down += 2)
            for (int right = -Edge; right <= Edge; right += 2)
                if (int at = (y + down) * width + x + right; x + right >= 0 && x + right < width && y + down >= 0 && y + down < height)
                    most = std::max<int>(most, cover[static_cast<size_t>(at)]);
        return most;
    };
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            auto  at = static_cast<size_t>(y * width + x);
            float share = static_cast<float>(cover[at]) / 255;
            // With a line, cover blends from the line's colour to the letters', and near() sets
            // how solid the pixel is: a bare one beside a letter is solid line. Without a line,
            // cover alone sets it.
            Colour now = line ? lerp(*line, colour, share) : colour;
            now.a = static_cast<float>(line ? near(x, y) : cover[at]) / 255;
            uint32_t bytes = packed(now);
            std::memcpy(&picture->pixels[at * 4], &bytes, 4);
        }
    return picture;
}

/// Two sides, so that it can be read from both.
static MeshRef board(float width) {
    auto mesh = std::make_shared<Mesh>();
    for (float side : {1.f, -1.f})
        for (auto [x, y] : {std::pair{0.f, 0.f}, {1.f, 0.f}, {1.f, 1.f}, {0.f, 1.f}}) {
            Vertex corner;
            // The back is the front after half a turn, x and z negated, so the text runs the right
            // way for readers on both sides and one order of corners serves both.
            corner.at = {(.5f - x) * width * side, y * Height, .004f * side};
            corner.normal = Forward * side;
            corner.u = x;
            corner.v = 1 - y;
            mesh->vertices.push_back(corner);
        }
    mesh->indices = {0, 2, 1, 0, 3, 2, 4, 6, 5, 4, 7, 6};
    mesh->pieces = {{Surface::Leaves, 0, 12}};         // cut out where there is no letter
    mesh->measure();
    return mesh;
}

void PlacedText::write() {
    auto shape = object()->get<Shape>();
    if (!shape) return;
    int   width = std::clamp(static_cast<int>(letters::width(text_, Pixels, true)) + 2 * Edge, 8, 2048), height = Pixels + 2 * Edge;
    // A picture 128 wide and 64 high gives a board .6 metres wide, so the letters keep their
    // proportions.
    float metres = Height * static_cast<float>(width) / static_cast<float>(height);
    auto  material = std::make_shared<Material>();
    material->name = "Letters";
    constexpr Colour ink{.14f, .27f, .24f, 1};
    // The glow of a picked text takes the place of the ink, whether the text is outlined or not.
    material->setPicture("_MainTex", pictureOf(text_, width, height, colour_, glow_ ? glow_ : outlined_ ? std::optional(ink) : std::nullopt));
    shape->shared = {material};
    shape->mesh = board(metres);
    shape->farMesh = nullptr;
    if (auto box = object()->get<BoxCollider>()) {
        box->setCenter({0, Height / 2, 0});
        box->setSize({metres, Height, .05f});
    }
}
