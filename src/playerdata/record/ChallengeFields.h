#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Where the record has the player's part in the challenges of one kind.
struct ChallengeFields {
  std::string VuvavedPlayerData::*id;
  int VuvavedPlayerData::*progress;
  bool VuvavedPlayerData::*isCollected;
  engine::OrderedMap<std::string, int> VuvavedPlayerData::*next;
};

inline constexpr ChallengeFields kWeeklyChallenge{
    &VuvavedPlayerData::activeChallengeId, &VuvavedPlayerData::challengeProgress,
    &VuvavedPlayerData::challengeRewardCollected, &VuvavedPlayerData::nextChallengeProgress};
inline constexpr ChallengeFields kAreaChallenge{
    &VuvavedPlayerData::activeAreaChallengeId, &VuvavedPlayerData::areaChallengeProgress,
    &VuvavedPlayerData::areaChallengeRewardCollected, &VuvavedPlayerData::nextAreaChallengeProgress};

// Whether its prize was paid or missed. By its id without the number.
bool IsRoundSettled(const VuvavedPlayerData& record, std::string_view round);

// Of all rounds that the player has points in, the oldest that isn't settled is the player's. The others
// wait, ended or not. Whether the player's is another now.
bool TakeOldestChallenge(VuvavedPlayerData& record, const ChallengeFields& fields);

}  // namespace game
