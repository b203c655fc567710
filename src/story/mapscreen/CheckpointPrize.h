#pragma once

#include <optional>

#include "content/records/ChestType.h"
#include "content/records/RewardData.h"
#include "engine/routines/Routine.h"
#include "playerdata/currency/UnseenGoods.h"

namespace game {

struct MinimapRewardCheckpointData;

// What a checkpoint of the event map has paid: berries, or a chest. It is granted at once and shown later, so
// that a player who doesn't wait loses only the show.
class CheckpointPrize {
 public:
  static CheckpointPrize Grant(const MinimapRewardCheckpointData& checkpoint);
  static engine::Routine Show(CheckpointPrize prize);

  bool IsChest() const { return isChest_; }

 private:
  bool isChest_ = false;
  ChestType chest_ = ChestType::None;
  RewardData contents_;
  std::optional<UnseenGoods> goods_;
};

}  // namespace game
