#pragma once
#include <gtest/gtest.h>

#include <vector>

/// One of several tests that go through a long table at the same time: each takes its share of the rows.
class Share : public testing::TestWithParam<int> {
public:
    static constexpr int Count = 4;
    static auto          all() { return testing::Range(0, Count); }

protected:
    bool isMine() { return row_++ % Count == GetParam(); }     ///< the next row
    template<class Row> std::vector<Row> mine(const std::vector<Row>& rows) {
        std::vector<Row> own;
        for (auto& row : rows)
            if (isMine()) own.push_back(row);
        return own;
    }

private:
    int row_ = 0;
};
