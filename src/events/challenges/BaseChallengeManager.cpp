/*
 * Keeps the player's record, the current challenge and the server's board in step, for both kinds
 * of challenge. ReadRound asks the board for its reset and version, StartDueChallenge uses them to
 * join a free player to the entry that is due, and Choose then looks for a prize and fetches the
 * rank. Won levels come in through SaveChallengeProgress and go on to the board through
 * ReportProgress. Without the boards, a content table supplies the challenges instead. The record
 * may change during a co_await, so ReadRound and FetchRank compare again what they read before
 * one.
 */
#include "events/challenges/BaseChallengeManager.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/cloud/RecordSync.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "content/constants/ConfigData.h"
#include "events/boards/LeaderboardController.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "online/GameServices.h"
#include "playerdata/record/Books.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Task;

VuvavedPlayerData& Record() {
  return *VuvavedSaveService::Record();
}

// The title has tried before, but the network may have come only since.
Task<> EnsureAuthentication() {
  online::GameServices& services = online::GameServices::Instance();
  const bool isSignedIn = !services.PlayerId().empty();
  LogIt::Log("CHALLENGE", isSignedIn ? "Game services: signed in" : "Game services: not signed in yet");
  if (isSignedIn) co_return;
  // An error of the game services is only logged, so that InitInstance goes on to the table or the
  // board without a sign-in.
  try {
    co_await services.Initialize(QzScriptableObject::Get<EnvironmentSelection>()->GetCurrentEnvironment());
    LogIt::Log("CHALLENGE", "Game services: initialized");
    co_await services.SignInAnonymously();
    LogIt::Log("CHALLENGE", "Signed in! PlayerID: " + services.PlayerId());
  } catch (const online::GameServicesError& error) {
    LogIt::Error("CHALLENGE", std::string("VEZ AUTH ERROR: ") + error.what());
  }
}

// Takes the whole task, so that callers can leave it running: a report that fails costs a warning,
// and the points go with a later one.
Task<> LogFailure(Task<> report) {
  try {
    co_await report;
  } catch (const std::exception& failure) {
    LogIt::Warn("ChallengeManager", std::string("The board doesn't have all points yet: ") + failure.what());
  }
}

template <class Table>
Table ParseTable(std::string_view text, ContentFile::Origin origin) {
  Table table = ContentTable<Table>::ParseJson(text, origin);
  table.ParseDates();
  return table;
}

}  // namespace

// --- starting ---

template <class M, class D, class T>
BaseChallengeManager<M, D, T>::BaseChallengeManager(const ChallengeFields& fields)
    : table_({.fileName = T::DEFAULT_JSON_FILENAME, .builtIn = T::kBuiltIn, .protection = Protection::Plain},
             ParseTable<T>),
      fields_(fields) {}

template <class M, class D, class T>
void BaseChallengeManager<M, D, T>::Create(const std::string& name, DownloadManager* downloads) {
  BaseChallengeManager& manager = engine::NewObject<M>(name);
  manager.downloads_ = downloads;
  manager.BecomeInstance();
  RecordSync::Synced.Add(&SendProgress);
}

template <class M, class D, class T>
Task<> BaseChallengeManager<M, D, T>::InitInstance() {
  co_await EnsureAuthentication();
  if (!AreBoardsOn()) {
    if (!table_) table_.LoadBuiltIn();
    co_return;
  }
  co_await ReadRound();
  Choose();
}

template <class M, class D, class T>
void BaseChallengeManager<M, D, T>::StartInstance() {
  if (AreBoardsOn()) return;
  table_.LoadedEvent.AddIfNew(this, &BaseChallengeManager::OnTableDownloaded);
  table_.LoadDownloaded(downloads_.Get());
  table_.KeepFresh(downloads_.Get());
}

template <class M, class D, class T>
bool BaseChallengeManager<M, D, T>::AreBoardsOn() {
  return RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableNewLeaderboards);
}

// --- which challenge is the player's ---

template <class M, class D, class T>
std::string BaseChallengeManager<M, D, T>::KeyOf(const std::string& challengeId) {
  // Cuts before the second underscore: in "AreaChallenge_Ice_2027-03-02..." the two stand at 13
  // and 17, so 17 characters remain. A text with one underscore or none comes back whole, since
  // find then ends at npos; that is why a key can be passed as well as an id.
  return challengeId.substr(0, challengeId.find('_', challengeId.find('_') + 1));
}

template <class M, class D, class T>
std::string& BaseChallengeManager<M, D, T>::SavedId() const {
  return Record().*fields_.id;
}

