/*
 * Connects the challenges' boards to the provider that the remote configuration names, and caches
 * what is read. Init picks the provider once the game's constants have loaded; until then the
 * public calls that need one return early. Refreshes fill one map with rows around the player or
 * from the top, and another with the podium, and the getters look there by board key. Keys and
 * versions are cut from the challenge ids in the saved player record; without an active area
 * challenge the key follows from the player's level.
 */
#include "events/boards/LeaderboardController.h"

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/ILeaderboard.h"
#include "content/constants/ConfigData.h"
#include "content/constants/GameConstants.h"
#include "engine/objects/Time.h"
#include "events/boards/PfLeaderboard.h"
#include "events/boards/VezLeaderboard.h"
#include "foundation/services/ServerTime.h"
#include "foundation/services/ServiceLocator.h"
#include "online/GameServices.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Task;

constexpr double kConfigurationWait = 10;  // Seconds.
constexpr int kTopRows = 20;
constexpr int kPodiumRows = 3;
// In a challenge's id, after the date and before the number of its week.
constexpr std::string_view kRoundMark = "Z_V";

const VuvavedPlayerData& Record() {
  return VuvavedSaveService::Instance()->playerData;
}

bool IsConfigured() {
  return RemoteConfigController::Instance() && RemoteConfigController::Instance()->IsInitialized();
}

// Null when the configuration isn't ready, the switch is off, or the configured provider is
// neither of the two below.
ILeaderboardProvider* ConfiguredProvider() {
  if (!IsConfigured() || !RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableNewLeaderboards))
    return nullptr;
  switch (RemoteConfigController::Instance()->GetConfigData().leaderboardProvider) {
    case LeaderboardProviders::VEZ:
      return &LeaderboardProviderModule::Get<VezLeaderboard>();
    case LeaderboardProviders::PlayFab:
      return &LeaderboardProviderModule::Get<PfLeaderboard>();
    default:
      return nullptr;
  }
}

std::optional<PlayerLeaderboardEntry> RowAt(const LeaderboardController::Rows& rows, int index) {
  if (index < 0 || index >= std::ssize(rows)) return std::nullopt;
  return rows[index];
}

}  // namespace

ENGINE_COMPONENT(LeaderboardController);

void LeaderboardController::OnCreate() {
  areaChallengeList = QzScriptableObject::Get<AreaChallengeListWrapper>();
  brunkoChallengeList = QzScriptableObject::Get<BrunkoChallengeListWrapper>();
  areaChallengeList->Init();
  brunkoChallengeList->Init();
  // Whatever else is on the object stays.
  if (Instance()) return engine::Destroy(this);
  BecomeInstance();
  GameConstants::ConstantsLoadedEvent.Add(this, [this] { Init(); });
}

Task<> LeaderboardController::Init() {
  const double end = engine::Time::Real() + kConfigurationWait;
  while (!IsConfigured() && engine::Time::Real() < end) co_await engine::NextFrame();
  // If the wait has timed out this is null, so a late configuration ends like a switched-off one.
  ILeaderboardProvider* provider = ConfiguredProvider();
  Initialized = provider != nullptr;
  if (provider) {
    LeaderboardProvider = provider;
    // Rows from an earlier Init may have come from another provider.
    leaderboardScores.clear();
    leaderboardScoresPage.clear();
  }
  // Set with no suspension after Initialized turns true, because AddScore tests only that flag
  // before it dereferences this pointer.
  _leaderboardService = &ServiceLocator::Instance().GetService<ILeaderboard>();
}

// --- challenges and their boards ---

std::optional<DateTime> LeaderboardController::ResetIn(const std::string& challengeId) {
  // In "a_b_<time>Z_V12" the text before the mark is "a_b_<time>", and what follows its last
  // underscore is the time. The mark has swallowed the Z, so it is put back before parsing. With
  // no underscore left, npos + 1 wraps to 0 and the whole text is parsed.
  const std::size_t mark = challengeId.find(kRoundMark);
  if (mark == std::string::npos) return std::nullopt;
  const std::string id = challengeId.substr(0, mark);
  return DateTime::Parse(id.substr(id.rfind('_') + 1) + "Z", engine::Zone::Utc);
}

std::string LeaderboardController::VersionOf(const std::string& challengeId) {
  const std::size_t mark = challengeId.find(kRoundMark);
  if (mark == std::string::npos) return "";
  // "a_b_<time>Z_V12" gives "12". PfLeaderboard takes this as a whole number and throws if other
  // characters follow the digits.
  return challengeId.substr(mark + kRoundMark.size());
}

