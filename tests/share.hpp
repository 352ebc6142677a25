#pragma once
#include <gtest/gtest.h>

/// One of several tests that go through a long table at the same time: each takes its share of the rows.
class Share : public testing::TestWithParam<int> {
public:
    static constexpr int Count = 4;
    static auto          all() { return testing::Range(0, Count); }

protected:
    bool isMine() { return row_++ % Count == GetParam(); }     ///< the next row

private:
    int row_ = 0;
};
