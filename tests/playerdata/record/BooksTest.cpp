#include <gtest/gtest.h>

#include "playerdata/record/Books.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// Others of the player's devices may meet the same on another server, in another order and with more.
TEST(BooksTest, WhatTwoDevicesHaveUsedIsForgivenOnce) {
  using enum BoosterType;
  const std::string fill = BoosterEntry(SuperFill, "phone_spent");
  const std::string clear = BoosterEntry(ColorClear, "phone_spent");
  Ledger here = {{fill, -2}, {clear, -3}};
  Ledger there = {{clear, -3},
                  {BoosterEntry(StarShower, "tablet_earned"), 1},
                  {fill, -2},
                  {BoosterEntry(SuperFill, "tablet_earned"), 1},
                  {BoosterEntry(SuperFill, "tablet_spent"), -1}};
  ForgiveUsedTwice(here);
  ForgiveUsedTwice(there);
  JoinBooks(here, there);
  BoosterCounts counts = CountBoosters(here);
  EXPECT_EQ(counts[SuperFill], 0);
  EXPECT_EQ(counts[ColorClear], 0);
}

TEST(BooksTest, WhatTwoDevicesHaveSpentIsForgivenOnce) {
  VuvavedPlayerData here, there;
  here.coinTransactions = {{"phone_spent", -500}};
  there.coinTransactions = {{"tablet_earned", 100}, {"phone_spent", -500}, {"tablet_spent", -100}};
  here.AddCoins(30, "won here");
  there.AddCoins(7, "won there");
  JoinBooks(here.coinTransactions, there.coinTransactions);
  EXPECT_EQ(here.GetCoins(), 37);
}

}  // namespace
}  // namespace game
