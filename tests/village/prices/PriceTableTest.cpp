/*
 * Checks what DecorationCatalogue asks for a decoration under the price table that the server
 * hands out. StartWith serves a table before the game starts, and Price then sets the cohort and
 * builds a new catalogue for each question, so one test can ask for several cohorts in turn.
 */
#include <gtest/gtest.h>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/placeables/WumpleDatabase.h"
#include "foundation/protection/Encryption.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"
#include "village/panes/DecorationCatalogue.h"
#include "village/prices/NpcItemPriceABTesting.h"

namespace game {
namespace {

class PriceTableTest : public GameTest {
 protected:
  // What the shop asks of that cohort.
  static int Price(const std::string& cohort, const std::string& id = "FlowerBedDecor") {
    GameConstants::strings[GameConstantsKeys::NpcItemPriceGroup] = cohort;
    return DecorationCatalogue(*WumpleDatabase::Instance(), *VuvavedSaveService::Record())
        .Find(id)
        ->npcItemPrice;
  }
  void StartWith(const std::string& served) {
    Serve(std::string("Production/") + NpcItemPriceABTesting::csvFileName, served);
    StartToPlay();
    Play().Wait(1);
  }
};

TEST_F(PriceTableTest, TheServersPricesCountByCohort) {
  StartToPlay();
  Play().Wait(1);
  EXPECT_EQ(Price("B"), 120);
  EXPECT_EQ(Price("Unknown"), 150);
}

TEST_F(PriceTableTest, APlainTableIsReadAndABadCellKeepsTheOwnPrice) {
  AllowErrors(NpcItemPriceABTesting::csvFileName);
  // FlowerBedDecor has 50 under B and an empty cell under CONTROL, so only B leaves the own price
  // of 150. The cell of StoneWellDecor under B is empty too, which keeps its 170.
  StartWith("Item,CONTROL,B\nFlowerBedDecor,,50\nStoneWellDecor,12x,\n");
  EXPECT_EQ(Price("B"), 50);
  EXPECT_EQ(Price("CONTROL"), 150);
  EXPECT_EQ(Price("B", "StoneWellDecor"), 170);
}

TEST_F(PriceTableTest, ATableThatIsCutOffStopsNothing) {
  AllowErrors(NpcItemPriceABTesting::csvFileName);
  StartWith(Encryption::Encrypt("Item,CONTROL,B\nFlowerBedDecor,1,2\n").substr(0, 30));
  EXPECT_EQ(Price("B"), 150);
}

}  // namespace
}  // namespace game
