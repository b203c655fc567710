#include "social/players/PfUserDataClass.h"

#include "online/backend/client/Backend.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

int PfUserDataClass::GetStatistic(const std::string& name) {
  auto found = Statistics->find(name);
  return found == Statistics->end() ? 0 : found->second.value;
}

void PfUserDataClass::UpdateStatistic(const std::string& name, int value) {
  online::Statistic& statistic = (*Statistics)[name];
  statistic.name = name;
  statistic.value = value;
}

int PfUserDataClass::GetPlayerLevel() {
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record())
    UpdateStatistic(PfConstants::PlayerLevelKey, record->lastLevelCompleted);
  return GetStatistic(PfConstants::PlayerLevelKey);
}

int PfUserDataClass::GetPlayerWeeklyLevel() {
  if (GetStatistic(PfConstants::WeeklyLevelIndexKey) == 0)
    UpdateStatistic(PfConstants::WeeklyLevelIndexKey, GetPlayerLevel());
  return GetStatistic(PfConstants::WeeklyLevelIndexKey);
}

std::string PfUserDataClass::GetWeeklyLeaderboardKey(bool isDebug) {
  if (isDebug) return PfConstants::DebugWeeklyLeaderboardKey;
  const int level = GetPlayerWeeklyLevel();
  if (level <= 500) return PfConstants::WeeklyLeaderboardLowKey;
  return level <= 2000 ? PfConstants::WeeklyLeaderboardMidKey : PfConstants::WeeklyLeaderboardHighKey;
}

void PfUserDataClass::SaveUserStatistics() {
  if (!*PlayerProfile) return;
  GetPlayerLevel();
  online::StatisticList list;
  for (const auto& [name, statistic] : *Statistics) list.statistics.push_back(statistic);
  online::Backend::Get().Call(online::calls::kUpdateStatistics, list);
}

bool PfUserDataClass::HasClan() {
  return *ClanData && !(*ClanData)->clanId.empty();
}

// The back-end keeps no teams yet.
void PfUserDataClass::GetClanData(const std::string&, std::function<void(ClanLookup)> callback) {
  if (callback) callback(ClanLookup::ReadFailed);
}

}  // namespace game
