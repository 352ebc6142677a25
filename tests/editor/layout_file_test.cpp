/*
 * Sends layouts through save and read and checks what survives, what is left out and what is
 * refused. thing makes a plain entry, cafe a layout with many fields set, and expectSame compares
 * two layouts. Slots are reached by a key such as ItemProps5, which is also the name of the file,
 * while names and raw bytes are given directly to readName, keyIn and readBytes. Further tests
 * interrupt a save and read colours stored in an older form.
 */
#include "editor/layout_file.hpp"

#include "platform/files.hpp"
#include "save/record_types.hpp"
#include "save/tagged_file.hpp"
#include "tests/cut_off.hpp"
#include "tests/test_world.hpp"

// One colour entry as old layouts hold it: the colour counts if the flag is set.
struct OldMarker {
    bool   Changed;
    Colour color;
};
// Takes over the save type of ColorChangedScript, so an array of these plain structs is stored as
// that type.
template <> struct SaveType<OldMarker> : SaveType<ColorChangedScript> {};

namespace {
PlacedThing thing(int item, Vec3 at) {
    PlacedThing one;
    one.item = item;
    one.name = "Thing";
    one.place.position = at;
    return one;
}

/// A café of three things, with all that one can change about them.
Layout cafe() {
    Layout layout;
    layout.title = "My café";
    layout.sunAngles = Vec3{40, 120, 0};
    auto chair = thing(10062, {1.23456f, 0, -7.5f});
    chair.place.rotation = Quat::angles(0, 45, 0);
    chair.place.scale = {-1, 1.5f, 1};
    chair.color = Colour{1, .5f, 0, 1};
    chair.color2 = Colour{0, 0, 1, 1};
    chair.material = PropsMateType::WoodMokume03;
    chair.tiling = {2, .25f};
    // A number this small may be written with an exponent when it is turned into text, and has to
    // be read back from that, too.
    chair.offset = {.1f, -1e-5f};
    chair.hasBody = chair.loose = chair.stopsCamera = true;
    auto sign = thing(10068, {0, 2, 0});
    sign.name = "Text";
    // The typed [ColOFF] has to stay text, although this sign really is not solid and needs the
    // true mark as well.
    sign.text = "Text of [MateChanged] and 茶 [ColOFF]";
    sign.outlined = true;
    sign.solid = false;
    auto beam = thing(10357, {3, 0, 3});
    beam.beam = 7;
    beam.headAngle = -35;
    beam.spin = .5f;
    beam.shapes = {{0, 30}, {1, -2.5f}};
    beam.usable = beam.covered = false;
    layout.things = {chair, sign, beam};
    return layout;
}

void expectSame(const Layout& a, const Layout& b) {
    EXPECT_EQ(a.title, b.title);
    // Stops here if the counts differ, because the loop below indexes both lists by the size of
    // the first.
    ASSERT_EQ(a.things.size(), b.things.size());
    for (size_t i = 0; i < a.things.size(); i++) {
        auto &x = a.things[i], &y = b.things[i];
        EXPECT_EQ(x.markedName(), y.markedName());
        EXPECT_EQ(x.text, y.text);
        EXPECT_EQ(x.flags(), y.flags());
        EXPECT_EQ(x.item, y.item);
        EXPECT_EQ(x.beam, y.beam);
        EXPECT_EQ(x.place.position, y.place.position);
        // Compared by angle, because a quaternion and its negative describe the same turn.
        EXPECT_LT(angleBetween(x.place.rotation, y.place.rotation), .01f);
        EXPECT_EQ(x.place.scale, y.place.scale);
        EXPECT_EQ(x.color, y.color);
        EXPECT_EQ(x.color2, y.color2);
    }
}
}

TEST(PropsLayoutFile, ComesBackToTheMillimetre) {
    TestWorld town;
    cafe().save(Layout::key(5));
    expectSame(Layout::read(Layout::key(5)), cafe());
}

// Letters are the players' own: nothing they write is taken for a mark, and old files still read.
TEST(PropsLayoutFile, KeepsWhatPeopleWrite) {
    // The leading Text is the name of the kind and is taken off once, so TextText[outlineON]
    // leaves the text Text. Marks count at the end of the name: TextCafé[outlineON][ColOFF] is
    // outlined and not solid, but in Text[ColOFF] is a word the same letters are text.
    struct { const char* marked; const char* text; bool outlined, solid; } cases[] = {
        {"TextCafé", "Café", false, true},
        {"TextCafé[outlineON][ColOFF]", "Café", true, false},
        {"TextText[outlineON]", "Text", true, true},
        {"Text[[[", "[[[", false, true},
        {"Text[MateType]x[MateTypeEnd]", "[MateType]x[MateTypeEnd]", false, true},
        {"Text[ColOFF] is a word", "[ColOFF] is a word", false, true},
        {"Text", "", false, true},
    };
    for (auto& [marked, text, outlined, solid] : cases) {
        PlacedThing sign;
        sign.readName(marked, DeskObjType::Obj_Text);
        EXPECT_EQ(sign.text, text) << marked;
        EXPECT_EQ(sign.outlined, outlined) << marked;
        EXPECT_EQ(sign.solid, solid) << marked;
    }
    // Texts made of nothing but marks: after markedName and readName they have to be the same
    // text, without having changed the sign's flags or material.
    for (std::string typed : {"[MateChanged]", "[TextEnd]", "[ColOFF][TriOFF]", "[AnimeSpd1AnimeSpd]"}) {
        PlacedThing sign, read;
        sign.name = "Text";
        sign.text = typed;
        read.readName(sign.markedName(), DeskObjType::Obj_Text);
        EXPECT_EQ(read.text, typed);
        EXPECT_TRUE(read.solid && read.usable && !read.material) << typed;
    }
}

