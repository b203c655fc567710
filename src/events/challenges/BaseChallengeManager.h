#pragma once

#include <optional>
#include <string>

#include "content/tables/ContentTable.h"
#include "engine/objects/Component.h"
#include "engine/routines/Task.h"
#include "events/challenges/ActiveChallenge.h"
#include "events/challenges/ChallengeModeDatabase.h"
#include "foundation/services/Singleton.h"
#include "playerdata/record/ChallengeFields.h"

namespace game {

class VuvavedDynamoDB;

// What Brunko's challenge and that of an area have in common. The record names the player's challenge, and
// keeps it until it is over and its prize is collected; only then does the next one take its place. A
// challenge is one round of a board on the server, and its id is "<key>_<reset time>Z_V<version>".
template <class Manager, class Definition, class Table>
class BaseChallengeManager : public engine::Component, public Singleton<Manager> {
 public:
  using State = ActiveChallenge<Definition>;

  // Signs in, asks the board for its round, and finds the player's challenge. Never fails.
  engine::Task<> InitInstance();
  bool HasSearched() const { return KnowsRound() || BoardInQuestion().empty(); }
  // Without the new leaderboards: takes the downloaded table, and keeps it fresh.
  void StartInstance();

  // Starts the challenge that is due, if the player is free for it. Returns at once.
  static void CheckWhichChallengeIsActive();
  static bool challengeIsInProgress() { return State::IsRunning(); }
  static bool IsChallengeInProgress(const Definition& data) {
    return TimeUntil(data.parsedEndTime) > engine::TimeSpan();
  }
  // Makes the player's challenge the current one. Nothing for a player who has none.
  static std::optional<State> GetCurrentChallengeState();
  void SetNewChallengeData(const Definition& data);
  // After a won level.
  static void SaveChallengeProgress(const State& data);
  // The board has as many points as the record, on whichever device they were won. What doesn't arrive goes
  // with the next sync. Returns at once.
  static void SendProgress();
  // The same for so many points at least, and fails when the board can't have got all.
  static engine::Task<> ReportProgress(int least = 1);
  // Never while the time or the board's round is unknown.
  static bool ShouldRewardPlayerIfChallengeComplete();
  static int GetNumberOfCrownsBasedOnRank(int rank);

  // From the table.
  std::optional<Definition> GetChallengeModeData(const std::string& challengeId) const;
  void LoadJSON(const std::string& localPath) { table_.LoadFromJsonFile(localPath); }
  // Null without one.
  static VuvavedDynamoDB* DynamoDB();

 protected:
  explicit BaseChallengeManager(const ChallengeFields& fields);
  static void Create(const std::string& name, DownloadManager* downloads);
  static bool AreBoardsOn();
  // "AreaChallenge_Ice" of "AreaChallenge_Ice_2027-03-02T21:15:00.0000000Z_V8".
  static std::string KeyOf(const std::string& challengeId);

  // The board of a challenge, by its id or its key.
  virtual std::string BoardOf(const std::string& challengeId) const = 0;
  // An entry of the built-in list, in the round that is known.
  virtual std::optional<Definition> FromList(const std::string& key) const = 0;
  // The key of the entry that is meant for the player now.
  virtual std::string DueKey() const = 0;
  virtual bool IsOpenToPlayer(const Definition& challenge) const = 0;
  // What CheckWhichChallengeIsActive starts.
  virtual engine::Task<> Check() = 0;
  virtual void OnRoundRead() {}
  virtual void OnTableDownloaded() {}
  // For the developers' log.
  virtual void Note(const std::string&) const {}

  std::string& SavedId() const;
  // Has no challenge, or has collected its prize.
  bool IsPlayerFree() const;
  // What was known of the same board stays when it doesn't answer.
  engine::Task<> ReadRound();
  // Of the board that matters now: that of the player's challenge, or of the next one for a free player.
  bool KnowsRound() const;
  static ChallengeRound LastRound() {
    return Manager::Instance() ? Manager::Instance()->round_ : ChallengeRound();
  }
  // Whether a challenge is running for the player's level, be it the player's own or not.
  bool StartDueChallenge();
  // The same, and fetches the rank in a challenge that is over.
  void Choose();

  ContentTable<Table> table_;
  engine::Ref<DownloadManager> downloads_;
  // Empty until a board has told both its reset and its version.
  ChallengeRound round_;

 private:
  std::string BoardInQuestion() const;
  std::optional<Definition> SavedDefinition() const;
  engine::Task<> FetchRank();

  const ChallengeFields& fields_;
};

}  // namespace game
