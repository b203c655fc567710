/*
 * Registers the list of challenges as a data asset and binds the fields of its entries by name.
 */
#include "social/challenges/ChallengeConfigList.h"

namespace game {

ENGINE_DATA_ASSET(ChallengeConfigList);

void ChallengeConfig::Fields(engine::Fields& f) {
  BaseData::Fields(f);
  f("ChallengeName", ChallengeName);
  f("isChallengeActive", isChallengeActive);
  f("isFriendChallenge", isFriendChallenge);
  f("challengeLevels", challengeLevels);
}

}  // namespace game
