#pragma once

#include "engine/objects/Component.h"
#include "engine/routines/Task.h"
#include "events/challenges/ChallengeManager.h"
#include "foundation/services/Singleton.h"

namespace game {

class DownloadManager;
class VuvavedSaveService;

// The team battle runs while Brunko's challenge does, and shares its place in the record. It has no table,
// no score of its own and no prize.
class TeamBattleManager : public engine::Component, public Singleton<TeamBattleManager> {
 public:
  static void CreateInstance(VuvavedSaveService* saveService, DownloadManager* downloadManager);
  static engine::Task<> InitInstance() { co_return; }

  static bool teamBattleIsInProgress();
  static void SetNewChallengeData(const ChallengeModeData& data);
  static void SaveChallengeProgress(const ActiveChallengeData&) {}
  static bool ShouldRewardPlayerIfTeamBattleComplete() { return false; }

 protected:
  void OnCreate() override { BecomeInstance(); }

 private:
  static inline engine::Ref<VuvavedSaveService> s_saveService;
};

}  // namespace game
