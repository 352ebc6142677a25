#include "save/record_types.hpp"

#include <gtest/gtest.h>

#include "tests/save/hex.hpp"

namespace {
struct Marker {
    bool   Changed = true;
    Colour color;
    bool   hasColor2 = false;
    Colour color2{0, 0, 0, 0};
};

template <class Kind>
std::string bytesOf(const auto& record) {
    BodyWriter body;
    SaveType<Kind>::body(body, record);
    return body.bytes;
}

template <class Kind, class Record>
Record readFrom(const std::string& bytes) {
    BodyReader body(bytes);
    Record     record;
    SaveType<Kind>::body(body, record);
    EXPECT_EQ(body.left(), 0u);
    return record;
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

TEST(RecordTypes, ASecondColourIsThereOnlyWhenUsed) {
    Marker marker;
    EXPECT_EQ(bytesOf<ColorChangedScript>(marker).size(), 17u);
    EXPECT_EQ(bytesOf<ColorChanged2Script>(marker).size(), 18u);
    marker.hasColor2 = true;
    std::string two = bytesOf<ColorChanged2Script>(marker);
    EXPECT_EQ(two.size(), 34u);
    EXPECT_EQ((readFrom<ColorChanged2Script, Marker>(two).color2), (Colour{0, 0, 0, 0}));
}
