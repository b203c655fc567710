/*
 * Starts a team battle by writing it into the save record's challenge fields, and leaves the
 * question whether one is running to ChallengeManager.
 */
#include "events/teambattle/TeamBattleManager.h"

#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

ENGINE_COMPONENT(TeamBattleManager);

void TeamBattleManager::CreateInstance(VuvavedSaveService* saveService, DownloadManager*) {
  s_saveService = saveService;
  engine::NewObject<TeamBattleManager>("TeamBattleManager");
}

bool TeamBattleManager::teamBattleIsInProgress() {
  return ChallengeManager::challengeIsInProgress();
}

// Needs CreateInstance first, which sets s_saveService. Progress and the reward flag are reset so
// that nothing carries over from the challenge before.
void TeamBattleManager::SetNewChallengeData(const ChallengeModeData& data) {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.activeChallengeId = data.ID;
  record.challengeProgress = 0;
  record.challengeRewardCollected = false;
  s_saveService->Save(true);
}

}  // namespace game
