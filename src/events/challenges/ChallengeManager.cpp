/*
 * Runs Brunko's challenge for players who have no levels left, with the kind taken from the
 * calendar. Check first tries the round that is known, asks the server only when that won't do,
 * and leaves prize and rank to Choose in the base class. OnTableDownloaded belongs to the way
 * without the boards and notes the table's state in the record.
 */
#include "events/challenges/ChallengeManager.h"

#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "events/boards/LeaderboardController.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

bool HasBeatenEveryLevel() {
  // The index counts from zero: with 100 levels the last one has index 99, and 99 + 1 >= 100
  // holds.
  return VuvavedSaveService::Record()->highestLevelCompletedIndex + 1 >= MaxPlayableLevel::MaxLevelNumber();
}

}  // namespace

ENGINE_COMPONENT(ChallengeManager);

ChallengeManager::ChallengeManager() : BaseChallengeManager(kBrunkosChallenge) {}

void ChallengeManager::CreateInstance(DownloadManager* downloads) {
  Create("ChallengeManager", downloads);
}

ChallengeModeData ChallengeManager::GetChallengeModeDataBaseByDay(int days) {
  if (!Instance() || !Instance()->table_) return {};
  return Instance()->table_->GetNextChallengeModeData(days);
}

std::string ChallengeManager::BoardOf(const std::string& challengeId) const {
  // Cuts at the first underscore, so the kinds share one board: "BrunkosChallenge_Super" gives
  // "BrunkosChallenge".
  return challengeId.substr(0, challengeId.find('_'));
}

std::optional<ChallengeModeData> ChallengeManager::FromList(const std::string& key) const {
  const BrunkoChallengeData* entry =
      LeaderboardController::Instance()->brunkoChallengeList->GetChallenge(key);
  if (!entry) return std::nullopt;
  return ChallengeModeData::ParseChallengeData(*entry, round_);
}

std::string ChallengeManager::DueKey() const {
  return LeaderboardController::Instance()->GetBrunkoChallengeByDate();
}

bool ChallengeManager::IsOpenToPlayer(const ChallengeModeData&) const {
  return HasBeatenEveryLevel();
}

// The round that the title has read serves until the player needs the next one.
engine::Task<> ChallengeManager::Check() {
  const bool isRunning = StartDueChallenge();
  // A free player with levels left can't join, so the board isn't asked. Who still has a challenge
  // goes on, to get its prize.
  if (!HasBeatenEveryLevel() && IsPlayerFree()) co_return;
  // A free player for whom nothing runs needs the next round, so even a known one is read again.
  if (!KnowsRound() || (IsPlayerFree() && !isRunning)) co_await ReadRound();
  Choose();
}

// For support: which table this player has.
void ChallengeManager::OnTableDownloaded() {
  const std::string file = ChallengeModeDatabase::DEFAULT_JSON_FILENAME;
  const std::vector<ChallengeModeData> challenges = table_->GetChallenges();
  // The parts are split by semicolons; the last is the id of the table's final challenge, and
  // stays empty for an empty table, where back() would have no element.
  VuvavedSaveService::Record()->brunkosChallengeLog =
      (downloads_->IsDownloadedAndUpToDate(file) ? "True;" : "False;") +
      downloads_->GetTimeFileTimestamp(file) + ";" + (challenges.empty() ? "" : challenges.back().ID);
  VuvavedSaveService::Instance()->Save(false);
}

void ChallengeManager::Note(const std::string& line) const {
  LogIt::Dromik(line, this);
}

}  // namespace game
