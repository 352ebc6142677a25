/*
 * Pins down the keys and bytes of saved record kinds, then sends records through real files. The
 * first two tests need no disk: they fill a BodyWriter or read a key and compare hex text. The
 * later ones write with TaggedFile and read back, keeping a TestWorld or a SaveFolder alive
 * meanwhile.
 */
#include "save/record_types.hpp"

#include "inventory/item_sub.hpp"
#include "inventory/trophy_manager.hpp"
#include "save/tagged_file.hpp"
#include "tests/save/hex.hpp"
#include "tests/save/saved_records.hpp"
#include "tests/test_world.hpp"

namespace {
// Kind picks the layout, while the record may be of another type with the same members. That is
// how a SavedCharacter is written as a CharacterStatus.
template <class Kind>
std::string bytesOf(const auto& record) {
    BodyWriter body;
    SaveType<Kind>::body(body, record);
    return body.bytes;
}
}

TEST(RecordTypes, HaveTheAgreedKeys) {
    EXPECT_EQ(kindKey(""), 0u);
    struct { uint32_t key; const char* bytes; } cases[] = {
        {kindKey("abc"), "48 7D AF 7A"},
        {SaveType<CharacterStatus>::Key, "08 C4 D4 3B"},
        {SaveType<ItemSub>::Key, "08 DE 52 5C"},
        {SaveType<ColorChangedScript>::Key, "16 DD 23 88"},
        {SaveType<ColorChanged2Script>::Key, "84 7C C2 AA"},
        {SaveType<Trophy>::Key, "AC B3 70 60"},
        {SaveType<LoadedAssets>::Key, "11 CE 6F 76"},
    };
    // The key's four bytes are taken as they lie in memory, so the expected text depends on the
    // machine's byte order.
    for (auto [key, bytes] : cases) EXPECT_EQ(toHex(std::string(reinterpret_cast<const char*>(&key), 4)), bytes);
}

TEST(RecordTypes, HaveTheAgreedBodies) {
    SavedCharacter who;
    std::string    body = bytesOf<CharacterStatus>(who);
    // 144 bytes without the Likability entries, plus 150 entries of two bytes, make 444.
    EXPECT_EQ(body.size(), 444u);
    // 30 is ID 48, 10 is Age 16 and 00 00 25 43 is Stature 165 as a float, lowest byte first.
    EXPECT_EQ(toHex(body.substr(0, 18)), "30 00 00 00 01 00 00 00 00 10 00 00 00 00 00 25 43 00");
    who.Likability.clear();
    EXPECT_EQ(toHex(bytesOf<CharacterStatus>(who).substr(136)), "01 00 00 00 00 00 00 00");

    SavedMarker marker;
    // One byte for the flag and sixteen for a colour. The second kind adds a flag of its own, and
    // sixteen bytes more once that flag is set: 18 + 16 = 34.
    EXPECT_EQ(bytesOf<ColorChangedScript>(marker).size(), 17u);
    EXPECT_EQ(bytesOf<ColorChanged2Script>(marker).size(), 18u);
    marker.hasColor2 = true;
    EXPECT_EQ(bytesOf<ColorChanged2Script>(marker).size(), 34u);
    EXPECT_EQ(toHex(bytesOf<LoadedAssets>(LoadedAssets{"Bike", true})), "04 42 69 6B 65 01");
}

TEST(RecordTypes, ItemsComeBackOnObjectsOfTheirOwn) {
    TestWorld town;
    auto      cake = town.add<ItemSub>();
    cake->Name = "Strawberry cake";
    cake->type = ItemType::Medicine;
    // The same item goes in twice, yet two separate objects have to come out.
    TaggedFile::SaveList(std::vector{cake, cake}, "Things");

    auto found = TaggedFile::LoadList<Ref<ItemSub>>("Things");
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[1]->Name, "Strawberry cake");
    EXPECT_EQ(found[1]->type, ItemType::Medicine);
    EXPECT_NE(found[0]->object(), found[1]->object());

    std::string before = files::read("Things");
    cake->object()->destroyNow();
    // The failed save must leave the file's earlier bytes untouched.
    EXPECT_THROW(TaggedFile::Save(cake, "Things"), MissingReference);
    EXPECT_EQ(files::read("Things"), before);
}

TEST(RecordTypes, PeopleAndTrophiesComeBack) {
    SaveFolder     folder;
    SavedCharacter who;
    who.Name = "はな";
    who.Likability[149] = -999;
    TaggedFile::Save(who, "Person");
    auto found = TaggedFile::Load<SavedCharacter>("Person");
    EXPECT_EQ(found.Name, "はな");
    EXPECT_EQ(found.Likability[149], -999);

    TaggedFile::SaveArray(std::vector{Trophy{TrophyID::Event_UFO, true}}, "trophys_Slot1");
    EXPECT_EQ(TaggedFile::LoadArray<Trophy>("trophys_Slot1").at(0).tID, TrophyID::Event_UFO);
    EXPECT_EQ(files::read("trophys_Slot1").size(), 23u);
}
