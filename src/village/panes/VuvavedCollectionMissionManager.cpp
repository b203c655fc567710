/*
 * Picks the collecting step in force for a number of characters, rolls what its chest holds and
 * grants it. The intended order is to count, ask for the step, roll once, and complete the step
 * with that same reward. The player's record carries the state between calls: the id of the active
 * step and the ids of those that have paid.
 */
#include "village/panes/VuvavedCollectionMissionManager.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/StoreItemData.h"
#include "engine/files/PreferencesBatch.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"

namespace game {

ENGINE_COMPONENT(VuvavedCollectionMissionManager);
ENGINE_DATA_ASSET(WumpleCollectionMissionDataBase);

namespace {

// Amounts of zero add no entry, so an item without goods gives an empty list, which RollReward
// answers with a chest. An item with 500 coins, no berries or boosters and two characters gives
// three entries.
RewardData GoodsOf(const StoreItemData& item) {
  RewardData reward;
  if (item.coinValue > 0) reward.boosters.emplace_back(BoosterType::CoinsSingle, item.coinValue, "");
  if (item.wumpleberryValue > 0)
    reward.boosters.emplace_back(BoosterType::WumpleberrySingle, item.wumpleberryValue, "");
  for (const auto& [type, quantity] : item.boosterQuantityData)
    reward.boosters.emplace_back(type, quantity, "");
  for (const std::string& id : item.wumpleIdList) reward.boosters.emplace_back(BoosterType::NPCUnlock, 1, id);
  return reward;
}

}  // namespace

void WumpleCollectionMissionData::Fields(engine::Fields& f) {
  f("missionId", missionId);
  f("minAmount", minAmount);
  f("maxAmount", maxAmount);
  f("bundleId", bundleId);
  f("rewardChestType", rewardChestType);
}

void VuvavedCollectionMissionManager::CreateInstance() {
  engine::Instantiate(engine::Load<engine::Template>("VuvavedCollectionMissionManager"));
}

void VuvavedCollectionMissionManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("dataBase", dataBase);
}

int VuvavedCollectionMissionManager::CountCharacters() {
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // A new record places Zinnet without listing her.
  return static_cast<int>(
      std::ranges::count_if(WumpleDatabase::Instance()->GetAllVuvaved(), [&](const WumpleData& character) {
        // Either test is enough, and a character that passes both still counts once.
        return Contains(record.unlockedNPCs, character.id) || record.OwnsWumple(character.id);
      }));
}

const WumpleCollectionMissionData* VuvavedCollectionMissionManager::GetWumpleMission(int wumpleAmount) const {
  if (!dataBase || dataBase->vuvavedMissions.empty()) return nullptr;
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  const auto amount = static_cast<float>(wumpleAmount);
  const WumpleCollectionMissionData* byAmount = nullptr;
  // The remembered step wins over the one that fits the amount. With steps 0 to 5 and 5 to 10 and
  // the first one active, an amount of 5 still returns the first; once that has paid, 5 returns
  // the second, as the upper bound is excluded.
  for (const WumpleCollectionMissionData& step : dataBase->vuvavedMissions) {
    // Tested before the active id, so that a step that has paid can't be returned even if the
    // record still names it.
    if (Contains(record.wumpleCollectionMissionsCompleted, step.missionId)) continue;
    if (step.missionId == record.activeWumpleCollectionMissions) return &step;
    // The first fitting step is only noted, because the active one may come later in the list.
    if (!byAmount && step.minAmount <= amount && amount < step.maxAmount) byAmount = &step;
  }
  record.activeWumpleCollectionMissions = byAmount ? byAmount->missionId : std::string();
  return byAmount;
}

RewardData VuvavedCollectionMissionManager::RollReward(const WumpleCollectionMissionData& step) {
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  const auto roll = [&](ChestType chest) {
    return RewardSystemService::Instance()->GetRewardForChestType(record.highestLevelCompletedIndex + 1,
                                                                  chest);
  };
  const auto item = step.bundleId.empty() ? nullptr : GameConstants::GetStoreItemBundleId(step.bundleId);
  // One character that the player already owns is enough to replace the whole bundle by a rainbow
  // chest, whatever chest the step names.
  if (item && item->HasOwnedWumple(record.GetOwnedNpcs())) return roll(ChestType::Rainbow);
  // A bundle that the store doesn't know comes as an empty one.
  const RewardData goods = item ? GoodsOf(*item) : RewardData();
  return goods.boosters.empty() ? roll(step.rewardChestType) : goods;
}

void VuvavedCollectionMissionManager::Complete(const WumpleCollectionMissionData& step,
                                               const RewardData& reward) {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // Marks the step as paid and guards against a second call in one go: nothing below runs twice
  // for the same id.
  if (!AddOnce(record.wumpleCollectionMissionsCompleted, step.missionId)) return;
  // Lets the next GetWumpleMission choose by amount again.
  record.activeWumpleCollectionMissions.clear();
  {
    // The block ends the batch before the save below.
    const engine::PreferencesBatch together;
    RewardSystemService::Instance()->UpdateRewardDataInInventory(reward,
                                                                 RewardSequenceType::WUMPLECOLLECTION);
    const WumpleDatabase& table = *WumpleDatabase::Instance();
    // Characters are also added to the inventory one by one, and ids that the table doesn't know
    // are passed over.
    for (const BoosterTouple& entry : reward.boosters)
      if (entry.booster == BoosterType::NPCUnlock && table.HasWumpleData(entry.NPCID))
        record.AddNpcToInventory(entry.NPCID, table, false, kInventoryLocation, {});
  }
  VuvavedSaveService::Instance()->Save(true);
}

}  // namespace game
