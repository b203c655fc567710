#pragma once

#include "content/records/RewardData.h"

namespace game {

struct RewardElementData;

// What a run of the box game has won so far; until its first box, what its start has cost. It is on the
// device from step to step, so that whatever breaks off a run leaves it for the village to pay. Each change
// gets to the disk with the next save of the record.
class RunPrizes {
 public:
  // None for an empty reward.
  static void Keep(const RewardData& prizes);
  static RewardData Kept();
  // Goods of one kind add up; each character stands alone.
  static void Add(RewardData& prizes, const RewardElementData& prize);
};

}  // namespace game
