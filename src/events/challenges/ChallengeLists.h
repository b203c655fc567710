#pragma once

#include <string>
#include <vector>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "content/constants/ChallengeList.h"
#include "engine/data/DateTime.h"

namespace shooter {
class IBubble;
}

namespace game {

// What counts as progress in a live event.
enum class EventMissionType { PopBubbles, UseSuper, WinLevels, RescuePombles, BeatBoss };
ENGINE_ENUM(EventMissionType, PopBubbles, UseSuper, WinLevels, RescuePombles, BeatBoss)

// The points that a popped or dropped bubble, or a super, brings where those that are wanted count. Without
// any, all do.
int PointsFor(const shooter::IBubble& bubble, const std::vector<shooter::BubbleColorMask>& wanted);
int PointsFor(const std::string& super, const std::vector<std::string>& wanted);

enum class AreaChallengeZone { Default, Village, Jungle, Theater, Beach, Desert, Ice, Space, Forest };
ENGINE_ENUM(AreaChallengeZone, Default, Village, Jungle, Theater, Beach, Desert, Ice, Space, Forest)

// An entry of the challenge lists that the game brings along.
class IChallenge {
 public:
  static constexpr int kNoLimit = -1;

  virtual ~IChallenge() = default;

  // The key under which a list finds it.
  virtual const std::string& GetChallengeZone() const = 0;
  virtual int GetChallengeMinLevel() const = 0;
  virtual int GetChallengeMaxLevel() const = 0;
  virtual const std::string& GetChallengeMinVersion() const = 0;
  virtual EventMissionType GetChallengeMissionType() const = 0;
  virtual unsigned GetChallengeRewardPool() const = 0;
  virtual const std::string& GetChallengeBlurbId() const = 0;
};

// One kind of Brunko's challenge.
struct BrunkoChallengeData : BaseData, IChallenge {
  std::string challengeId;
  std::string minVersion;
  EventMissionType missionType = EventMissionType::PopBubbles;
  std::string blurbId;
  std::vector<shooter::BubbleColorMask> color;  // Those that count; without any, all do.

  const std::string& GetChallengeZone() const override { return challengeId; }
  int GetChallengeMinLevel() const override { return kNoLimit; }
  int GetChallengeMaxLevel() const override { return kNoLimit; }
  const std::string& GetChallengeMinVersion() const override { return minVersion; }
  EventMissionType GetChallengeMissionType() const override { return missionType; }
  unsigned GetChallengeRewardPool() const override { return 0; }
  const std::string& GetChallengeBlurbId() const override { return blurbId; }
  const std::vector<shooter::BubbleColorMask>& GetColor() const { return color; }

  void Fields(engine::Fields& f);
};

// The challenge of one zone of the map, for the players of a band of levels.
struct AreaChallengeData : BaseData, IChallenge {
  std::string zone;  // "AreaChallenge_" and an AreaChallengeZone; also the name of its board.
  int minLevel = 0;
  int maxLevel = kNoLimit;
  std::string minVersion;
  EventMissionType missionType = EventMissionType::PopBubbles;
  unsigned rewardPool = 0;  // For players outside the best ranks. Those of the three tiers follow it.
  std::string blurbId;

  const std::string& GetChallengeZone() const override { return zone; }
  int GetChallengeMinLevel() const override { return minLevel; }
  int GetChallengeMaxLevel() const override { return maxLevel; }
  const std::string& GetChallengeMinVersion() const override { return minVersion; }
  EventMissionType GetChallengeMissionType() const override { return missionType; }
  unsigned GetChallengeRewardPool() const override { return rewardPool; }
  const std::string& GetChallengeBlurbId() const override { return blurbId; }

  void Fields(engine::Fields& f);
};

class BrunkoChallengeListWrapper : public ChallengeList<BrunkoChallengeData> {
 public:
  // The kinds take turns: the next one comes each Tuesday night, and with each month.
  static std::string GetBrunkoChallengeByDate(engine::DateTime date);
  // Those of the date's month that are over by then.
  static int CountTuesdays(engine::DateTime date);
};

class AreaChallengeListWrapper : public ChallengeList<AreaChallengeData> {};

}  // namespace game
