/*
 * Plays the case where both devices have read the player's row before either writes it, and checks
 * that the coins of both survive. One device's write is staged by hand: the row it sent is
 * captured, the former one is put back, and the captured one is written while the other device is
 * in the middle of its sync.
 */
#include "DevicesApartTest.h"
#include "account/backend/PfProfile.h"

namespace game {
namespace {

using engine::Json;
using online::Fault;

// Both of a player's devices have read the row in the cloud, and now write it.
class SameMomentTest : public DevicesApartTest {
 protected:
  static PfProfile& Profile() { return PfModule::Get<PfProfile>(); }
  static const std::string& Key() { return VuvavedSaveService::Instance()->playFabId; }

  Json Row() {
    std::optional<Json> row;
    Profile().GetProfileFromAzure(Key(), [&](const PfGetRowResult& read) { row = read.Row; });
    Play().WaitUntil("the row is read", [&] { return row.has_value(); });
    return *row;
  }
  // In place of the row that was read before, if one is given. Answers whether it was that.
  bool Write(const Json& row, const std::optional<Json>& before = {}) {
    std::optional<bool> isWritten;
    const auto onWritten = [&](bool isDone) { isWritten = isDone; };
    // A null row stands for none at all, so a new player's state is put back by deleting.
    if (row.IsNull())
      Profile().DeleteProfileFromAzure(Key(), onWritten);
    else
      Profile().SaveProfileToAzure(Key(), row["RawData"].AsText(), onWritten,
                                   before ? PfGetRowResult{true, *before}.Revision() : std::nullopt);
    Play().WaitUntil("the row is written", [&] { return isWritten.has_value(); });
    return *isWritten;
  }
  void Win(int coins) {
    Record().AddCoins(coins);
    VuvavedSaveService::Instance()->Save(false);
  }
};

TEST_F(SameMomentTest, WhatBothHaveWonIsInTheCloudThoughEitherBreaksThen) {
  AllowErrors("");
  for (const bool isNew : {false, true}) {
    for (const std::string first : {"phone", "tablet"}) {
      player = first + (isNew ? " of somebody new" : "");
      SCOPED_TRACE(player);
      if (!isNew) BeginOnPhone();

      // Of the first device there is only what it sends.
      Spoil(Fault::Refuse, {.call = "UpdateTableData"});
      Take(first);
      const int coins = Record().GetCoins();
      Win(30);
      const Json before = Row();
      EXPECT_EQ(before.IsNull(), isNew);
      Mend();
      // The write has to reach the table although the call is cut, since Row() reads there what
      // was sent.
      Spoil(Fault::Cut, {.call = "UpdateTableData"});
      Sync();
      const Json sent = Row();
      Mend();
      Write(before);
      Kill();

      Spoil(Fault::Refuse, {.call = "GetDataFromTable"});
      Take(first == "phone" ? "tablet" : "phone");
      Win(20);
      Mend();
      VuvavedSaveService& saves = *VuvavedSaveService::Instance();
      saves.SyncPlayerData();
      saves.Save(true);
      Play().WaitUntil("it has read the row", [&] { return !saves.playerData.device.isSyncDue; });
      // The running device has read but not yet written, so the row is still the one in before and
      // this write is accepted. The device's own write then meets a changed row.
      EXPECT_TRUE(Write(sent, before));
      Play().WaitUntil("the sync ends", [&] { return !saves.isSyncingPlayerData; });
      EXPECT_FALSE(Write(sent, before)) << "it comes late";
      Kill();

      Take("laptop");
      // 30 from the first device and 20 from the other.
      EXPECT_EQ(Record().GetCoins(), coins + 50);
    }
  }
}

}  // namespace
}  // namespace game
