/*
 * Pays for a checkpoint in two steps: Grant settles the contents and gives their booking to an
 * UnseenGoods, and Show plays the popup that fits. The prize carries the same contents across, so
 * a chest shows what was booked.
 */
#include "story/mapscreen/CheckpointPrize.h"

#include "engine/data/Random.h"
#include "events/minimap/MinimapEventData.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/gifts/WumpleberryHarvestSequencePopup.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "ui/popups/HudPopups.h"

namespace game {

CheckpointPrize CheckpointPrize::Grant(const MinimapRewardCheckpointData& checkpoint) {
  CheckpointPrize prize;
  prize.isChest_ = checkpoint.rewardId != MinimapRewardCheckpointData::WUMPLEBERRY_REWARD;
  if (prize.isChest_) {
    RewardSystemService& rewards = *RewardSystemService::Instance();
    prize.chest_ = ChestTypeUtils::GetChestTypeByString(checkpoint.rewardId);
    prize.contents_ =
        rewards.GetRewardForChestType(VuvavedSaveService::Record()->highestLevelCompletedIndex, prize.chest_);
    // The lambda refers to locals of Grant, so it must not be called after Grant has returned.
    prize.goods_.emplace(
        [&] { rewards.UpdateRewardDataInInventory(prize.contents_, RewardSequenceType::MINIMAP); });
    return prize;
  }
  const int berries = engine::Random::Shared().Int(checkpoint.minAmount, checkpoint.maxAmount);
  prize.goods_.emplace([&] { WumpleInventory::AddBerries(berries, BerryEffector::BUSH); });
  return prize;
}

engine::Routine CheckpointPrize::Show(CheckpointPrize prize) {
  if (prize.isChest_) {
    co_await RewardSequencePopup::ShowReward({RewardSequenceType::MINIMAP, prize.chest_, prize.contents_});
    co_return;
  }
  if (auto* bush = GetPopup<WumpleberryHarvestSequencePopup>("WumpleberryHarvestSequencePopup"))
    co_await ShowUntil(bush, bush->DoneAction);
  // Berries stay in `goods_` until the bush is done, or are let go at once if there is no such
  // popup. A chest's goods last until the routine's own `prize` is destroyed.
  prize.goods_.reset();
  // Not with the grant: the bush of a first harvest has a hand that points at it.
  if (!std::exchange(VuvavedSaveService::Record()->wumpleberryFTUEShown, true))
    VuvavedSaveService::Instance()->Save(false);
}

}  // namespace game
