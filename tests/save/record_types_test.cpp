#include "save/record_types.hpp"

#include "save/tagged_file.hpp"
#include "tests/save/hex.hpp"
#include "tests/save/saved_records.hpp"
#include "tests/test_world.hpp"

struct Keepsake : Component {
    std::string   Name;
    List<int16_t> Marks;
};
static const Register<Keepsake> type("Keepsake", [](Fields<Keepsake>&) {});

template <> struct SaveType<Keepsake> {
    static constexpr uint32_t Key = kindKey("Keepsake");
    static void               body(auto& it, auto& thing) { it(thing.Name), it.array(thing.Marks); }
};

namespace {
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
    for (auto [key, bytes] : cases)
        EXPECT_EQ(toHex(std::string(reinterpret_cast<const char*>(&key), 4)), bytes);
}

TEST(RecordTypes, HaveTheAgreedBodies) {
    SavedCharacter who;
    std::string    body = bytesOf<CharacterStatus>(who);
    EXPECT_EQ(body.size(), 444u);
    EXPECT_EQ(toHex(body.substr(0, 18)), "30 00 00 00 01 00 00 00 00 10 00 00 00 00 00 25 43 00");
    who.Likability.clear();
    EXPECT_EQ(toHex(bytesOf<CharacterStatus>(who).substr(136)), "01 00 00 00 00 00 00 00");

    SavedMarker marker;
    EXPECT_EQ(bytesOf<ColorChangedScript>(marker).size(), 17u);
    EXPECT_EQ(bytesOf<ColorChanged2Script>(marker).size(), 18u);
    marker.hasColor2 = true;
    EXPECT_EQ(bytesOf<ColorChanged2Script>(marker).size(), 34u);
    EXPECT_EQ(toHex(bytesOf<LoadedAssets>(LoadedAssets{"Bike", true})), "04 42 69 6B 65 01");
}

TEST(RecordTypes, ComponentsComeBackOnObjectsOfTheirOwn) {
    TestWorld town;
    auto      shell = town.add<Keepsake>();
    shell->Name = "Shell";
    shell->Marks = {1, -2};
    TaggedFile::SaveList(std::vector{shell, shell}, "Keepsakes");

    auto found = TaggedFile::LoadList<Ref<Keepsake>>("Keepsakes");
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[1]->Name, "Shell");
    EXPECT_EQ(found[1]->Marks.items(), (std::vector<int16_t>{1, -2}));
    EXPECT_NE(found[0]->object(), found[1]->object());

    std::string before = files::read("Keepsakes");
    shell->object()->destroyNow();
    EXPECT_THROW(TaggedFile::Save(shell, "Keepsakes"), MissingReference);
    EXPECT_EQ(files::read("Keepsakes"), before);
}
