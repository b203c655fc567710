#pragma once

#include <string>
#include <vector>

#include "events/challenges/ChallengeLists.h"
#include "events/schedule/EventDates.h"

namespace game {

// The final ranks `from` to `to`, both included, earn so many crowns.
struct RewardDataForCrowns {
  int from = 0;
  int to = 0;
  int amount = 0;

  void Fields(engine::Fields& f);
};

// What a challenge's board says of the round that is running on it.
struct ChallengeRound {
  std::string board;
  engine::DateTime nextReset;
  std::string version;
};

// What defines one of Brunko's challenges: a row of a table, or an entry of the built-in list in one round.
struct ChallengeModeData {
  static ChallengeModeData ParseChallengeData(const BrunkoChallengeData& entry, const ChallengeRound& round);

  int CrownsFor(int rank) const;
  void Fields(engine::Fields& f);

  std::string ID;
  bool drawer = false;  // Only for the tables' editor, as is superSelect.
  std::string startDateTime = kUnsetEventDate;
  std::string endDateTime = kUnsetEventDate;
  engine::DateTime parsedStartTime;
  engine::DateTime parsedEndTime;
  std::string blurbId;  // The text of its objective.
  int numberOfPlayersToGetCrown = 100;
  EventMissionType missionType = EventMissionType::PopBubbles;
  // Those that count; without any, all do.
  std::vector<shooter::BubbleColorMask> color;
  std::vector<std::string> superType;
  std::vector<int> superSelect;
  std::vector<RewardDataForCrowns> rewards;
  std::string MinVersion = "0.0.0";
};

// The same for the challenge of a zone, which is open to a band of levels.
struct AreaChallengeModeData : ChallengeModeData {
  static AreaChallengeModeData ParseAreaChallengeData(const AreaChallengeData& entry,
                                                      const ChallengeRound& round);

  void Fields(engine::Fields& f);

  int minLevelToApply = 50;
  int maxLevelToApply = IChallenge::kNoLimit;
  AreaChallengeZone zone = AreaChallengeZone::Default;
  // Of the reward table, for players outside the best ranks. Those of the three tiers follow it.
  int rewardPool = 0;
};

}  // namespace game
