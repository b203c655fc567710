/*
 * Follows quests from their table through the manager into the player's record: which ones are
 * offered, how published events move their progress, when the next one arrives and when one may be
 * swapped. Quests that arrive by themselves do so while frames run, so the tests play a few before
 * they look. Time is moved in two ways, by letting it pass and by setting the device's clock
 * wrong, and only the first may bring anything on.
 */
#include <set>

#include "content/placeables/WumpleDatabase.h"
#include "content/records/QuestEventBus.h"
#include "foundation/protection/Encryption.h"
#include "foundation/texts/Localization.h"
#include "progression/quests/QuestDatabase.h"
#include "progression/quests/QuestManager.h"
#include "support/RewardTest.h"

namespace game {
namespace {

using enum QuestType;
using engine::TimeSpan;
using testing::ElementsAre;
using testing::HasSubstr;

class QuestManagerTest : public RewardTest {
 protected:
  // Rows share the cohort, a goal of 10 and one decoration, so that a test names just the id, kind
  // and level that matter to it.
  static QuestData Row(std::string id, QuestType type, int requiredLevel = 0) {
    return {.id = std::move(id),
            .cohort = "CONTROL",
            .questType = type,
            .goalAmount = 10,
            .requiredLevel = requiredLevel,
            .decorationId = "BeehiveDecor"};
  }
  static Quest& Active(int index) { return *QuestManager::GetActiveQuests().at(index); }
  static std::vector<std::string> ActiveIds() {
    std::vector<std::string> ids;
    for (const auto& quest : QuestManager::GetActiveQuests()) ids.push_back(quest->questData.id);
    return ids;
  }
};

TEST_F(QuestManagerTest, AQuestCountsItsOwnKindWithinItsGoalIntoTheRecord) {
  Begin();
  Record().currentQuestStatusList = {{"gifts", 4}, {"hives"}};
  const auto quest = QuestFactory::GetQuest(Row("gifts", backToBack));
  std::vector<std::pair<int, int>> changes;
  quest->ProgressChangeEvent.Add([&](const Quest&, int from, int to) { changes.emplace_back(from, to); });
  quest->Begin();
  // A second Begin must not subscribe the quest again, or each event below would count twice.
  quest->Begin();
  // Starting from the saved 4, the 1 gives 5, the 0 changes nothing, -9999 stops at 0, the -1 has
  // no effect there, 25 stops at the goal of 10 and the last 1 is lost. Only the three real
  // changes raise the event.
  for (int delta : {1, 0, -9999, -1, 25, 1}) QuestEventBus::Publish(backToBack, delta);
  QuestEventBus::Publish(beatLevel, -1);
  quest->End();
  QuestEventBus::Publish(backToBack, -1);
  EXPECT_THAT(changes, ElementsAre(std::pair(4, 5), std::pair(5, 0), std::pair(0, 10)));
  EXPECT_EQ(Record().currentQuestStatusList[0].progress, 10);

  // A decoration quest starts from what is already placed: of these three only the two in
  // locations count, not the one in the inventory. Events about another decoration are ignored,
  // and taking one away lowers the progress again.
  for (const char* location : {kDefaultLocation, "gymLocation", kInventoryLocation})
    Own("BeehiveDecor", location);
  const auto hives = QuestFactory::GetQuest(Row("hives", placeDecoration));
  hives->Begin();
  QuestEventBus::Publish(placeDecoration, 1, "WindmillDecor");
  EXPECT_EQ(hives->Progress(), 2);
  QuestEventBus::Publish(placeDecoration, -1, "BeehiveDecor");
  EXPECT_EQ(hives->Progress(), 1);
}

TEST_F(QuestManagerTest, ThreeArriveAtTheirLevelAndThenOneEveryEightHours) {
  Begin(22);
  QuestManager::Initialize();
  Play().Frames(2);
  EXPECT_TRUE(ActiveIds().empty());
  ++Record().highestLevelCompletedIndex;
  Play().Frames(2);
  ASSERT_EQ(ActiveIds().size(), 3u);

  Pass(TimeSpan::FromHours(2));
  QuestManager::CompleteQuest(Active(0));
  QuestManager::CompleteQuest(Active(0));
  // The eight hours run from the last arrival, not from the moment a place became free. With the
  // two hours above, 5.9 and 0.01 make 7.91, still too early, and another 0.2 brings the second
  // quest. The same sums bring the third, and 20 more hours bring none, as three is the limit. A
  // device clock that is 30 hours off in either direction changes nothing.
  for (auto [hours, hoursAhead, count] : {std::tuple{5.9, 0, 1u},
                                          {0.01, 30, 1u},
                                          {0.2, 0, 2u},
                                          {7.9, 0, 2u},
                                          {0.01, -30, 2u},
                                          {0.2, -30, 3u},
                                          {20.0, 0, 3u}}) {
    Device().clockAhead = TimeSpan::FromHours(hoursAhead);
    Pass(TimeSpan::FromHours(hours));
    Play().Frames(3);
    EXPECT_EQ(ActiveIds().size(), count) << hours;
    EXPECT_EQ(Record().currentQuestStatusList.size(), count);
  }
}

TEST_F(QuestManagerTest, AStartKeepsTheFirstThreeSavedQuestsThatTheTableKnows) {
  // The unknown id is dropped without using up a place, so the next three are kept and the fifth
  // is left over. The progress of 99 is cut to that quest's goal of 3.
  const std::vector<QuestStatus> saved = {
      {"gone"}, {"beatLevel3", 99}, {"openChest2"}, {"useSuper3"}, {"watchAd2"}};
  Begin();
  Record().currentQuestStatusList = saved;
  // While this constant is 0 no quest is active and none can be swapped, yet the saved list has to
  // survive for the restart below.
  GameConstants::ints["TUVOS_QUEST_IS_ON"] = 0;
  QuestManager::Initialize();
  Play().Frames(2);
  EXPECT_TRUE(ActiveIds().empty());
  EXPECT_FALSE(QuestManager::CanChangeQuest());

  Quit();
  StartToPlay();
  EXPECT_THAT(ActiveIds(), ElementsAre("beatLevel3", "openChest2", "useSuper3"));
  EXPECT_EQ(Active(0).Progress(), 3);
  EXPECT_EQ(Record().currentQuestStatusList.size(), 3u);
}

TEST_F(QuestManagerTest, SavedQuestsWaitUntilThePlayersGroupIsKnown) {
  Begin();
  Record().currentQuestStatusList = {{"beatLevel3", 2}, {"another group's", 4}};
  // Without the constants the cohort isn't known, so no saved quest can be judged yet. Both must
  // stay in the record until the update arrives, since sorting them out earlier could throw away
  // progress that belongs to the player.
  GameConstants::Reset();
  QuestManager::Initialize();
  Play().Frames(2);
  EXPECT_EQ(Record().currentQuestStatusList.size(), 2u);
  GameConstants::OnVEZResourcesUpdated();
  EXPECT_THAT(ActiveIds(), ElementsAre("beatLevel3"));
}

// When the player signs in, or a sync has brought what another device has.
TEST_F(QuestManagerTest, AnotherGameHasItsOwnQuestsAtOnce) {
  Begin();
  QuestManager::Initialize();
  VuvavedSaveService& saves = *VuvavedSaveService::Instance();
  Record().currentQuestStatusList = {{"openChest2", 1}, {"beatLevel3", 2}, {"watchAd2"}};
  for (const char* player : {"ada", "ben"}) {
    saves.SetUser(player);
    saves.Save(false);
  }
  saves.ClearLocalPlayerData();
  Play().Frames(2);
  // No frame runs between this call and the check, so the quests must change along with the
  // record. The event that follows shows that they also write to the new record and not to the one
  // they replaced.
  saves.SetUser("ada");
  EXPECT_THAT(ActiveIds(), ElementsAre("openChest2", "beatLevel3", "watchAd2"));
  QuestEventBus::Publish(beatLevel, 1);
  EXPECT_EQ(Record().currentQuestStatusList[1].progress, 3);
}

TEST_F(QuestManagerTest, WithNothingToOfferItComplainsAndGoesOnLooking) {
  AllowErrors("Unable to find remaining quests! This should not happen!");
  Begin(0);
  QuestManager::Initialize();
  const auto builtIn = QuestManager::Database().AllRows();
  // The downloaded table would replace the rows set below if it came later, so the test waits
  // until it has taken the place of the built-in one.
  Play().WaitUntil("the download is in force", [&] { return QuestManager::Database().AllRows() != builtIn; });
  Record().highestLevelCompletedIndex = 29;
  Own("BeehiveDecor", kInventoryLocation);
  QuestData withoutCohort = Row("nobody's", useSuper);
  withoutCohort.cohort.clear();
  // None of the four can be offered at index 29: two need a higher level, one asks for a
  // decoration that is already owned and one has no cohort.
  QuestManager::Database().UpdateData({Row("late", beatLevel, 31), Row("same kind", beatLevel, 32),
                                       Row("owned", placeDecoration), withoutCohort});
  Play().Frames(10);
  EXPECT_THAT(ActiveIds(), testing::IsEmpty());

  ++Record().highestLevelCompletedIndex;
  Play().Frames(2);
  // Now "same kind" has reached its level too, but "late" already holds that quest type. It is
  // therefore left out even after nine hours, and a swap finds nothing to offer and returns null.
  ++Record().highestLevelCompletedIndex;
  Pass(TimeSpan::FromHours(9));
  Play().Frames(10);
  EXPECT_THAT(ActiveIds(), ElementsAre("late"));
  EXPECT_EQ(QuestManager::ChangeQuest(Active(0)), nullptr);

  // An active quest stays although its row has gone from the table. The place that has long been
  // due is filled as soon as a suitable row turns up.
  QuestManager::Database().UpdateData({Row("new", openChest)});
  Play().Frames(2);
  EXPECT_THAT(ActiveIds(), ElementsAre("late", "new"));
}

TEST_F(QuestManagerTest, OneQuestCanBeSwappedOnEachLocalDay) {
  Device().SetZone("Asia/Tokyo");
  // In Tokyo this is 23:55, so the 0.1 hours that pass at the end lead to 00:01 on the next local
  // day, while the date in UTC stays the same.
  SetDate("2027-03-01T14:55:00Z");
  Begin();
  QuestManager::Initialize();
  Play().Frames(2);
  ASSERT_TRUE(QuestManager::CanChangeQuest());
  const QuestType before = Active(0).questData.questType;
  // A swap must leave the refresh time alone, or it would put off the arrival of the next quest.
  const auto refreshed = QuestManager::GetLastRefreshTime();
  EXPECT_NE(QuestManager::ChangeQuest(Active(0))->questData.questType, before);
  EXPECT_EQ(ActiveIds().size(), 3u);
  EXPECT_EQ(QuestManager::GetLastRefreshTime(), refreshed);

  for (const int hoursAhead : {0, 30, -30}) {
    Device().clockAhead = TimeSpan::FromHours(hoursAhead);
    EXPECT_FALSE(QuestManager::CanChangeQuest()) << hoursAhead;
  }
  Pass(TimeSpan::FromHours(0.1));
  EXPECT_TRUE(QuestManager::CanChangeQuest());
}

TEST_F(QuestManagerTest, ADamagedTableLeavesTheOneInForce) {
  Begin();
  QuestManager::Initialize();
  QuestDatabase& table = QuestManager::Database();
  const std::string row = R"({"id": "a", "cohort": "CONTROL", "goalAmount": 1})";
  // The first text lacks its closing bracket, the second repeats an id within a cohort, and the
  // third has no row for CONTROL. Each must be refused as a whole, with one error.
  for (const std::string& text :
       {"[" + row, "[" + row + "," + row + "]", std::string(R"([{"id": "a", "cohort": "B"}])")})
    EXPECT_FALSE(table.LoadFromJsonString(Encryption::Encrypt(text))) << text;
  EXPECT_EQ(TakeErrors().size(), 3u);
  EXPECT_TRUE(table.GetQuestData("beatLevel3", "CONTROL"));

  // SaveToJson adds the ".json" itself, so the path is given without it here and with it when the
  // file is loaded.
  ASSERT_TRUE(table.SaveToJson(Device().Path("cache/quests")));
  ASSERT_TRUE(table.LoadFromJsonString(Encryption::Encrypt("[" + row + "]")));
  EXPECT_FALSE(table.GetQuestData("beatLevel3", "CONTROL"));
  ASSERT_TRUE(table.LoadFromJsonFile(Device().Path("cache/quests.json")));
  EXPECT_TRUE(table.GetQuestData("beatLevel3", "CONTROL"));
}

TEST_F(QuestManagerTest, EveryAuthoredQuestSaysItsGoalAndThereIsAChoiceFromTheStart) {
  Begin();
  QuestManager::Initialize();
  std::set<QuestType> openKinds;
  for (const QuestData* row : QuestManager::Database().GetTable("CONTROL")) {
    if (row->requiredLevel <= QuestManager::GetRequiredLevelToUnlock()) openKinds.insert(row->questType);
    EXPECT_TRUE(Localization::HasTextId(row->titleLocalizationId)) << row->id;
    const bool isPlacing = row->questType == placeDecoration;
    if (isPlacing) {
      const DecorationData* decoration = WumpleDatabase::Instance()->TryGetDecorationData(row->decorationId);
      ASSERT_TRUE(decoration) << row->id;
      // The level may be one short of the unlock level: a decoration unlocked at 24 needs a
      // requiredLevel of at least 23.
      EXPECT_GE(row->requiredLevel + 1, decoration->levelUnlock)
          << row->id << " asks for what isn't sold yet";
    }
    if (row->goalAmount == 1 && !isPlacing) continue;
    // A description has to contain its decoration's placeholder or its number. Goals below 10 are
    // looked up as they are, and all larger ones must mention 100. A goal of 1 is skipped, because
    // a text can say that without a digit.
    const std::string mark = isPlacing              ? "[itemName]"
                             : row->goalAmount < 10 ? std::to_string(row->goalAmount)
                                                    : "100";
    for (const std::string& language : Localization::GetActiveLanguages())
      EXPECT_THAT(Localization::GetText(row->descriptionLocalizationId, language), HasSubstr(mark))
          << row->id;
  }
  EXPECT_GE(openKinds.size(), 8u);
}

TEST_F(QuestManagerTest, InALevelReportsOfProgressTakeTurns) {
  StartInVillage(11);
  EnterLevel();
  QuestData row = Row("pop", popAnyBubble);
  row.titleLocalizationId = "Quest_PopAnyBubble_Title";
  QuestManager::Database().UpdateData({row});
  ASSERT_TRUE(QuestManager::AddNewQuest());
  QuestEventBus::Publish(popAnyBubble, 4);
  // The second report arrives while the first is waiting to be seen and must queue behind it, not
  // replace it. 4 and 9 would make 13, which the goal cuts to 10. Each turn of the loop takes 2.25
  // seconds, and by the third the tooltip is empty.
  QuestEventBus::Publish(popAnyBubble, 9);
  for (const char* shown : {"4/10", "10/10", ""}) {
    Play().Wait(1.5);
    EXPECT_EQ(Play().TextOf("QuestProgressToolTip(ToolTip)/Bar"), shown);
    if (*shown) Picture("quest-progress");
    Play().Wait(0.75);
  }
}

}  // namespace
}  // namespace game
