#include "core/table_text_loader.hpp"
#include "tests/platform/animated_body.hpp"

TEST(PoseCatalogue, EveryPoseMovesSomebody) {
    TestWorld town;
    auto      body = makeBody(town);
    auto      rows = TableTextLoader::LoadRecords("motions/pose-catalogue");
    ASSERT_TRUE(rows);
    for (auto& row : *rows) {
        ASSERT_EQ(row.size(), 5u) << row[0];
        EXPECT_TRUE(row[1].empty() || body->hasState(row[1])) << row[1];
    }
}
