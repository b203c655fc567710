/*
 * Checks the tables that ship with the game, and then the rules for reading them. The first tests
 * walk over the shipped rows, so a new row is covered without a change here. The later ones put
 * chosen rows into a BoosterDatabase, or copy the shipped icons into an IconDatabase, and probe
 * the borders between cases. The last one opens the gallery screen and compares what it shows with
 * the tables and with prices held in GameConstants.
 */
#include <set>

#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "content/tables/ThemeDatabase.h"
#include "engine/animation/SkeletonData.h"
#include "engine/app/Driver.h"
#include "engine/canvas/ImageView.h"
#include "foundation/texts/Localization.h"
#include "support/CapturedLog.h"
#include "support/GameTest.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class BuiltInTablesTest : public GameTest {
 protected:
  // A missing sprite becomes the word "none", so it can stand in a list of expected names like any
  // other result.
  static std::string NameOf(const std::shared_ptr<engine::Sprite>& sprite) {
    return sprite ? std::string(sprite->Name()) : "none";
  }
};

TEST_F(BuiltInTablesTest, EveryRowHasItsTextsAndSpriteAndAnIdOfItsOwn) {
  Start("");
  // All tables share this set, and a prefix keeps their ids apart. Characters and decorations both
  // use "npc ", because the database looks both up by one id and a clash would hide the
  // decoration.
  std::set<std::string> seen;
  auto expectRow = [&](const std::string& id, std::initializer_list<std::string> texts) {
    EXPECT_TRUE(seen.insert(id).second) << id << " stands twice";
    for (const std::string& text : texts) EXPECT_TRUE(Localization::HasTextId(text)) << id << ": " << text;
  };
  const WumpleDatabase& village = *WumpleDatabase::Instance();
  for (const WumpleData& row : village.GetAllVuvaved()) expectRow("npc " + row.id, {row.nameLocalizationId});
  for (const DecorationData& row : village.GetAllDecorations()) {
    expectRow("npc " + row.id, {row.nameLocalizationId});
    // WumpleHouse is the one decoration allowed to go without "Decor" in its id.
    if (row.id != "WumpleHouse") EXPECT_THAT(row.id, HasSubstr("Decor"));
    EXPECT_THAT(row.id, testing::Not(HasSubstr("GoldBox")));
  }
  for (const BoosterData& row : engine::Load<BoosterDatabase>("BoosterDatabase")->boosters) {
    expectRow("booster " + engine::EnumName(row.boosterType),
              {row.nameLocalizationId, row.descriptionLocalizationId});
  }
  for (const IconData& row : engine::Load<IconDatabase>("IconDatabase")->icons) {
    expectRow("icon " + row.id, {});
    EXPECT_TRUE(row.icon) << row.id;
  }
  for (const ThemeData& row : engine::Load<ThemeDatabase>("ThemeDatabase")->m_entries) {
    expectRow("theme " + row.id, {});
    EXPECT_TRUE(row.screen) << row.id;
  }
  // This has to come after the loop over the icons, which fills the set. Each booster except the
  // one with value 0 needs an icon whose id is exactly its enum name.
  for (const auto& [name, value] : EnumTableOf(BoosterType::None).Entries())
    if (value != 0) EXPECT_THAT(seen, Contains("icon " + std::string(name)));
  // The loops above would pass on empty tables, so a few known rows are asked for by name.
  EXPECT_THAT(seen, testing::IsSupersetOf({"npc TuvoWumple", "npc WumpleHousePinkDecor", "theme _Default"}));
}

TEST_F(BuiltInTablesTest, EveryVillagerHasAPortraitAndEveryPieceOfEverySkin) {
  Start("");
  for (const WumpleData& row : WumpleDatabase::Instance()->GetAllVuvaved()) {
    SCOPED_TRACE(row.id);
    EXPECT_TRUE(engine::Load<engine::Sprite>("UI/Characters/" + row.id));
    // A character built from a prefab names no skeleton to look into; only its portrait is
    // checked.
    if (row.modelData.usePrefab) continue;
    auto skeleton = engine::Load<engine::SkeletonData>(row.modelData.spineAnimationData.textureAtlasName);
    // The loop below reads through this pointer, so a missing skeleton ends the test here, while a
    // missing picture only counts as a failure and the rest are still checked.
    ASSERT_TRUE(skeleton);
    // A skin may leave a piece without a picture; an empty name is therefore accepted.
    for (const engine::SkeletonData::Skin& skin : skeleton->skins)
      for (const std::string& picture : skin.pictures)
        EXPECT_TRUE(picture.empty() || engine::Load<engine::Sprite>(picture)) << picture;
  }
}

