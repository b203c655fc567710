/*
 * Picks the zone challenge that suits the player's level and answers what the calendar and the
 * advice ask about it. The base class does the searching, joining and reporting; the overrides
 * here tell it which board, list entry and level band apply. Check uses the round already known,
 * then reads it again and chooses once more, and OnRoundRead may rewrite the saved id in between.
 */
#include "events/challenges/AreaChallengeManager.h"

#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "events/boards/LeaderboardController.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

constexpr char KEY_FIRSTTIME_LEADERBOARDOPEN[] = "KEY_FIRSTTIME_AREA_LEADERBOARDOPEN";

// The preference that says whether the advice was shown; empty unless a challenge of the player's runs.
std::string AdviceKey() {
  const auto state = AreaChallengeManager::GetCurrentChallengeState();
  // The state must be fetched first: that makes the saved challenge the current one, whose time
  // challengeIsInProgress then looks at.
  if (!state || !AreaChallengeManager::challengeIsInProgress()) return {};
  return KEY_FIRSTTIME_LEADERBOARDOPEN + state->challengeId;
}

}  // namespace

ENGINE_COMPONENT(AreaChallengeManager);

AreaChallengeManager::AreaChallengeManager() : BaseChallengeManager(kAreaChallenge) {}

void AreaChallengeManager::CreateInstance(DownloadManager* downloads) {
  Create("AreaChallengeManager", downloads);
}

bool AreaChallengeManager::IsChallengeUnlocked(int currentLevel, const AreaChallengeModeData& data) {
  if (currentLevel <= 0 || currentLevel < data.minLevelToApply) return false;
  // Both ends of the band count: with 20 to 40, levels 20 and 40 are in and 41 is out.
  if (data.maxLevelToApply != IChallenge::kNoLimit && data.maxLevelToApply < currentLevel) return false;
  return currentLevel < MaxPlayableLevel::MaxLevelNumber();
}

AreaChallengeModeData AreaChallengeManager::GetChallengeModeDataBaseByDay(int days) {
  // With the boards on, the day makes no difference.
  if (AreBoardsOn()) return GetNextAreaChallengeModeData();
  if (!Instance() || !Instance()->table_) return {};
  return Instance()->table_->GetNextAreaChallengeModeData(days);
}

AreaChallengeModeData AreaChallengeManager::GetNextAreaChallengeModeData() {
  if (*State::challengeData) return **State::challengeData;
  if (!Instance()) return {};
  return Instance()->FromList(Instance()->DueKey()).value_or(AreaChallengeModeData());
}

bool AreaChallengeManager::IsFirstTimeOnAreaChallenge() {
  const std::string key = AdviceKey();
  return !key.empty() && SecurePlayerPrefs::GetInt(key) == 0;
}

void AreaChallengeManager::SetFirstTimeChallengeShowed() {
  const std::string key = AdviceKey();
  if (key.empty()) return;
  SecurePlayerPrefs::SetInt(key, 1);
  SecurePlayerPrefs::Save();
}

std::string AreaChallengeManager::BoardOf(const std::string& challengeId) const {
  return KeyOf(challengeId);
}

std::optional<AreaChallengeModeData> AreaChallengeManager::FromList(const std::string& key) const {
  const AreaChallengeData* entry = LeaderboardController::Instance()->areaChallengeList->GetChallenge(key);
  if (!entry) return std::nullopt;
  return AreaChallengeModeData::ParseAreaChallengeData(*entry, round_);
}

std::string AreaChallengeManager::DueKey() const {
  return LeaderboardController::Instance()->GetAreaChallengeZoneByPlayerLevel();
}

bool AreaChallengeManager::IsOpenToPlayer(const AreaChallengeModeData& challenge) const {
  // The index counts from zero, and the next level is one further: with index 9, level 10 is
  // beaten and 11 is asked about.
  return IsChallengeUnlocked(VuvavedSaveService::Record()->highestLevelCompletedIndex + 2, challenge);
}

// The village goes on without waiting, so what is known already is used at once.
engine::Task<> AreaChallengeManager::Check() {
  StartDueChallenge();
  co_await ReadRound();
  Choose();
}

// An id from before they named their round goes on in the present one.
void AreaChallengeManager::OnRoundRead() {
  if (IsPlayerFree() || SavedId().find("Z_V") != std::string::npos) return;
  // The player isn't free here, so the round just read is that of the saved challenge's own board,
  // and the entry found gets its new id from it.
  if (const auto challenge = FromList(KeyOf(SavedId()))) UpdateChallengeId(*challenge);
}

void AreaChallengeManager::UpdateChallengeId(const AreaChallengeModeData& data) {
  // Only the id changes; progress and the prize flag stay, whereas SetNewChallengeData would set
  // them anew.
  SavedId() = data.ID;
  VuvavedSaveService::Instance()->Save(true);
}

}  // namespace game
