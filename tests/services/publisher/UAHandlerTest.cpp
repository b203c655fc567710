/*
 * Checks that an install attribution and a purchase reported before the collector is ready wait in
 * the preferences until a later start.
 */
#include "engine/files/Preferences.h"
#include "services/publisher/UAHandler.h"
#include "support/GameTest.h"

namespace game {
namespace {

using UAHandlerTest = GameTest;

TEST_F(UAHandlerTest, TheFirstAttributionIsKeptUntilTheCollectorIsReady) {
  UAHandler::SetPrecalledData("poster");
  UAHandler::SetPrecalledData("radio");
  UAHandler::SetPrecalledPurchaseData("pack1", 1.99f, "EUR");
  // Nothing can be handed over yet, so both strings must stay stored.
  UAHandler::ProcessPrecalledData();
  EXPECT_EQ(engine::Preferences::GetText("CORVANEDATA_INSTALL_STRING"), "poster");
  EXPECT_EQ(engine::Preferences::GetText("CORVANEDATA_PURCHASE_STRING"), "pack1|1.99|EUR");

  engine::Preferences::Save();
  StartToPlay();
  // With the game running, the attribution moves to its final key and the waiting one is removed.
  UAHandler::ProcessPrecalledData();
  EXPECT_EQ(engine::Preferences::GetText("CORVANEDATA_ATTRIBUTION"), "poster");
  EXPECT_FALSE(engine::Preferences::Has("CORVANEDATA_INSTALL_STRING"));
}

}  // namespace
}  // namespace game