template <class M, class D, class T>
bool BaseChallengeManager<M, D, T>::IsPlayerFree() const {
  return SavedId().empty() || Record().*fields_.isCollected;
}

template <class M, class D, class T>
std::string BaseChallengeManager<M, D, T>::BoardInQuestion() const {
  return BoardOf(IsPlayerFree() ? DueKey() : SavedId());
}

template <class M, class D, class T>
bool BaseChallengeManager<M, D, T>::KnowsRound() const {
  // A round of another board doesn't count: once the prize is collected, BoardInQuestion may name
  // the next zone's board, and round_ is of no use until ReadRound has run.
  return !round_.board.empty() && round_.board == BoardInQuestion();
}

template <class M, class D, class T>
Task<> BaseChallengeManager<M, D, T>::ReadRound() {
  const std::string board = BoardInQuestion();
  if (board.empty()) co_return;
  // In this order: should the board reset in between, the round is over at once and nobody joins it.
  const DateTime nextReset = co_await LeaderboardController::Instance()->GetLeaderboardReset(board);
  if (!nextReset) co_return;
  const auto version = co_await LeaderboardController::Instance()->GetChallengeLeaderboardVersion(board);
  // A prize may have been collected meanwhile, and another board asked.
  if (!version || board != BoardInQuestion()) co_return;
  // The three parts are replaced together, and only after both answers, so a board never gets
  // another one's version.
  round_ = {board, nextReset, *version};
  OnRoundRead();
}

template <class M, class D, class T>
void BaseChallengeManager<M, D, T>::CheckWhichChallengeIsActive() {
  BaseChallengeManager* self = M::Instance();
  if (self && VuvavedSaveService::Record() && AreBoardsOn()) self->Check();
}

template <class M, class D, class T>
bool BaseChallengeManager<M, D, T>::StartDueChallenge() {
  if (!KnowsRound()) return false;
  const std::optional<D> due = FromList(DueKey());
  if (!due || !IsOpenToPlayer(*due) || !IsChallengeInProgress(*due)) return false;
  // A challenge whose prize was collected in this very round isn't begun again: the ids match, and
  // a restart would clear the collected flag and let the prize be paid twice. A player still bound
  // to an older challenge keeps it, yet the result is true.
  if (IsPlayerFree() && SavedId() != due->ID) SetNewChallengeData(*due);
  return true;
}

template <class M, class D, class T>
void BaseChallengeManager<M, D, T>::Choose() {
  // This comes before the look for a prize, which makes the saved challenge the current one; a
  // free player must have joined the new one by then.
  const bool isRunning = StartDueChallenge();
  if (isRunning) Note("Found challenge which is active :" + DueKey());
  const bool isPrizeDue = ShouldRewardPlayerIfChallengeComplete();
  // The rank is wanted for a prize that is due, or when nothing runs for the player's level. The
  // task isn't awaited, so FetchRank has to catch its own failures.
  if (KnowsRound() && !IsPlayerFree() && (isPrizeDue || !isRunning)) FetchRank();
}

template <class M, class D, class T>
void BaseChallengeManager<M, D, T>::SetNewChallengeData(const D& data) {
  // Done before the id changes, while the record still pairs the old id with its own progress.
  // SumOf then reads the book for the new id.
  WriteBook(Record());
  SavedId() = data.ID;
  // Another device may have begun it.
  Record().*fields_.progress = SumOf(Record().book, ProgressIn(data.ID));
  Record().*fields_.isCollected = false;
  State::SetCurrent(data);
  *State::playerRank = 0;
  VuvavedSaveService::Instance()->Save(true);
}

template <class M, class D, class T>
Task<> BaseChallengeManager<M, D, T>::FetchRank() {
  ILeaderboardProvider* provider = LeaderboardController::Instance()->LeaderboardProvider;
  // These are copies, since SavedId is a reference into the record, which may name another
  // challenge by the time the rank arrives.
  const std::string id = SavedId(), version = LeaderboardController::VersionOf(id);
  if (!provider) co_return;
  if (version.empty()) co_return LogIt::Log(this, "Error fetching player rank: no version in " + id);
  try {
    Note("Getting rank for the player:" + Record().playerId);
    // The points go first, so that the rank can take them in. If they can't be delivered, the
    // exception skips the request and the old rank stays.
    co_await ReportProgress();
    const int rank = co_await provider->GetPlayerRank(BoardOf(id), version);
    Note("GetPlayerRank data:" + std::to_string(rank));
    if (id == SavedId()) *State::playerRank = rank;
  } catch (const std::exception& failure) {
    LogIt::Log(this, std::string("Error fetching player rank: ") + failure.what());
  }
}

// --- the player's part ---

