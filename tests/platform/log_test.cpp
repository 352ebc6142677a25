/*
 * Checks that notBuilt turns into the empty value of whatever type a function returns: zero,
 * false, an empty string or list, a null pointer, a function that holds nothing. It also checks
 * that two calls under one name log that name once.
 */
#include "platform/not_built.hpp"

#include <gtest/gtest.h>

namespace {
struct Fleet {
    int                      size() { return notBuilt("Fleet::size"); }
    bool                     sails() { return notBuilt("Fleet::sails"); }
    std::string              flag() { return notBuilt("Fleet::flag"); }
    std::vector<std::string> ships() { return notBuilt("Fleet::ships"); }
    std::shared_ptr<Fleet>   escort() { return notBuilt("Fleet::escort"); }
    std::unique_ptr<Fleet>   tender() { return notBuilt("Fleet::tender"); }
    Fleet*                   rival() { return notBuilt("Fleet::rival"); }
    std::function<void()>    horn() { return notBuilt("Fleet::horn"); }
};
}

TEST(NotBuilt, GivesNothingOfAnyTypeAndSaysSoOnce) {
    Fleet fleet;
    EXPECT_EQ(fleet.size() + fleet.size(), 0);
    EXPECT_FALSE(fleet.sails());
    EXPECT_EQ(fleet.flag(), "");
    EXPECT_TRUE(fleet.ships().empty());
    EXPECT_FALSE(fleet.escort());
    EXPECT_FALSE(fleet.tender());
    EXPECT_FALSE(fleet.rival());
    EXPECT_FALSE(fleet.horn());
    // The sum above called size() twice, yet the count is 1.
    EXPECT_EQ(timesLogged("Fleet::size"), 1);
}
