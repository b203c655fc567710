/*
 * Turns a day of the calendar into a reward for the current player. Entry does the range check for
 * the other methods, and GetReward then takes one of two paths: a chest day is drawn by
 * RewardSystemService, while any other day is built here from the table and from what the player's
 * record says is owned.
 */
#include "progression/rewards/DailyGiftRewardsDatabase.h"

#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"

namespace game {

ENGINE_DATA_ASSET(DailyGiftRewardsDatabase);

namespace {

// The result points into the offered list, so it holds only as long as that list does.
const std::string* FirstMissing(const std::vector<std::string>& offered,
                                const std::vector<std::string>& owned) {
  for (const std::string& id : offered)
    if (!Contains(owned, id)) return &id;
  return nullptr;
}

}  // namespace

void DailyRewardData::Fields(engine::Fields& f) {
  f("isChest", isChest);
  f("BoosterType", BoosterType);
  f("amount", amount);
  f("npcIds", npcIds);
  f("costumesIds", costumesIds);
}

void DailyGiftRewardsDatabase::Fields(engine::Fields& f) {
  f("m_entries", m_entries);
}

const DailyRewardData* DailyGiftRewardsDatabase::Entry(int day) const {
  return day >= 0 && day < std::ssize(m_entries) && m_entries[day] ? &*m_entries[day] : nullptr;
}

bool DailyGiftRewardsDatabase::IsChestDay(int day) const {
  return Entry(day) && Entry(day)->isChest;
}

std::optional<RewardData> DailyGiftRewardsDatabase::GetReward(int day) const {
  const DailyRewardData* entry = Entry(day);
  if (!entry) return std::nullopt;
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // Days count from 0 here but from 1 in GetBoxTypeForDay: day 6 asks for day 7.
  if (entry->isChest)
    return RewardSystemService::Instance()->GetRewardForChestType(
        record.highestLevelCompletedIndex, RewardSystemService::GetBoxTypeForDay(day + 1));

  RewardData gift;
  // Characters go before costumes, and costumes before goods. When all are owned the gift stays
  // empty; it does not fall through to the next kind.
  if (!entry->npcIds.empty()) {
    if (const std::string* id = FirstMissing(entry->npcIds, record.GetOwnedNpcs()))
      gift.boosters.emplace_back(BoosterType::NPCUnlock, 1, *id);
  } else if (!entry->costumesIds.empty()) {
    if (const std::string* id = FirstMissing(entry->costumesIds, CostumesManager::GetPlayerOwnedCostumes()))
      gift.boosters.emplace_back(BoosterType::NpcCostume, *id);
  } else {
    gift.boosters.emplace_back(entry->BoosterType, entry->amount, "");
  }
  if (gift.boosters.empty()) return std::nullopt;
  gift.Roll();
  return gift;
}

}  // namespace game
