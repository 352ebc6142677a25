/*
 * Holds two tables against an animated body: the states that the pose catalogue names must exist,
 * and a pose that brings an item along must move the hand that holds it.
 */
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

/// An umbrella is not held by the arm that hangs down.
TEST(PoseCatalogue, WhatComesWithAPoseIsInAHandThatMoves) {
    TestWorld town;
    int       held = 0;
    auto      rows = TableTextLoader::LoadRecords("interface/items/made").value();
    for (auto& row : rows) {                           // number, kind, hand, pose
        if (row[2].empty() || row[3].empty()) continue;
        auto body = makeBody(town);
        auto hand = body->object()->findBelow(row[2] == "left" ? "LeftHand" : "RightHand"), chest = body->object()->findBelow("Spine");
        body->update(.5f);
        // The hand is measured from the chest, so a body that leans or walks as a whole does not
        // pass for a raised arm.
        Vec3 hangs = chest->toLocal(hand->position());
        body->play(row[3], Animator::UpperBody, 0);
        body->play(row[3], Animator::Base, 0);
        body->update(.5f);
        EXPECT_GT(distance(chest->toLocal(hand->position()), hangs), .2f) << row[1] << " in the " << row[2] << " hand";
        held++;
    }
    // Rows without a hand or a pose are skipped, so an emptied table would otherwise pass.
    EXPECT_GT(held, 15);
}
