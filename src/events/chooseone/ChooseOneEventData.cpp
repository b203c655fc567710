/*
 * Judges whether an event can be played, takes prices from the player's wallet, and ties the
 * members of each record to their stored names. The Fields methods check nothing, so a record that
 * has been read may still be unfit, and IsPlayable has to be asked before its lists are indexed.
 * TryPay and AsReward are two sides of one price: the first takes it, the second puts the same
 * amount in a form that can be given back.
 */
#include "events/chooseone/ChooseOneEventData.h"

#include <algorithm>

#include "engine/base/Fields.h"
#include "playerdata/currency/WumpleInventory.h"

namespace game {
namespace {

bool CanBePlayed(const ChooseOneEventStageData& stage) {
  const ChooseOneEventRewardData& weights = stage.rewardConfiguration;
  // One look at both ends covers all three weights: 70, 30, 0 will do, but 0, 0, 0 has nothing to
  // draw and 60, 50, -10 has a negative share.
  const auto [least, most] =
      std::minmax({weights.commonPercentage, weights.uncommonPercentage, weights.rarePercentage});
  return !stage.rolls.empty() && least >= 0 && most > 0;
}

}  // namespace

bool ChooseOneEventData::IsPlayable() const {
  // Both price lists must have an entry because their last one is looked up as size() - 1, which
  // would wrap around for an empty list.
  return !stages.empty() && std::ranges::all_of(stages, CanBePlayed) && !tryCostList.empty() &&
         !continueCostList.empty() && !commonRewardTable.rewards.empty() &&
         !uncommonRewardTable.rewards.empty() && !rareRewardTable.rewards.empty();
}

bool ChooseOneEventRetryData::TryPay() const {
  if (type == RetryType::Coin) {
    // The count is compared before anything is removed. A wallet that holds exactly the cost is
    // enough: 50 coins pay a price of 50.
    if (WumpleInventory::CoinCount() < cost) return false;
    WumpleInventory::RemoveCoins(cost, CoinEffector::FIZZOPRANKEVENT);
  } else if (type == RetryType::Berries) {
    if (WumpleInventory::WumpleBerryCount() < cost) return false;
    WumpleInventory::RemoveBerries(cost, BerryEffector::FIZZOPRANKEVENT);
  }
  return true;
}

RewardData ChooseOneEventRetryData::AsReward() const {
  // Stays without boosters for None and Video, which PayBrokenOffRun takes as nothing to pay.
  RewardData reward;
  if (type == RetryType::Coin) reward.boosters.emplace_back(BoosterType::CoinsSingle, cost, "");
  if (type == RetryType::Berries) reward.boosters.emplace_back(BoosterType::WumpleberrySingle, cost, "");
  return reward;
}

void RewardElementData::Fields(engine::Fields& f) {
  f("type", type);
  f("amount", amount);
  f("npcId", npcId);
}

void ChooseOneEventRetryData::Fields(engine::Fields& f) {
  f("type", type);
  f("cost", cost);
}

void ChooseOneEventRewardTableData::Fields(engine::Fields& f) {
  f("rewards", rewards);
}

void ChooseOneEventRewardData::Fields(engine::Fields& f) {
  f("commonPercentage", commonPercentage);
  f("uncommonPercentage", uncommonPercentage);
  f("rarePercentage", rarePercentage);
  f("multiplier", multiplier);
}

void ChooseOneEventRollData::Fields(engine::Fields& f) {
  f("freeBombRoll", freeBombRoll);
  f("wumpleDialoge", wumpleDialoge);
  f("bombPercentage", bombPercentage);
}

void ChooseOneEventStageData::Fields(engine::Fields& f) {
  f("rolls", rolls);
  f("rewardConfiguration", rewardConfiguration);
  f("commonRewardsAmount", commonRewardsAmount);
  f("nonCommonRewardAmount", nonCommonRewardAmount);
  f("rareRewardAmount", rareRewardAmount);
}

void ChooseOneEventData::Fields(engine::Fields& f) {
  f("minLevel", minLevel);
  f("stages", stages);
  f("tryCostList", tryCostList);
  f("continueCostList", continueCostList);
  f("commonRewardTable", commonRewardTable);
  f("uncommonRewardTable", uncommonRewardTable);
  f("rareRewardTable", rareRewardTable);
  f("fizzoGenericText", fizzoGenericText);
  f("wenlaGenericText", wenlaGenericText);
  f("fizzoBombText", fizzoBombText);
  f("fizzoOutText", fizzoOutText);
  f("downloadAtlas", downloadAtlas);
}

}  // namespace game
