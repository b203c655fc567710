/*
 * Describes a challenge's fields by pointers to members, so that one function can work on either
 * kind by applying them to a record.
 */
#pragma once

#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

// Where the record has the player's part in the challenges of one kind.
struct ChallengeFields {
  std::string VuvavedPlayerData::*id;
  int VuvavedPlayerData::*progress;
  bool VuvavedPlayerData::*isCollected;
};

// The pointers of one constant have to belong together, or the points of one challenge would be
// read under the id of another.
inline constexpr ChallengeFields kBrunkosChallenge{&VuvavedPlayerData::activeChallengeId,
                                                   &VuvavedPlayerData::challengeProgress,
                                                   &VuvavedPlayerData::challengeRewardCollected};
inline constexpr ChallengeFields kAreaChallenge{&VuvavedPlayerData::activeAreaChallengeId,
                                                &VuvavedPlayerData::areaChallengeProgress,
                                                &VuvavedPlayerData::areaChallengeRewardCollected};

}  // namespace game
