#pragma once

#include <string>
#include <vector>

#include "content/records/RewardData.h"

namespace engine {
class Fields;
}

namespace game {

struct RewardElementData {
  BoosterType type = BoosterType::None;
  int amount = 0;
  std::string npcId;  // A character or decoration; empty for all other kinds.

  void Fields(engine::Fields& f);
};

// None and Video cost nothing: the video is an offer of its own.
enum class RetryType { None, Video, Berries, Coin };
ENGINE_ENUM(RetryType, None, Video, Berries, Coin)

// The price of a start, or of another try after a bomb.
struct ChooseOneEventRetryData {
  RetryType type = RetryType::None;
  int cost = 0;

  // Takes it from the player's wallet. False, with nothing taken, when the wallet holds too little.
  bool TryPay() const;
  RewardData AsReward() const;

  bool operator==(const ChooseOneEventRetryData&) const = default;
  void Fields(engine::Fields& f);
};

struct ChooseOneEventRewardTableData {
  std::vector<RewardElementData> rewards;

  void Fields(engine::Fields& f);
};

struct ChooseOneEventRewardData {
  // The weights of the three tables, for free rolls and those after a bomb.
  int commonPercentage = 0, uncommonPercentage = 0, rarePercentage = 0;
  int multiplier = 0;  // Not for characters.

  void Fields(engine::Fields& f);
};

struct ChooseOneEventRollData {
  bool freeBombRoll = false;   // Wenla's: no bomb, and better rewards.
  bool wumpleDialoge = false;  // The host says something.
  int bombPercentage = 0;

  void Fields(engine::Fields& f);
};

struct ChooseOneEventStageData {
  std::vector<ChooseOneEventRollData> rolls;
  ChooseOneEventRewardData rewardConfiguration;
  // How many decoys each table gives a roll.
  int commonRewardsAmount = 0, nonCommonRewardAmount = 0, rareRewardAmount = 0;

  void Fields(engine::Fields& f);
};

// The game of boxes: its stages, rewards, prices and remarks.
struct ChooseOneEventData {
  int minLevel = 0;  // It is open to those whose next level is beyond this one.
  std::vector<ChooseOneEventStageData> stages;
  std::vector<ChooseOneEventRetryData> tryCostList;       // By the starts of the day so far.
  std::vector<ChooseOneEventRetryData> continueCostList;  // By the retries of the run so far.
  ChooseOneEventRewardTableData commonRewardTable, uncommonRewardTable, rareRewardTable;
  // Text ids.
  std::vector<std::string> fizzoGenericText, wenlaGenericText, fizzoBombText, fizzoOutText;
  std::vector<std::string> downloadAtlas;

  // It has stages, and no stage, reward table or price list is empty, and every stage has weights.
  bool IsPlayable() const;

  void Fields(engine::Fields& f);
};

}  // namespace game
