/*
 * Checks how data assets are loaded from JSON, overlaid with remote values and searched as lists.
 * Get keeps one asset per type, and a remote value given once stays in it for later calls. Lists
 * build their lookup tables from Items and hand out pointers into that vector, so the tables must
 * follow when the vector changes. The challenge list adds searches by zone and by player level on
 * top.
 */
#include <gmock/gmock.h>

#include "content/constants/ChallengeList.h"
#include "content/constants/ConfigData.h"
#include "support/CapturedLog.h"
#include "support/TestResources.h"

namespace game {
namespace {

using testing::HasSubstr;

// The three configs differ in type alone. As an asset is kept per type, a remote value set in one
// case would otherwise show up in the next.
struct AuthoredConfig : ConfigData {};
ENGINE_DATA_ASSET(AuthoredConfig);
struct RemoteConfig : ConfigData {};
ENGINE_DATA_ASSET(RemoteConfig);
struct BrokenConfig : ConfigData {};
ENGINE_DATA_ASSET(BrokenConfig);

TEST(QzScriptableObjectTest, ARemoteValueReplacesTheAuthoredOneWheneverItComes) {
  TestResources resources;
  resources.Write("AuthoredConfig.json", R"({"leaderboardProvider": "PlayFab"})");
  // The provider may be given as a number or by name, and the unknown field "more" is passed over.
  engine::Json firebase = engine::Json::Parse(R"({"leaderboardProvider": 2, "more": 1})");
  EXPECT_EQ(QzScriptableObject::Get<AuthoredConfig>()->leaderboardProvider, LeaderboardProviders::PlayFab);
  EXPECT_EQ(QzScriptableObject::Get<AuthoredConfig>(firebase)->leaderboardProvider,
            LeaderboardProviders::Firebase);

  EXPECT_EQ(QzScriptableObject::Get<RemoteConfig>(firebase)->leaderboardProvider,
            LeaderboardProviders::Firebase);
  // No remote data is passed here, yet the value from the previous call is still in place.
  EXPECT_EQ(QzScriptableObject::Get<RemoteConfig>()->leaderboardProvider, LeaderboardProviders::Firebase);

  CapturedLog log;
  engine::Json broken = engine::Json::Parse(R"({"leaderboardProvider": "nobody"})");
  // An unknown name leaves the default provider and logs one line that names the field.
  EXPECT_EQ(QzScriptableObject::Get<BrokenConfig>(broken)->leaderboardProvider, LeaderboardProviders::VEZ);
  EXPECT_THAT(log.lines, testing::ElementsAre(HasSubstr("leaderboardProvider")));
}

struct Challenge : BaseData {
  int minLevel = 0;
  // A maximum of -1 means that the challenge has no upper level.
  int maxLevel = -1;

  const std::string& GetChallengeZone() const { return id; }
  int GetChallengeMinLevel() const { return minLevel; }
  int GetChallengeMaxLevel() const { return maxLevel; }
  void Fields(engine::Fields& f) {
    BaseData::Fields(f);
    f("minLevel", minLevel);
    f("maxLevel", maxLevel);
  }
};
struct TestChallenges : ChallengeList<Challenge> {};
ENGINE_DATA_ASSET(TestChallenges);

TEST(QzScriptableListTest, InitKeepsTheOrderAndReportsTwins) {
  QzScriptableList<BaseData> list;
  list.Items = {{"1", "plum"}, {"2", "apple"}};
  EXPECT_TRUE(list.Init());
  // Insertion order counts: "plum" comes first although "apple" would sort before it.
  EXPECT_EQ(list.ItemsDictionary.begin()->second->id, "1");
  EXPECT_EQ(list.ItemsIndexDictionary.at(1)->id, "2");

  CapturedLog log;
  // Growing the vector can move its items and leave old pointers dangling, so the lookup has to
  // rebuild the tables. The new item repeats a name, and the earlier one wins.
  list.Items.push_back({"3", "plum"});
  EXPECT_EQ(list.LoadItemById("plum"), &list.Items[0]) << "the items have moved";
  EXPECT_THAT(log.lines, testing::ElementsAre(HasSubstr("\"plum\"")));
  EXPECT_FALSE(list.Init());
}

TEST(ChallengeListTest, FindsChallengesByNameZoneAndLevel) {
  TestResources resources;
  resources.Write("TestChallenges.json", R"({"Items": [
    {"id": "meadow", "dataName": "first", "minLevel": 1, "maxLevel": 20},
    {"id": "brook", "dataName": "second", "minLevel": 21, "maxLevel": 40}]})");
  TestChallenges& list = *QzScriptableObject::Get<TestChallenges>();
  ASSERT_EQ(list.Items.size(), 2u);
  // Despite its name, this search compares dataName, whereas GetChallenge compares id; the
  // opposite names therefore find nothing.
  EXPECT_EQ(list.LoadItemById("second"), &list.Items[1]);
  EXPECT_EQ(list.LoadItemById("brook"), nullptr);
  EXPECT_EQ(list.LoadItemByIndex(1), &list.Items[1]);
  EXPECT_EQ(list.LoadItemByIndex(2), nullptr);
  EXPECT_EQ(list.GetChallenge("brook"), &list.Items[1]);
  EXPECT_EQ(list.GetChallenge("second"), nullptr);

  EXPECT_EQ(list.GetAreaChallengeByLevel(40), &list.Items[1]);
  // Level 50 lies beyond both ranges, so the first challenge is the fallback. Once the second has
  // no maximum, it covers 21 and above; an empty list gives null.
  EXPECT_EQ(list.GetAreaChallengeByLevel(50), &list.Items[0]);
  list.Items[1].maxLevel = -1;
  EXPECT_EQ(list.GetAreaChallengeByLevel(50), &list.Items[1]);
  EXPECT_EQ(TestChallenges().GetAreaChallengeByLevel(50), nullptr);
}

}  // namespace
}  // namespace game