template <class M, class D, class T>
std::optional<D> BaseChallengeManager<M, D, T>::GetChallengeModeData(const std::string& challengeId) const {
  if (!table_) LogIt::Warn(this, "Challenge mode database is not found.");
  const D* challenge = table_ ? table_->GetChallengeInfo(challengeId) : nullptr;
  return challenge ? std::optional(*challenge) : std::nullopt;
}

template <class M, class D, class T>
std::optional<D> BaseChallengeManager<M, D, T>::SavedDefinition() const {
  const std::string& id = SavedId();
  if (!AreBoardsOn()) return GetChallengeModeData(id);
  std::optional<D> challenge = FromList(KeyOf(id));
  // FromList works with the round last read, but the saved challenge may belong to an earlier one.
  // Its own id tells when it ends: one with "2027-03-02T21:15:00" and version 8 is over at that
  // time, even if the board has moved on to version 9.
  if (challenge) challenge->parsedEndTime = LeaderboardController::ResetIn(id).value_or(DateTime());
  return challenge;
}

template <class M, class D, class T>
auto BaseChallengeManager<M, D, T>::GetCurrentChallengeState() -> std::optional<State> {
  const BaseChallengeManager* self = M::Instance();
  if (!self || !VuvavedSaveService::Record() || self->SavedId().empty()) return std::nullopt;
  std::optional<D> challenge = self->SavedDefinition();
  if (!challenge) {
    LogIt::Log(self, "Challenge Mode " + self->SavedId() + " not found.");
    return std::nullopt;
  }
  // A getter with a lasting effect: the static time and mission checks of State work on the
  // definition that is set here.
  State::SetCurrent(std::move(*challenge));
  return State{self->SavedId(), Record().*self->fields_.progress, Record().*self->fields_.isCollected};
}

template <class M, class D, class T>
void BaseChallengeManager<M, D, T>::SaveChallengeProgress(const State& data) {
  const BaseChallengeManager* self = M::Instance();
  // A level may outlast the change to the next challenge. Bringing the old one back would pay it twice.
  if (!self || self->IsPlayerFree() || self->SavedId() != data.challengeId) return;
  Record().*self->fields_.progress = data.progress;
  // Who has won a level without points has a place too.
  LogFailure(ReportProgress(0));
  VuvavedSaveService::Instance()->Save(true);
}

template <class M, class D, class T>
void BaseChallengeManager<M, D, T>::SendProgress() {
  const BaseChallengeManager* self = M::Instance();
  if (self && VuvavedSaveService::Record()) LogFailure(ReportProgress());
}

template <class M, class D, class T>
Task<> BaseChallengeManager<M, D, T>::ReportProgress(int least) {
  const BaseChallengeManager* self = M::Instance();
  if (self->IsPlayerFree() || LeaderboardController::Instance()->CheckLeaderboardService()) co_return;
  const std::string id = self->SavedId();
  // With 0 points and a least of 0, a running challenge is reported, as 0 < 0 is false. Once it is
  // over the bar is 1, and 0 < 1 ends the report here.
  const int progress = Record().*self->fields_.progress;
  // Who has no points by the end has taken no part.
  if (progress < (ShouldRewardPlayerIfChallengeComplete() ? 1 : least)) co_return;
  co_await LeaderboardController::Instance()->RaiseScore(self->BoardOf(id),
                                                         LeaderboardController::VersionOf(id), progress);
}

template <class M, class D, class T>
bool BaseChallengeManager<M, D, T>::ShouldRewardPlayerIfChallengeComplete() {
  const std::optional<State> state = GetCurrentChallengeState();
  const BaseChallengeManager* self = M::Instance();
  if (state) self->Note("currentChallengeData: " + state->ToString());
  return state && !state->rewardCollected && State::IsOver();
}

template <class M, class D, class T>
int BaseChallengeManager<M, D, T>::GetNumberOfCrownsBasedOnRank(int rank) {
  // A running challenge has a definition to ask; without one the dereference would fail, so the
  // answer is 0 crowns.
  return challengeIsInProgress() ? (*State::challengeData)->CrownsFor(rank) : 0;
}

template <class M, class D, class T>
VuvavedDynamoDB* BaseChallengeManager<M, D, T>::DynamoDB() {
  return VuvavedDynamoDB::Instance();
}

// The template bodies live in this source file, so each manager has to be instantiated here; a
// further one without its line wouldn't link.
template class BaseChallengeManager<ChallengeManager, ChallengeModeData, ChallengeModeDatabase>;
template class BaseChallengeManager<AreaChallengeManager, AreaChallengeModeData, AreaChallengeModeDatabase>;

}  // namespace game