TEST_F(BuiltInTablesTest, BoostersUnlockByTheirLastRecordAndUnknownOnesNever) {
  using enum BoosterType;
  BoosterDatabase table;
  // SuperFill stands twice, with level 3 and then 10, and the later record counts. The row for
  // None is reported and skipped, which leaves two levels, 10 and 10.
  table.boosters = {
      {SuperFill, "", "", 3}, {None, "", "", 4}, {StarShower, "", "", 10}, {SuperFill, "", "", 10}};
  EXPECT_THAT(table.GetRequiredLevelArrayForAllBoosters(), ElementsAre(10, 10));
  // Reaching the level is enough: 9 is still locked, 10 is open.
  EXPECT_TRUE(table.BoosterIsLocked(SuperFill, 9));
  EXPECT_FALSE(table.BoosterIsLocked(SuperFill, 10));
  // SuperFill and StarShower both open at 10, and SuperFill is the one returned. Level 4 belongs
  // only to the row for None.
  EXPECT_EQ(table.GetBoosterTypeByUnlockLevel(10), SuperFill);
  EXPECT_EQ(table.GetBoosterTypeByUnlockLevel(4), None);
  // Aimline has no row here. It stays locked even at level 5000, its required level is -1 and its
  // description is empty.
  EXPECT_TRUE(table.BoosterIsLocked(Aimline, 5000));
  EXPECT_EQ(table.GetRequiredLevelToComplete(Aimline), -1);
  EXPECT_EQ(table.GetLocalizedDescription(Aimline), "");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Encountered BoosterType.None"),
                                        HasSubstr("Cannot find bData for Aimline"),
                                        HasSubstr("Unable to find bData for Aimline")));
}

TEST_F(BuiltInTablesTest, IconsGoByAmountStreakAndChestAndThenByFolder) {
  IconDatabase icons;
  icons.icons = engine::Load<IconDatabase>("IconDatabase")->icons;
  // Each limit belongs to the larger icon: 1999 is still tiny, 2000 is very small, 30000 is small
  // and 100000 is medium.
  for (auto [amount, name] : {std::pair(1999, "CoinsTiny"),
                              {2000, "CoinsVerySmall"},
                              {29'999, "CoinsVerySmall"},
                              {30'000, "CoinsSmall"},
                              {99'999, "CoinsSmall"},
                              {100'000, "CoinsMedium"}})
    EXPECT_EQ(NameOf(icons.GetCoinIcon(amount)), name) << amount;
  // A streak beyond the last crown gets no icon; 4 does not fall back to the crown for 3.
  for (auto [streak, name] : {std::pair(0, "none"), {1, "Streak1Crown"}, {3, "Streak3Crown"}, {4, "none"}})
    EXPECT_EQ(NameOf(icons.GetIconForStreak(streak)), name);
  using enum ChestType;
  for (ChestType chest : {Wood, Silver, Gold, Rainbow})
    EXPECT_EQ(NameOf(icons.GetIconForChest(chest)), engine::EnumName(chest) + "Chest");
  // Not all chests have a picture named after them: Jeweled shows the event chest, and Brunko2 the
  // plain Brunko one.
  EXPECT_EQ(NameOf(icons.GetIconForChest(Jeweled)), "EventChest");
  EXPECT_EQ(NameOf(icons.GetIconForChest(Brunko2)), "BrunkoChest");

  // Acorn is asked for twice but logged once, because the second call no longer goes to the
  // resources. Anvil is found neither in the table nor there, and gives null and a message.
  CapturedLog log;
  EXPECT_FALSE(icons.GetIconForChest(Weekly1));
  EXPECT_TRUE(icons.GetIcon("Acorn") && icons.GetIcon("Acorn"));
  EXPECT_FALSE(icons.GetIcon("Anvil"));
  EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("Icon for chest type not found :Weekly1"),
                                      HasSubstr("Getting icon Acorn from resources!"),
                                      HasSubstr("Could not GetIcon(Anvil)")));
}

TEST_F(BuiltInTablesTest, TheGalleryShowsIconsAndBoostersAtThePricesInForce) {
  Start("Gallery");
  GameConstants::OnVEZResourcesUpdated();
  Play().ScrollTo("Icons/Cells/WoodChest");
  EXPECT_EQ(NameOf(Play().Find("WoodChest/Icon").Get<engine::ImageView>()->GetSprite()), "WoodChest");
  Picture("gallery-icons");
  Play().ScrollTo("Boosters/Cells/ColorClear");
  EXPECT_EQ(Play().TextOf("Boosters/Cells/StarShower/Name"), "Star Shower");
  EXPECT_EQ(Play().TextOf("Boosters/Cells/StarShower/Level"), "after level 6");
  EXPECT_EQ(Play().TextOf("Boosters/Cells/StarShower/Price"), "299");
  Picture("gallery-boosters");

  auto boosters = engine::Load<BoosterDatabase>("BoosterDatabase");
  // The prices are changed after the table has been loaded and still take effect, so they are
  // looked up at each call. The key carries the booster's name in capitals, with _SALE added for
  // the reduced price.
  GameConstants::ints["BOOSTERPRICE_STARSHOWER"] = 120;
  GameConstants::ints["BOOSTERPRICE_STARSHOWER_SALE"] = 80;
  EXPECT_EQ(boosters->GetCoinCost(BoosterType::StarShower), 120);
  EXPECT_EQ(boosters->GetCoinCostSale(BoosterType::StarShower), 80);
  // A booster without a price costs the largest int, so no purse will do by accident, and an error
  // is logged. Its sale price is simply 0.
  EXPECT_EQ(boosters->GetCoinCostSale(BoosterType::ExtraHearts), 0);
  EXPECT_EQ(boosters->GetCoinCost(BoosterType::ExtraHearts), 2147483647);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Cannot GetCoinCost for ExtraHearts")));
}

}  // namespace
}  // namespace game