// A zone's name has one "_" of its own.
std::string LeaderboardController::AreaBoardKey() {
  const std::string& id = Record().activeAreaChallengeId;
  if (id.empty()) return GetAreaChallengeZoneByPlayerLevel();
  // Cuts at the second underscore, so "a_b_<time>Z_V12" gives "a_b". An id with fewer than two is
  // used whole.
  return id.substr(0, id.find('_', id.find('_') + 1));
}

Task<> LeaderboardController::AddScore(std::string leaderboard, int score) {
  if (CheckLeaderboardService()) co_return;
  co_await LeaderboardProvider->AddScore(leaderboard, score);
  // A failed send throws at the co_await above, so the team gets no points that the board hasn't
  // taken.
  if (score > 0) PfUserDataClass::AddPoints(*_leaderboardService, score);
}

Task<> LeaderboardController::RaiseScore(std::string leaderboard, std::string versionId, int total) {
  if (CheckLeaderboardService()) co_return;
  const int forTeam = co_await LeaderboardProvider->RaiseScore(leaderboard, versionId, total);
  if (forTeam > 0) PfUserDataClass::AddPoints(*_leaderboardService, forTeam);
}

Task<std::optional<std::string>> LeaderboardController::GetChallengeLeaderboardVersion(
    std::string challengeId) {
  if (challengeId.empty() || !LeaderboardProvider) co_return std::nullopt;
  co_return co_await LeaderboardProvider->GetLastLeaderboardVersion(challengeId);
}

Task<engine::DateTime> LeaderboardController::GetLeaderboardReset(std::string leaderboard) {
  if (!LeaderboardProvider) co_return engine::DateTime();
  co_return co_await LeaderboardProvider->GetNextLeaderboardReset(leaderboard);
}

// --- refreshing ---

Task<> LeaderboardController::KeepTopRows(std::string key) {
  PlayerLeaderboardScoresPage page = co_await RefreshChallengeAroundPlayer(key);
  // A page that was read but is empty still replaces the old rows, as on a board without scores.
  if (!page.hasFailed) leaderboardScores[key] = {.entries = std::move(page.entries)};
}

// What is missing above a player near the top is made up for below.
Task<> LeaderboardController::KeepRowsAround(std::string key, int rank) {
  // With a limit of 7, half is 3. At rank 10, 3 rows are asked for on each side, 7 with the
  // player's own. At rank 2 only 1 row exists above, so 7 - 2 = 5 are asked for, and 1 + 1 + 5 is
  // 7 again.
  const int half = limitAroundPlayer / 2;
  std::optional<PlayerLeaderboardScores> rows = co_await LeaderboardProvider->GetLeaderboardAroundPlayer(
      key, rank > half ? half : limitAroundPlayer - rank);
  // The player's own row is among them, unless the read has failed.
  if (rows && !rows->entries.empty()) leaderboardScores[key] = std::move(*rows);
}

// The name passed in serves the score lookup; the rows are read from and kept under AreaBoardKey,
// where the area's getters look.
Task<> LeaderboardController::RefreshAreaChallengeAroundPlayer(std::string leaderboard) {
  if (!LeaderboardProvider) co_return;
  // A failed score read throws here, before any rows change, so it isn't mistaken for a player
  // without a score.
  const std::optional<PlayerLeaderboardEntry> own =
      co_await LeaderboardProvider->GetPlayerScore(leaderboard, VersionOf(Record().activeAreaChallengeId));
  co_await (own ? KeepRowsAround(AreaBoardKey(), own->rank) : KeepTopRows(AreaBoardKey()));
}

Task<> LeaderboardController::RefreshBrunkoChallengeAroundPlayer(std::string leaderboard) {
  if (!LeaderboardProvider) co_return;
  const std::optional<PlayerLeaderboardEntry> own =
      co_await LeaderboardProvider->GetPlayerScore(leaderboard, VersionOf(Record().activeChallengeId));
  if (!own) co_return co_await KeepTopRows(leaderboard);
  // Covers only the rows around the player; a failed score read still reaches the caller.
  try {
    co_await KeepRowsAround(leaderboard, own->rank);
  } catch (const std::exception&) {
    // The rows of the last refresh are better than none.
  }
}

Task<bool> LeaderboardController::GetScoresAroundPlayer(std::string leaderboard) {
  if (CheckLeaderboardService()) co_return false;
  co_await RefreshAreaChallengeAroundPlayer(leaderboard);
  co_return true;
}

Task<bool> LeaderboardController::LoadLeaderboardScores(std::string leaderboard) {
  return GetScoresAroundPlayer(std::move(leaderboard));
}

