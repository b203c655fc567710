/*
 * Puts reward and quest tables where the game downloads them and checks what the game then answers
 * from, first with two damaged tables and then with two sound ones. ServeTables restarts the game
 * each time and returns once both downloads have come, so the questions after it meet settled
 * tables. The order of the two rounds matters: the second shows that a damaged download does not
 * keep the next one out.
 */
#include "foundation/downloads/DownloadManager.h"
#include "foundation/protection/Encryption.h"
#include "progression/quests/QuestDatabase.h"
#include "progression/quests/QuestManager.h"
#include "progression/rewards/RewardSystemService.h"
#include "support/RewardTest.h"

namespace game {
namespace {

using testing::Contains;
using testing::HasSubstr;

class ServedTablesTest : public RewardTest {
 protected:
  // Starts anew, and waits until the game has fetched both.
  void ServeTables(const std::string& rewards, const std::string& quests) {
    if (IsRunning()) Quit();
    Pass(engine::TimeSpan::FromHours(1));
    Serve("Production/RewardDatabaseV3.json", rewards);
    Serve("Production/QuestDatabaseV2.json", quests);
    Begin(0);
    QuestManager::Initialize();
    // A damaged table has to count as downloaded as well, or the first round of the test would
    // never get past this wait.
    Play().WaitUntil("both downloads", [] {
      return DownloadManager::Instance()->IsDownloadedAndUpToDate("RewardDatabaseV3.json") &&
             DownloadManager::Instance()->IsDownloadedAndUpToDate("QuestDatabaseV2.json");
    });
    Play().Frames(2);
  }
  static int MostCoinsInAWoodenChest() {
    return RewardSystemService::Instance()->GetPossibleRewardsForChestType(ChestType::Wood).maxCoins;
  }
  static bool HasQuest(const std::string& id) { return QuestManager::Database().GetQuestData(id, "CONTROL"); }
};

TEST_F(ServedTablesTest, WhereADownloadIsDamagedTheGamesOwnTableServesUntilTheNext) {
  // The two fail in different ways: the rewards are no encrypted text at all, while the quests are
  // encrypted properly around JSON that breaks off.
  ServeTables("<html>", Encryption::Encrypt("[{"));
  const std::vector<std::string> errors = TakeErrors();
  EXPECT_THAT(errors, Contains(HasSubstr("RewardDatabaseV3.json")));
  EXPECT_THAT(errors, Contains("Error loading Quest from CDN, using built-in Database"));
  // Nothing in "<html>" could give over thirty rewards, so they come from the built-in table.
  EXPECT_GT(RewardSystemService::Instance()->m_rewardDatabase.GetRewards("CONTROL").size(), 30u);
  EXPECT_TRUE(HasQuest("beatLevel3"));

  // Until the next has come, the damaged ones are told of again.
  for (const char* table : {"DatabaseV", "Error loading Quest"}) AllowErrors(table);
  const std::string rewards = Encryption::Encrypt(
      R"([{"cohort": "CONTROL", "boosters": [{"booster": "CoinsSingle", "quantity": 7}]}])");
  ServeTables(rewards, Encryption::Encrypt(R"([{"id": "served", "cohort": "CONTROL", "goalAmount": 1}])"));
  EXPECT_EQ(MostCoinsInAWoodenChest(), 7);
  // The served quests replace the built-in ones and are not added to them, so beatLevel3 has to be
  // gone.
  EXPECT_TRUE(HasQuest("served") && !HasQuest("beatLevel3"));
}

}  // namespace
}  // namespace game
