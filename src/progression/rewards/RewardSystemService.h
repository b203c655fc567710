#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "content/records/ChestType.h"
#include "content/records/RewardSequenceType.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "progression/rewards/PossibleRewards.h"
#include "progression/rewards/RewardDatabase.h"

namespace game {

class DailyGiftRewardsDatabase;
class DownloadManager;
struct AreaChallengeModeData;

// Rolls every reward, and through it every reward reaches the player's record.
//
// Nothing that is given is on the screen before it is in the record and saved, together with the mark that it
// was given: what is shown first is lost with the game. So a flow rolls, makes UnseenGoods, which grant and
// save and hold back the counters, and then shows what there is. RewardSequencePopup::Give does that for a
// popup, and RewardAction::FlyToPlacemat brings who is shown out of the storage onto the mat.
//
// `highestLevel` is the highest completed level index: rows with boosters that unlock later are not drawn.
class RewardSystemService : public engine::Component, public Singleton<RewardSystemService> {
 public:
  // From the template "RewardSystemService".
  static void CreateInstance(DownloadManager* downloadManager);

  // Neither saves. The sku is the product's id, and counts only for a purchase. Coins and berries are booked
  // under the transaction id, or else under the device's own.
  static void UpdateInventory(const BoosterTouple& reward, RewardSequenceType type,
                              const std::string& skuId = {}, const std::string& transactionId = {});
  virtual void UpdateRewardDataInInventory(const RewardData& data, RewardSequenceType rewardSequenceType);
  // For what comes once in a life; see VuvavedPlayerData::GiveOnce.
  static void GrantPrize(const RewardData& prize, RewardSequenceType type, const std::string& transactionId);

  // The part of the table that counts for this player.
  static std::string Cohort();
  // Nothing where the pool has no row for that level.
  std::optional<RewardData> GetWeightedRandomRewardFromPool(int highestLevel, int pool) const;
  RewardData GetRewardForChestPool(int highestLevel, int chestPool, ChestType defaultChestType) const;
  RewardData GetRewardForChestType(int highestLevel, ChestType chestType) const;
  static RewardData GetDefaultRewardForChestType(ChestType chestType);
  static RewardData GetRewardForBrunkoChest(int randomBoosterCount, int unlimitedHeartsHours);
  // -1 for a chest without one.
  static int GetPoolForChestType(ChestType chestType);

  // Ranks count from 1. A converted rank is the tier 1, 2 or 3, and 0 for everybody else.
  RewardData GetRewardBasedOnRankForBrunkosChallenge(int rank) const;
  static ChestType GetChestTypeForBrunkoRank(int rank);
  RewardData GetRewardBasedOnRankForAreaChallenge(const AreaChallengeModeData& challengeModeData,
                                                  int rank) const;
  static int GetAreaChallengeConvertedRank(int rank);
  // Here they count from 0, and tier 0 is the winner's: nobody asks for a rank beyond those that are paid.
  static constexpr int kPaidWeeklyRanks = 45;
  RewardData GetRewardBasedOnRankForWeeklyRanking(int rank) const;
  static int GetWeeklyRankingConvertedRank(int rank);

  // A streak's days count from 1, the calendar's from 0. Nothing without a calendar.
  static ChestType GetBoxTypeForDay(int streakDay);
  std::optional<RewardData> GetRewardForDailyCalendar(int day) const;
  bool IsDailyRewardChest(int day) const;

  // Whatever the player's level.
  PossibleRewards GetPossibleRewardsForChestType(ChestType chestType) const;
  PossibleRewards GetPossibleRewardsForChestPool(int pool) const;

  void Fields(engine::Fields& f) override;

  RewardDatabase m_rewardDatabase;
  std::shared_ptr<DailyGiftRewardsDatabase> m_dailyRewardDataBase;

 private:
  std::vector<const RewardData*> RowsOfPool(int pool) const;
  PossibleRewards RangesOf(int pool, ChestType defaultChestType) const;
};

}  // namespace game