// Whatever happens to a slot, it holds the old layout or the new one.
TEST(PropsLayoutFile, OutlastsAKillAtAnyMoment) {
    SaveFolder saves;
    Layout before = cafe(), after = cafe();
    after.title = "After";
    after.things.resize(1);
    // The first function prepares the old slot, the second is the save that gets cut off, and the
    // third checks what is found after a cut.
    int kills = cutOffEverywhere([&] { before.save(Layout::key(1)); }, [&] { after.save(Layout::key(1)); },
                                 [&] {
                                     files::setFolder(files::folder());          // as the next start finds it
                                     Layout found = Layout::read(Layout::key(1));
                                     // The title decides which layout is expected, and then
                                     // everything has to fit it. A mixture fails: the new layout
                                     // has one thing, the old one three.
                                     expectSame(found, found.title == "After" ? after : before);
                                 });
    // With hardly any cuts the test would have shown nothing.
    EXPECT_GT(kills, 3);
}

// Files from elsewhere are only data: what cannot be is left out and counted, and the rest stands.
TEST(PropsLayoutFile, LeavesOutWhatCannotBe) {
    TestWorld town;
    Layout odd;
    float  nowhere = std::numeric_limits<float>::infinity();
    // Five of these seven are dropped: the items 0, 7, 10013 and 20000, and the chair at 1e9.
    // Together with the scales of zero and of infinity below that makes 7 skipped; the first
    // chair, item 10076 and the flat chair are the 3 that stay.
    odd.things = {thing(10062, {}), thing(0, {}), thing(7, {}), thing(10013, {}), thing(20000, {}), thing(10062, {1e9f, 0, 0}), thing(10076, {1, 0, 0})};
    odd.things.push_back(thing(10062, {}));
    odd.things.back().place.scale = {0, 0, 0};
    odd.things.push_back(thing(10062, {}));
    odd.things.back().place.scale = {nowhere, nowhere, 1};
    odd.things.push_back(thing(10062, {}));
    odd.things.back().place.scale = {1, 0, 1};          // as flat as paper: people do build that
    // Near the largest float. The thing is kept, but its spin has to come back below 1e5.
    odd.things.back().spin = 3e38f;
    odd.save(Layout::key(2));
    Layout found = Layout::read(Layout::key(2));
    ASSERT_EQ(found.things.size(), 3u);
    EXPECT_EQ(found.things[1].item, 10076);
    EXPECT_GT(found.things[2].place.scale.y, 0);
    EXPECT_LT(found.things[2].spin, 1e5f);
    EXPECT_EQ(found.skipped, 7);

    Layout full;
    // More than MostThings: reading cuts off the surplus and does not refuse the file.
    full.things.assign(400, thing(10076, {}));
    full.save(Layout::key(3));
    EXPECT_EQ(Layout::read(Layout::key(3)).things.size(), Layout::MostThings);

    // A key becomes a file name, so path parts, a sign, other letter case, a line break and an
    // endless number all have to be turned down.
    for (auto* name : {"", "ItemProps", "ItemProps5/../x", "itemprops5", "ItemProps-1", "../ItemProps5", "ItemProps5\n", "ItemProps123456789012345678901"})
        EXPECT_FALSE(Layout::isKey(name)) << name;
    std::string bytes = files::read(Layout::key(2));
    // The bytes of a layout name the slot they were saved for; where no valid key is found, the
    // result is empty.
    EXPECT_EQ(Layout::keyIn(bytes), "ItemProps2");
    EXPECT_EQ(Layout::keyIn("ItemProps../../etcTransform"), "");
    EXPECT_THROW(Layout::readBytes("What is this?", "ItemProps2"), InvalidData);
    // A file cut to a third or one byte over the limit is refused as a whole, with no partial
    // layout.
    EXPECT_THROW(Layout::readBytes(bytes.substr(0, bytes.size() / 3), "ItemProps2"), InvalidData);
    EXPECT_THROW(Layout::readBytes(std::string(Layout::MostBytes + 1, 'x'), "ItemProps2"), InvalidData);
}

TEST(PropsLayoutFile, ReadsTheColoursOfOldLayouts) {
    TestWorld town;
    cafe().save(Layout::key(4));
    TaggedFileWriter file("ItemProps4");
    // Gives the slot the older form: one colour list under the Color tag, and no list for Color2.
    file.WriteArray(std::vector<OldMarker>{{true, {0, 1, 0, 1}}, {false, {}}}, "ItemProps4Color");
    file.Delete("ItemProps4Color2");
    file.Save();
    Layout old = Layout::read("ItemProps4");
    EXPECT_EQ(old.things[0].color, (Colour{0, 1, 0, 1}));
    // The old entries hold no second colour, and the marker with a false flag gives thing 1 no
    // colour either.
    EXPECT_FALSE(old.things[0].color2 || old.things[1].color);
    old.save("ItemProps4");
    // Saving again has to remove the old list, so that the slot is left with the new form alone.
    EXPECT_FALSE(TaggedFileReader("ItemProps4").TagExists("ItemProps4Color"));
}
