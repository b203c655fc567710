/*
 * Pins down how texts and records from the game's constants become ranges, booster counts,
 * decoration counts, reward lists and product ids. The helpers work on plain values, so most cases
 * are an input and its expected result. They also fix how bad input is treated: an entry that
 * cannot be understood is left out, while one thing named twice, or a range with a word for a
 * number, throws a DataError.
 */
#include <gmock/gmock.h>

#include <limits>

#include "content/constants/ConstantsRecords.h"
#include "content/records/GameConstantsUtils.h"
#include "content/records/StoreItemData.h"
#include "engine/data/DataError.h"
#include "engine/device/Settings.h"
#include "foundation/collections/IntRange.h"
#include "support/CapturedLog.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Utils = GameConstantsUtils;
using Boosters = engine::OrderedMap<BoosterType, int>;
using Decorations = engine::OrderedMap<std::string, int>;

// A dash in front means an open lower end and not a minus sign: "-10000" runs from the smallest
// int to 10000. A dash at the end leaves the top open, a lone number is both ends, swapped ends
// are put in order, and a third part is ignored.
TEST(IntRangeTest, ReadsOpenAndClosedRanges) {
  constexpr int kMin = std::numeric_limits<int>::min(), kMax = std::numeric_limits<int>::max();
  struct {
    const char* text;
    int min, max;
  } cases[] = {{"-10000", kMin, 10000},
               {"100001-", 100001, kMax},
               {"10001-100000", 10001, 100000},
               {"50-10", 10, 50},
               {"7", 7, 7},
               {"1-2-3", 1, 2}};
  for (const auto& each : cases) {
    IntRange range(each.text);
    EXPECT_EQ(range.Min(), each.min) << each.text;
    EXPECT_EQ(range.Max(), each.max) << each.text;
  }
  // Both ends belong to the range.
  EXPECT_TRUE(IntRange("10-50").Contains(50));
  EXPECT_FALSE(IntRange("10-50").Contains(51));
  EXPECT_THROW(IntRange("1-many"), engine::DataError);
}

// The id follows the quantity without a space, so one unlock of Zinnet reads "NPCUnlock 1Zinnet".
std::vector<std::string> TextsOf(const std::vector<BoosterTouple>& rewards) {
  std::vector<std::string> texts;
  for (const BoosterTouple& reward : rewards)
    texts.push_back(engine::EnumName(reward.booster) + " " + std::to_string(reward.quantity) + reward.NPCID +
                    reward.costumeId);
  return texts;
}

TEST(GameConstantsUtilsTest, ListsWhatIsSold) {
  // Coins are no booster, so a pack of 1000 coins and nothing else gives an empty list.
  IapResource pack("coinpack1", 1000, "NONE", 0);
  EXPECT_THAT(Utils::CreateBoosterToupleInIapResource(pack), IsEmpty());
  pack.starShower = 2;
  pack.moreBubbles = 1;
  pack.npcUnlock = "Zinnet";
  EXPECT_THAT(TextsOf(Utils::CreateBoosterToupleInIapResource(pack)),
              ElementsAre("MoreBubbles 1", "StarShower 2", "NPCUnlock 1Zinnet"));
  EXPECT_EQ(
      pack.ToString(),
      "SKU=coinpack1;COINS=1000;SALE_BANNER=NONE;DISCOUNT_%=0;WUMPLEBERRIES=0;MORE_BUBBLES=1;RAINBOW_BUBBLE="
      "0;"
      "SUPER_FILL=0;UNLI_HEARTS=0;EXTRA_HEARTS=0;HORIZONTAL_ZAP=0;VERTICAL_ZAP=0;COLOR_CLEAR=0;STAR_SHOWER=2;"
      "NPC_UNLOCK=Zinnet");

  StoreItemData item(StoreItemData::DataType::BUNDLE);
  // A decoration with quantity 2 becomes two rewards of 1 each, and one with quantity 0 gives
  // none. A costume is listed with quantity 0 and is known by its id alone.
  item.boosterQuantityData[BoosterType::SuperFill] = 3;
  item.decorationIdList = {{"Tree", 2}, {"Bush", 0}};
  item.wumpleIdList = {"Zinnet"};
  item.costumesIdList = {"Hat"};
  EXPECT_THAT(TextsOf(Utils::CreateBoosterToupleInStoreItemData(item)),
              ElementsAre("SuperFill 3", "NPCUnlock 1Tree", "NPCUnlock 1Tree", "NPCUnlock 1Zinnet",
                          "NpcCostume 0Hat"));
}

TEST(GameConstantsUtilsTest, FindsBoostersAmongAttributes) {
  // Names match without regard to case, and a key may also be the booster's number, as "2" is for
  // RainbowBubble. A negative count stays. Left out are a count of 0, a count that is no number,
  // NPCUnlock, and keys that name no booster.
  EXPECT_EQ(Utils::GetBoostersQuantityFromDictionary({{"sku", "1"},
                                                      {"superFill", "-2"},
                                                      {"STARSHOWER", "0"},
                                                      {"NPCUnlock", "1"},
                                                      {"2", "4"},
                                                      {"ColorClear", "many"}}),
            (Boosters{{BoosterType::SuperFill, -2}, {BoosterType::RainbowBubble, 4}}));
  // The two keys differ only in case and so mean one booster; neither count silently wins.
  EXPECT_THROW(Utils::GetBoostersQuantityFromDictionary({{"superFill", "1"}, {"SuperFill", "1"}}),
               engine::DataError);
  EXPECT_EQ(Utils::GetBoosterTypeFromString("13"), BoosterType::None);
  EXPECT_EQ(Utils::GetBoosterTypeFromString(""), BoosterType::None);
}

TEST(GameConstantsUtilsTest, CountsDecorations) {
  // A name without brackets counts as one.
  EXPECT_EQ(Utils::GetDecorationQuantityFromString("TulipPeachDecor(12), BigLanternDecor"),
            (Decorations{{"TulipPeachDecor", 12}, {"BigLanternDecor", 1}}));
  // Spaces around names and brackets do not matter, and the empty place between two commas is
  // skipped. Rock and Hut are dropped whole, because what follows the name is not a single number
  // in brackets.
  EXPECT_EQ(Utils::GetDecorationQuantityFromString("Rock (x),Tree (2) , Bush,,Hut(1)(2)"),
            (Decorations{{"Tree", 2}, {"Bush", 1}}));
  EXPECT_EQ(Utils::GetDecorationQuantityFromString(""), Decorations());
  // The counts are not added up to 3; a repeated name is an error.
  EXPECT_THROW(Utils::GetDecorationQuantityFromString("Tree,Tree(2)"), engine::DataError);
}

TEST(GameConstantsUtilsTest, NamesProductsAsTheCatalogueDoes) {
  CapturedLog console;
  std::string suffix, package = engine::Settings::Get("STORE_PACKAGE");
  // With the package in front, the rest is put in lower case and nothing is logged.
  EXPECT_TRUE(Utils::TryGetProductIdSuffix("Test", package + ".COINPACK2", suffix));
  EXPECT_EQ(suffix, "coinpack2");
  EXPECT_THAT(console.lines, IsEmpty());
  // Without the package the text is taken as it stands, capitals included, and still counts as a
  // success. This call and the empty one together log two lines.
  EXPECT_TRUE(Utils::TryGetProductIdSuffix("Test", "CoinPack2", suffix));
  EXPECT_EQ(suffix, "CoinPack2");
  EXPECT_FALSE(Utils::TryGetProductIdSuffix("Test", "", suffix));
  EXPECT_EQ(console.lines.size(), 2u);
}

}  // namespace
}  // namespace game