Task<> LeaderboardController::RefreshPodium() {
  if (!LeaderboardProvider) co_return;
  // Fixed before the wait: the active challenge may change during the read, and the page must be
  // kept under the board it came from.
  const std::string key = AreaBoardKey();
  PlayerLeaderboardScoresPage page = co_await LeaderboardProvider->GetPaginatedScores(key, 0, kPodiumRows);
  if (!page.hasFailed) leaderboardScoresPage[key] = std::move(page);
}

Task<PlayerLeaderboardScoresPage> LeaderboardController::RefreshChallengeAroundPlayer(
    std::string leaderboard) {
  if (!LeaderboardProvider) co_return PlayerLeaderboardScoresPage();
  co_return co_await LeaderboardProvider->GetScores(leaderboard, 0, kTopRows);
}

// --- what is kept ---

std::optional<LeaderboardController::Rows> LeaderboardController::KeptRows(const std::string& key) const {
  const auto kept = leaderboardScores.find(key);
  if (kept == leaderboardScores.end()) return std::nullopt;
  return kept->second.entries;
}

Task<std::optional<LeaderboardController::Rows>> LeaderboardController::GetLeaderboard(
    std::string leaderboard) {
  // A kept board without rows still counts as present and isn't read again.
  if (!leaderboardScores.contains(leaderboard)) co_await GetScoresAroundPlayer(leaderboard);
  co_return KeptRows(leaderboard);
}

Task<std::optional<std::string>> LeaderboardController::GetPlayerNameScore() {
  try {
    const Rows rows = (co_await GetLeaderboard(AreaBoardKey())).value_or(Rows());
    // Rows around the player carry the id that their provider knows the player by.
    const std::string playerId = online::GameServices::Instance().PlayerId();
    // PfLeaderboard doesn't fill isPlayer, so its rows are matched by id.
    for (const PlayerLeaderboardEntry& row : rows)
      if (row.isPlayer || row.playerID == VuvavedSaveService::Instance()->playFabId ||
          row.playerID == playerId)
        co_return row.playerName;
  } catch (const std::exception&) {
    // The podium does without a name.
  }
  co_return std::nullopt;
}

std::optional<PlayerLeaderboardEntry> LeaderboardController::GetEntryAroundPlayer(int index) {
  // The index counts from the first kept row, not from the top of the board: with 3 rows above a
  // player at rank 10, index 0 is rank 7.
  return RowAt(KeptRows(AreaBoardKey()).value_or(Rows()), index);
}

std::optional<PlayerLeaderboardEntry> LeaderboardController::GetPodiumEntry(int index) {
  return RowAt(GetPodiumEntries(), index);
}

LeaderboardController::Rows LeaderboardController::GetPodiumEntries() {
  const auto kept = leaderboardScoresPage.find(AreaBoardKey());
  return kept == leaderboardScoresPage.end() ? Rows() : kept->second.entries;
}

// --- the challenge that is meant for the player ---

const AreaChallengeData* LeaderboardController::GetChallengeByPlayerLevel() {
  return areaChallengeList->GetAreaChallengeByLevel(Record().lastLevelCompleted);
}

std::string LeaderboardController::GetAreaChallengeZoneByPlayerLevel() {
  const AreaChallengeData* challenge = GetChallengeByPlayerLevel();
  return challenge ? challenge->zone : "";
}

std::string LeaderboardController::GetChallengeBlurbIdByPlayerLevel() {
  const AreaChallengeData* challenge = GetChallengeByPlayerLevel();
  return challenge ? challenge->blurbId : "";
}

EventMissionType LeaderboardController::GetChallengeMissionTypeByPlayerLevel() {
  const AreaChallengeData* challenge = GetChallengeByPlayerLevel();
  return challenge ? challenge->missionType : EventMissionType();
}

unsigned LeaderboardController::GetChallengeRewardPoolByPlayerLevel() {
  const AreaChallengeData* challenge = GetChallengeByPlayerLevel();
  return challenge ? challenge->rewardPool : 0;
}

std::string LeaderboardController::GetBrunkoChallengeByDate() {
  // The date is taken from ServerTime but in local time, so the challenge changes with the
  // player's own day.
  return BrunkoChallengeListWrapper::GetBrunkoChallengeByDate(ServerTime::Now().ToLocal());
}

std::string LeaderboardController::GetBrunkoChallengeZoneByPlayerLevel() {
  const BrunkoChallengeData* challenge = brunkoChallengeList->GetChallenge(GetBrunkoChallengeByDate());
  return challenge ? challenge->challengeId : "";
}

}  // namespace game
