#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/records/RewardData.h"
#include "engine/resources/Asset.h"

namespace game {

// One day of the calendar: a chest, or the first villager or costume that the player lacks, or goods.
struct DailyRewardData {
  bool isChest = false;
  game::BoosterType BoosterType = game::BoosterType::None;
  int amount = 0;
  std::vector<std::string> npcIds;
  std::vector<std::string> costumesIds;

  void Fields(engine::Fields& f);
};

// The calendar of daily gifts. Days count from 0.
class DailyGiftRewardsDatabase : public engine::DataAsset {
 public:
  static constexpr int kDays = 28;

  // Nothing for a day that the table lacks, or when the player has all that it offers.
  std::optional<RewardData> GetReward(int day) const;
  bool IsChestDay(int day) const;

  void Fields(engine::Fields& f) override;

  std::vector<std::optional<DailyRewardData>> m_entries;

 private:
  const DailyRewardData* Entry(int day) const;
};

}  // namespace game
