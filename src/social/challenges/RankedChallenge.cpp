/*
 * Puts the area challenge and Brunko's behind one interface. ChallengeOf forwards the common
 * questions to the static members of a State and a Manager; the two final classes add the saved
 * id, the board's name and its refresh. These objects have no fields of their own, so what they
 * answer comes from the managers, the save record and the LeaderboardController. LookUpResult
 * sends the progress first and then goes on to LookUpPlayer, which asks the provider.
 */
#include "social/challenges/RankedChallenge.h"

#include <stdexcept>

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "events/boards/LeaderboardController.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

// Throws when the controller or its provider is missing, so callers can use the reference without
// a check for null.
LeaderboardController& Boards() {
  LeaderboardController* boards = LeaderboardController::Instance();
  if (!boards || !boards->LeaderboardProvider) throw std::runtime_error("There is no leaderboard provider.");
  return *boards;
}

// State answers for the definition and the clock, Manager for the reward and the progress.
// kReportedAs matters only to the analytics call.
template <class State, class Manager, Analytics::ChallengeType kReportedAs>
class ChallengeOf : public RankedChallenge {
  const ChallengeModeData* Definition() const final {
    const auto& definition = *State::challengeData;
    // The pointer leads into the static optional, so it must not be kept beyond the definition
    // held there.
    return definition ? &*definition : nullptr;
  }
  bool IsRunning() const final { return State::IsRunning(); }
  bool IsOver() const final { return State::IsOver(); }
  std::optional<engine::TimeSpan> TimeRemaining() const final { return State::timeRemaining(); }
  std::string TimeRemainingText() const final { return State::TimeRemainingText(); }
  bool IsRewardDue() const final { return Manager::ShouldRewardPlayerIfChallengeComplete(); }
  // Hands out the shared value itself: assigning to the result changes the rank for all who read
  // it.
  int& PlayerRank() const final { return *State::playerRank; }
  engine::Task<> ReportProgress() const final { return Manager::ReportProgress(); }
  void ReportEnd(const LeaderboardData& standing) const final {
    Analytics::End_Challenge(kReportedAs, standing.playerRank, standing.playerScore);
  }
};

class AreaChallenge final : public ChallengeOf<ActiveAreaChallengeData, AreaChallengeManager,
                                               Analytics::ChallengeType::AreaChallenge> {
  const std::string& SavedId() const override { return VuvavedSaveService::Record()->activeAreaChallengeId; }
  std::string BoardName() const override { return Boards().AreaBoardKey(); }
  engine::Task<> RefreshBoard() const override {
    return Boards().RefreshAreaChallengeAroundPlayer(BoardName());
  }
};

class BrunkosChallenge final
    : public ChallengeOf<ActiveChallengeData, ChallengeManager, Analytics::ChallengeType::LevelChallenge> {
  const std::string& SavedId() const override { return VuvavedSaveService::Record()->activeChallengeId; }
  std::string BoardName() const override {
    // Without a saved id, the one that goes by the date takes its place. The name ends before the
    // first underscore: "abc_12" gives "abc". An id without an underscore stays whole, since find
    // then returns npos.
    const std::string id = SavedId().empty() ? Boards().GetBrunkoChallengeByDate() : SavedId();
    return id.substr(0, id.find('_'));
  }
  engine::Task<> RefreshBoard() const override {
    return Boards().RefreshBrunkoChallengeAroundPlayer(BoardName());
  }
};

}  // namespace

const RankedChallenge& RankedChallenge::Area() {
  // Made at the first call and kept until the program ends, so callers may hold on to the
  // reference.
  static const AreaChallenge challenge;
  return challenge;
}

const RankedChallenge& RankedChallenge::Brunko() {
  static const BrunkosChallenge challenge;
  return challenge;
}

bool RankedChallenge::AreBoardsOn() {
  return RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableNewLeaderboards);
}

std::string RankedChallenge::EndedText() {
  // With "Ended", "m" and "s" for the three texts this gives "Ended 0m 0s".
  return Localization::GetText("EndedBChallenge") + " 0" + Localization::GetText("MinutesAbbreviation") +
         " 0" + Localization::GetText("SecondsAbbreviation");
}

// The id comes by value, since the coroutine needs it after the first wait, when the caller's
// string may be gone.
engine::Task<std::optional<LeaderboardData>> RankedChallenge::LookUpResult(std::string playerId) const {
  co_await ReportProgress();
  co_return co_await LookUpPlayer(playerId);
}

engine::Task<std::optional<LeaderboardData>> RankedChallenge::LookUpPlayer(std::string playerId) const {
  // The flag can be on without a provider. That is not "no entry", which would cost the prize.
  if (!Boards().Initialized) throw std::runtime_error("The leaderboards have no provider");
  // The provider is asked by board and version; playerId is only copied into the result.
  const auto entry = co_await Boards().LeaderboardProvider->GetPlayerScore(
      BoardName(), LeaderboardController::VersionOf(SavedId()));
  if (!entry) co_return std::nullopt;
  co_return LeaderboardData{.playerId = playerId, .playerRank = entry->rank, .playerScore = entry->score};
}

}  // namespace game
