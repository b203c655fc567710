/*
 * Checks lookups, shop offers, random draws and authoring steps of the WumpleDatabase on small
 * tables written as JSON. A test passes its records to Table, which writes them as a resource file
 * and then asks for the shared instance. The file must be written before the instance is first
 * loaded with success, so each test calls Table once and works on the reference it returns.
 */
#include <set>

#include "content/placeables/WumpleDatabase.h"
#include "engine/data/Random.h"
#include "support/TestResources.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

class WumpleDatabaseTest : public WorldTest {
 protected:
  // Both arguments are bare records separated by commas, without the list's brackets; an empty
  // string gives an empty list.
  WumpleDatabase& Table(const std::string& wumples, const std::string& decorations) {
    files_.Write("NpcDatabase.json", R"({"wumpleDataCollection": [)" + wumples +
                                         R"(], "decorationDataCollection": [)" + decorations + "]}");
    return *WumpleDatabase::Instance();
  }

  TestResources files_;
};

TEST_F(WumpleDatabaseTest, FindsTheFirstRecordOfAnIdAndCharactersBeforeDecorations) {
  // Without a file there is no instance, only an error. The failure is not remembered, as Table
  // gets an instance right after this.
  EXPECT_FALSE(WumpleDatabase::Instance());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("error loading from Resources.")));

  // Ann stands twice among the characters and once among the decorations. Price 1 shows that the
  // first record wins, type WUMPLE that characters are searched first. Repeats are reported for
  // each list by itself, so the decoration Ann causes no message.
  WumpleDatabase& table =
      Table(R"({"id": "Ann", "price": 1, "tileSize": {"x": 5, "y": 5}}, {"id": "Ann", "price": 2})",
            R"({"id": "Well", "price": 3}, {"id": "Well", "price": 4}, {"id": "Ann"})");
  EXPECT_EQ(table.TryGetWumpleData("Ann")->price, 1);
  EXPECT_EQ(table.TryGetDecorationData("Well")->price, 3);
  EXPECT_EQ(table.GetNpcType("Ann"), NpcType::WUMPLE);
  EXPECT_EQ(table.GetBasePlaceableData("Ann").tileSize.x, 5);
  EXPECT_EQ(table.GetNpcType("Well"), NpcType::DECORATION);
  // Ids are compared with their case, so "well" does not find "Well".
  EXPECT_EQ(table.GetNpcType("well"), NpcType::OTHER);
  EXPECT_FALSE(table.TryGetBasePlaceableData(""));
  // An unknown id still gets usable data here, with a tile area of 4; TryGetBasePlaceableData
  // gives null instead.
  EXPECT_EQ(table.GetBasePlaceableData("nobody").tileSize.area(), 4);
  EXPECT_THAT(TakeErrors(),
              ElementsAre("[WumpleDatabase] Repeated character detected in the database!! : Ann",
                          "[WumpleDatabase] Repeated decoration detected in the database!! : Well"));
}

TEST_F(WumpleDatabaseTest, OffersDecorationsByLevelLocationAndTheme) {
  WumpleDatabase& table = Table("", R"(
    {"id": "Retired", "npcUnlockLocation": "home", "levelUnlock": 10, "isAvailable": false},
    {"id": "Prize", "npcUnlockLocation": "home", "levelUnlock": 10, "isPurchaseable": false, "npcThemeType": "a"},
    {"id": "Late", "npcUnlockLocation": "home", "levelUnlock": 11, "npcThemeType": "a"},
    {"id": "Far", "npcUnlockLocation": "beach", "npcThemeType": "a"},
    {"id": "Secret", "npcUnlockLocation": "home", "isMysteryItem": true, "npcThemeType": "a"})");
  // Prize is not purchaseable, Late needs level 11 and Far belongs to the beach. Retired is
  // offered although isAvailable is false. With true as the last argument only the mystery item is
  // left, even where Late and Far would fit.
  EXPECT_THAT(table.GetBuyableDecorationIds({"home"}, 10, false), ElementsAre("Retired", "Secret"));
  EXPECT_THAT(table.GetBuyableDecorationIds({"home", "beach"}, 11, true), ElementsAre("Secret"));
  EXPECT_EQ(table.GetBuyableDecorationData(10, false).size(), 3u);
  // The argument is not compared with levelUnlock as it stands: 8 finds Prize, which has 10, while
  // 10 finds nothing. Retired has 10 too and comes first, but is passed over.
  EXPECT_EQ(table.GetDecorationUnlockedAtLevel(8)->id, "Prize");
  EXPECT_FALSE(table.GetDecorationUnlockedAtLevel(10));
  // A theme is listed without regard to level, grouped by location in the order in which the
  // locations first appear.
  auto theme = table.GetBuyableDecorationIdsInTheme("a");
  EXPECT_THAT(std::vector(theme.begin(), theme.end()),
              ElementsAre(Pair("home", ElementsAre("Late", "Secret")), Pair("beach", ElementsAre("Far"))));
}

TEST_F(WumpleDatabaseTest, DrawsAmongTheCharactersThatAreLeft) {
  WumpleDatabase& table = Table(
      R"({"id": "A", "isRainbowChestable": true}, {"id": "B"}, {"id": "C", "isRainbowChestable": true})", "");
  // A fixed seed makes the 30 draws the same in every run, so a set that lacks an id is no matter
  // of chance.
  engine::Random::Shared().Seed(1);
  auto drawn = [&](bool rainbow, const std::vector<std::string>& excluded) {
    std::set<std::string> ids;
    for (int i = 0; i < 30; ++i) ids.insert(table.GetRandomWumpleId(rainbow, excluded));
    return ids;
  };
  EXPECT_THAT(drawn(true, {}), ElementsAre("A", "C"));
  EXPECT_THAT(drawn(false, {"A"}), ElementsAre("B", "C"));
  // When the exclusions leave nobody, the draw gives an empty id.
  EXPECT_THAT(drawn(true, {"A", "C"}), ElementsAre(""));
}

TEST_F(WumpleDatabaseTest, AuthoringChangesTheCopyAndNotTheAsset) {
  WumpleDatabase& table =
      Table(R"({"id": "Bo", "modelData": {"spineAnimationData": {"modelScale": 2}}}, {"id": "al"})",
            R"({"id": "Old"})");
  // "al" comes before "Bo", so the order ignores case. The scaling multiplies by 1.2: Bo goes from
  // 2 to 2.4, and al from its default of 1 to 1.2.
  table.OrderByName();
  table.ConvertVuvavedScaling();
  EXPECT_EQ(table.GetAllVuvaved()[0].id, "al");
  EXPECT_FLOAT_EQ(table.GetAllVuvaved()[0].modelData.spineAnimationData.modelScale, 1.2f);
  EXPECT_THAT(TakeErrors(), ElementsAre("before: 2 after: 2.4 name: Bo"));

  // The new list replaces the old one: Old is missing from the two saved records. The asset loaded
  // at the end still has it, because the instance is a copy.
  table.UpdateDecorationData(engine::FromJson<std::vector<DecorationData>>(
      engine::Json::Parse(R"([{"id": "Well"}, {"id": "arch"}])")));
  table.Sort();
  ASSERT_TRUE(table.SaveToJson(engine::ResourceFolder() + "/saved"));
  auto saved = engine::FromJson<std::vector<DecorationData>>(engine::ReadJsonResource("saved.json"));
  ASSERT_EQ(saved.size(), 2u);
  EXPECT_EQ(saved[0].id, "arch");
  EXPECT_TRUE(engine::Load<WumpleDatabase>("NpcDatabase")->HasDecorationData("Old"));
}

}  // namespace
}  // namespace game
