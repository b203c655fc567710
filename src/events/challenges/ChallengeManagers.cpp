/*
 * Reads the player's part in Brunko's challenge and in the area challenge out of the save record,
 * and decides from it whether the reward is due. The two templates hold the rule for both; a
 * manager only hands in its own three fields of the record. No state is kept here, so the record
 * is read anew on each call.
 */
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

template <class State>
std::optional<State> SavedState(const std::string& id, int progress, bool rewardCollected) {
  // The star opens the holder and the test is for a challenge within it, so an id left in the save
  // gives no state while no challenge is loaded.
  if (id.empty() || !*State::challengeData) return std::nullopt;
  State state;
  state.challengeId = id;
  state.progress = progress;
  state.rewardCollected = rewardCollected;
  return state;
}

template <class State>
bool IsRewardDue(const std::optional<State>& state) {
  // No state means no reward, which covers a missing record as well.
  return state && State::IsOver() && !state->rewardCollected;
}

}  // namespace

std::optional<ActiveChallengeData> ChallengeManager::GetCurrentChallengeState() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return std::nullopt;
  return SavedState<ActiveChallengeData>(record->activeChallengeId, record->challengeProgress,
                                         record->challengeRewardCollected);
}

bool ChallengeManager::ShouldRewardPlayerIfChallengeComplete() {
  return IsRewardDue(GetCurrentChallengeState());
}

std::optional<ActiveAreaChallengeData> AreaChallengeManager::GetCurrentChallengeState() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return std::nullopt;
  return SavedState<ActiveAreaChallengeData>(record->activeAreaChallengeId, record->areaChallengeProgress,
                                             record->areaChallengeRewardCollected);
}

bool AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete() {
  return IsRewardDue(GetCurrentChallengeState());
}

}  // namespace game
