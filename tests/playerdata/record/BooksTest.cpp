#include <gtest/gtest.h>

#include "playerdata/record/Books.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// Others of the player's devices may meet the same on another server, in another order and with more.
TEST(BooksTest, WhatTwoDevicesHaveUsedIsForgivenOnce) {
  const std::string fill = "booster " + std::to_string(static_cast<int>(BoosterType::SuperFill)) + "/";
  VuvavedPlayerData here, there;
  here.book = {{fill + "phone_spent", -2}};
  there.book = {{fill + "phone_spent", -2}, {fill + "tablet_earned", 1}, {fill + "tablet_spent", -1}};
  for (VuvavedPlayerData* record : {&here, &there}) CountBooked(*record);
  JoinBooks(here.book, there.book);
  CountBooked(here);
  EXPECT_EQ(here.boosterInventory.GetQuantity(BoosterType::SuperFill), 0);
  EXPECT_EQ(Booked(here.book, fill.substr(0, fill.size() - 1)), 0);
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

TEST(BooksTest, WhatIsGivenOnceCountsOnceOnTwoDevices) {
  VuvavedPlayerData phone, tablet;
  phone.copy.id = "phone";
  tablet.copy.id = "tablet";
  for (VuvavedPlayerData* device : {&phone, &tablet}) {
    device->boosterInventory.Add(BoosterType::SuperFill, 1);
    device->GiveOnce("a payment", [&] {
      device->boosterInventory.Add(BoosterType::SuperFill, 10);
      device->AddCoins(500);
    });
  }
  JoinBooks(phone.book, BookOf(tablet, tablet.NameInBooks()));
  JoinBooks(phone.coinTransactions, tablet.coinTransactions);
  CountBooked(phone);
  EXPECT_EQ(phone.boosterInventory.GetQuantity(BoosterType::SuperFill), 12);
  EXPECT_EQ(phone.GetCoins(), 500);
  EXPECT_TRUE(phone.WasGiven("a payment"));
}

}  // namespace
}  // namespace game
