#pragma once

#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "engine/canvas/RecyclingList.h"
#include "engine/routines/Task.h"
#include "social/challenges/RankedChallenge.h"

namespace game {

// The list in a challenge's popup. It has a slot for each of the first 200 ranks, of which those around the
// player get filled, and one more for a player who stands below them all.
class ChallengeBoard : public engine::Component {
 public:
  static constexpr int kRankedSlots = 200;

  struct Standings {
    std::optional<LeaderboardData> own;  // None without a score.
    std::vector<LeaderboardData> rows;   // Around the player, who is among them; else the top ones.
  };

  // Nothing when the board can't be read.
  static engine::Task<std::optional<Standings>> ReadStandings(const RankedChallenge& challenge,
                                                              std::string playerId);
  static bool IsRowOf(const LeaderboardData& row, const std::string& playerId);

  // Once for each InitializeLeaderboard that isn't abandoned: whether the board could be read.
  engine::Event<bool> PlayerScoresRetrievedEvent;

  // Abandons an earlier call, as does switching the board off.
  void InitializeLeaderboard(const std::string& playerId);
  static engine::Task<std::vector<LeaderboardData>> RequestTopPlayers(std::string boardName);
  // The two steps after which the slots are shown.
  void HandleRankCallbackForUser(bool success, const LeaderboardData& own);
  void HandleReceivedTopPlayers(bool success, const std::vector<LeaderboardData>& rows);
  void DataUpdated();

  const RankedChallenge& Challenge() const { return challenge_; }

  void Fields(engine::Fields& f) override;

 protected:
  explicit ChallengeBoard(const RankedChallenge& challenge) : challenge_(challenge) {}

  virtual bool IsSwitchedOn() const { return RankedChallenge::AreBoardsOn(); }
  void OnCreate() override;

 private:
  engine::Routine Fetch();
  void EndWithoutRows(bool success);
  int FirstSlotInView() const;
  void ShowSlots();

  const RankedChallenge& challenge_;
  engine::Ref<engine::GameObject> m_loadingPanelObject;
  engine::Ref<engine::RecyclingList> m_loopScrollRect;
  engine::Ref<engine::GameObject> emptyNote_;
  std::shared_ptr<engine::Template> row_;
  float rowHeight_ = 0;

  std::string currentPlayerId;
  bool m_isExpired = true;
  std::vector<ChallengeSlot> slots_{kRankedSlots + 1};
  std::optional<engine::ArraySource<ChallengeSlot>> m_loopScrollRectArraySource;
  int m_dataUpdateIndex = 0;
  int m_currentPlayerRank = -1;
};

class AreaChallengeLeaderboard : public ChallengeBoard {
 public:
  using AreaItemData = ChallengeSlot;
  // For sorting: the best rank first.
  static constexpr auto AreaItemDataComparator = CompareRanks<AreaItemData>;

  AreaChallengeLeaderboard() : ChallengeBoard(RankedChallenge::Area()) {}
};

class BrunkosChallengeLeaderboard : public ChallengeBoard {
 public:
  using BrunkoItemData = ChallengeSlot;

  BrunkosChallengeLeaderboard() : ChallengeBoard(RankedChallenge::Brunko()) {}
};

}  // namespace game
