/*
 * Checks that the books of two devices of one player can be joined without counting anything
 * twice. A book holds signed amounts under keys: ReadBook turns it into the inventory, WriteBook
 * enters what the inventory has gained, and JoinBooks merges the second book into the first. Coins
 * have a book of their own, which GetCoins reads directly.
 */
#include <gtest/gtest.h>

#include <climits>
#include <functional>
#include <stdexcept>

#include "playerdata/record/Books.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// Others of the player's devices may meet the same on another server, in another order and with more.
TEST(BooksTest, WhatTwoDevicesHaveUsedIsForgivenOnce) {
  // Entries begin with the booster's number and a slash; SumOf takes that name without the slash.
  const std::string fill = "booster " + std::to_string(static_cast<int>(BoosterType::SuperFill)) + "/";
  VuvavedPlayerData here, there;
  here.book = {{fill + "phone_spent", -2}};
  there.book = {{fill + "phone_spent", -2}, {fill + "tablet_earned", 1}, {fill + "tablet_spent", -1}};
  // Both books come to -2, the second by -2 + 1 - 1, and each device forgives that debt by itself.
  // Were both pardons to count after the joining, 2 boosters would appear from nowhere.
  for (VuvavedPlayerData* record : {&here, &there}) ReadBook(*record);
  JoinBooks(here.book, there.book);
  ReadBook(here);
  EXPECT_EQ(here.boosterInventory.GetQuantity(BoosterType::SuperFill), 0);
  EXPECT_EQ(SumOf(here.book, fill.substr(0, fill.size() - 1)), 0);
}

TEST(BooksTest, WhatTwoDevicesHaveSpentIsForgivenOnce) {
  VuvavedPlayerData here, there;
  here.coinTransactions = {{"phone_spent", -500}};
  there.coinTransactions = {{"tablet_earned", 100}, {"phone_spent", -500}, {"tablet_spent", -100}};
  // Each side is 500 in debt before it earns. One pardon cancels the shared debt, and 30 + 7
  // remain.
  here.AddCoins(30, "won here");
  there.AddCoins(7, "won there");
  JoinBooks(here.coinTransactions, there.coinTransactions);
  EXPECT_EQ(here.GetCoins(), 37);
}

class GivenOnceTest : public testing::Test {
 protected:
  GivenOnceTest() {
    phone.device.id = "phone";
    tablet.device.id = "tablet";
  }

  // Both give the same before they meet. Answers the boosters that the player then has.
  int OnBoth(const std::function<void(VuvavedPlayerData&)>& give) {
    for (VuvavedPlayerData* record : {&phone, &tablet}) {
      give(*record);
      // The gains must be in the book before the joining, since only books are joined.
      WriteBook(*record);
    }
    JoinBooks(phone.book, tablet.book);
    JoinBooks(phone.coinTransactions, tablet.coinTransactions);
    ReadBook(phone);
    return phone.boosterInventory.GetQuantity(BoosterType::SuperFill);
  }
  static void Add(VuvavedPlayerData& record, int boosters) {
    record.boosterInventory.Add(BoosterType::SuperFill, boosters);
  }

  VuvavedPlayerData phone, tablet;
};

TEST_F(GivenOnceTest, APaymentCountsOnceAndWhatIsWonBesidesOnEach) {
  const auto give = [](VuvavedPlayerData& record) {
    Add(record, 1);
    record.GiveOnce("a payment", [&] {
      Add(record, 10);
      record.AddCoins(500);
    });
    Add(record, 100);
  };
  // The payment's 10 count once, but the 1 and the 100 around it count on each device: 10 + 2 *
  // 101.
  EXPECT_EQ(OnBoth(give), 212);
  EXPECT_EQ(phone.GetCoins(), 500);
  EXPECT_TRUE(phone.WasGiven("a payment"));
}

TEST_F(GivenOnceTest, WhatIsWonAfterOneThatBrokeOffIsNoPartOfIt) {
  const auto give = [](VuvavedPlayerData& record) {
    // The exception reaches the caller, and the payment is not marked as given.
    EXPECT_THROW(record.GiveOnce("a payment", [] { throw std::runtime_error("no such product"); }),
                 std::runtime_error);
    Add(record, 1);
  };
  EXPECT_EQ(OnBoth(give), 2);
  EXPECT_FALSE(phone.WasGiven("a payment"));
}

TEST_F(GivenOnceTest, OneWithinAnotherCountsOnceAsWell) {
  const auto give = [](VuvavedPlayerData& record) {
    record.GiveOnce("a payment", [&] {
      Add(record, 1);
      record.GiveOnce("a place's chest", [&] { Add(record, 10); });
      Add(record, 100);
    });
  };
  // 1 + 10 + 100, all once: what follows the inner gift belongs to the outer one again.
  EXPECT_EQ(OnBoth(give), 111);
}

TEST_F(GivenOnceTest, MoreThanANumberHoldsIsTheMostThatItHolds) {
  const auto give = [](VuvavedPlayerData& record) {
    Add(record, 1'500'000'000);
    record.AddCoins(1'500'000'000);
  };
  // Twice 1.5 billion is more than an int holds, so the sum stops at INT_MAX instead of wrapping.
  EXPECT_EQ(OnBoth(give), INT_MAX);
  EXPECT_EQ(phone.GetCoins(), INT_MAX);
}

}  // namespace
}  // namespace game
