/*
 * Paints sprites, signs, the screen wipe and text at the spot they are given. A spot is arranged
 * before it is painted and then handed on to what lies on top, so the scale, sinking and ink that
 * an image sets there also reach the signs and letters on it. Painting itself changes only the
 * painter.
 */
#include "platform/ui/images.hpp"

#include "platform/ui/canvas.hpp"
#include "platform/ui/letters.hpp"
#include "platform/ui/sprites.hpp"

static const RegisterEnum<Across> across({{"Left", Across::Left}, {"Centre", Across::Centre}, {"Right", Across::Right}});
static const RegisterEnum<Upright> upright({{"Top", Upright::Top}, {"Middle", Upright::Middle}, {"Bottom", Upright::Bottom}});
static const RegisterEnum<TextFit> fit({{"Shrink", TextFit::Shrink}, {"Wrap", TextFit::Wrap}, {"Spill", TextFit::Spill}});
static const Register<Image, Widget> image("Image", [](Fields<Image>& it) {
    it.field("sprite", &Image::sprite);
    it.field("pressedSprite", &Image::pressedSprite);
    it.field("offSprite", &Image::offSprite);
    it.field("colour", &Image::colour);
    it.field("fill", &Image::fill);
    it.field("solid", &Image::solid);
});
static const Register<Icon, Widget> icon("Icon", [](Fields<Icon>& it) {
    it.field("icon", &Icon::icon);
    it.field("colour", &Icon::colour);
});
static const Register<Iris, Widget> iris("Iris", [](Fields<Iris>& it) {
    it.field("open", &Iris::open);
    it.field("colour", &Iris::colour);
});
static const Register<Text, Widget> text("Text", [](Fields<Text>& it) {
    it.field("text", &Text::text);
    it.field("size", &Text::size);
    it.field("bold", &Text::bold);
    it.field("colour", &Text::colour);
    it.field("across", &Text::across);
    it.field("upright", &Text::upright);
    it.field("fit", &Text::fit);
});

const std::string& Image::shown(Mood mood) const {
    // Without a sprite of its own for the mood the plain one stays, and the mood goes to the
    // sprite lookup beside it.
    return mood == Mood::Pressed && !pressedSprite.empty() ? pressedSprite : mood == Mood::Off && !offSprite.empty() ? offSprite : sprite;
}

void Image::arrange(Spot& spot) {
    const Sprite& look = Sprite::named(shown(spot.mood), spot.mood);
    if (look.scale != 1) spot.scaleAbout(spot.area().middle(), look.scale);
    // Rounded to whole pixels, so that what lies on the image stays sharp when it sinks.
    spot.frame.zero.y += std::round(look.sink * spot.frame.scale);
    // A sprite without ink leaves the one from below in force.
    if (look.ink) spot.ink = look.ink;
}

void Image::paint(Painter& painter, const Spot& spot) {
    const std::string& name = shown(spot.mood);
    Area area = spot.area();
    // A narrower area, not a crop: at .25 a place 200 wide paints the whole sprite into 50.
    area.w *= clamp01(fill);
    if (area.w <= 0) return;
    // The tint is shared by all that is painted, so it is changed for this sprite only and put
    // back below.
    Colour before = painter.tint;
    painter.tint = before * colour;
    painter.tint.a = before.a * colour.a;
    Sprite::named(name, spot.mood).paint(painter, area, spot.rest > 0 && spot.mood == Mood::Plain ? Sprite::resting(name) : nullptr, spot.rest);
    painter.tint = before;
}

void Iris::paint(Painter& painter, const Spot&) {
    if (open >= 1) return;
    Spot whole = Canvas::wholeScreen();
    painter.frame = whole.frame;
    // A square with corners as round as half its side is a circle, and an outline of it leaves the
    // hole. On a screen of 800 x 600 `reach` is 500 + 2; half open, a ring 251 wide surrounds a
    // hole of radius 251.
    float reach = length(whole.size) / 2 + 2, hole = reach * clamp01(open);
    Vec2 corner = whole.size / 2 - Vec2{reach, reach};
    painter.outline({corner.x, corner.y, 2 * reach, 2 * reach}, reach, reach - hole, colour);
}

static Colour inkFor(const Spot& spot, Colour own) {
    constexpr float restingInk = .85f;
    // Ink set by an image below goes before the widget's own colour.
    Colour ink = spot.ink.value_or(own);
    ink.a *= lerp(1, restingInk, spot.rest);
    return ink;
}

void Icon::paint(Painter& painter, const Spot& spot) {
    if (!icon.empty()) painter.icon(icon, spot.area().middle(), std::min(spot.size.x, spot.size.y), inkFor(spot, colour));
}

void Text::paint(Painter& painter, const Spot& spot) {
    if (text.empty()) return;
    Asked now{text, size, bold, letters::chinese(), fit, spot.size};
    // Fitting is done again only when something it depends on has changed. The Chinese switch
    // belongs to that, as it changes the font and so may change widths.
    if (!(now == asked_)) {
        asked_ = now;
        block_ = fitText(text, size, bold, fit, spot.size);
    }
    // The order of the enums matters: 0, 1 and 2 become shares of 0, .5 and 1 of the free room.
    painter.text(block_, spot.area(), {int(across) / 2.f, int(upright) / 2.f}, bold, inkFor(spot, colour));
}

Vec2 Text::wanted(float mostWidth) const {
    // With practically endless height, only the width limits the wrapping.
    return fitText(text, size, bold, TextFit::Wrap, {mostWidth, 1e9f}).extent();
}
