#include <gtest/gtest.h>

#include "playerdata/record/Books.h"

namespace game {
namespace {

// Others of the player's devices may meet the same on another server, in another order and with more.
TEST(BooksTest, WhatTwoDevicesHaveUsedIsForgivenOnce) {
  using enum BoosterType;
  const std::string fill = BoosterEntry(SuperFill, "phone_spent");
  const std::string clear = BoosterEntry(ColorClear, "phone_spent");
  Ledger here = {{fill, -2}, {clear, -3}};
  Ledger there = {{clear, -3}, {BoosterEntry(StarShower, "tablet_earned"), 1}, {fill, -2}};
  ForgiveUsedTwice(here);
  ForgiveUsedTwice(there);
  JoinBooks(here, there);
  BoosterCounts counts = CountBoosters(here);
  EXPECT_EQ(counts[SuperFill], 0);
  EXPECT_EQ(counts[ColorClear], 0);
}

}  // namespace
}  // namespace game
