/*
 * Checks how progress saved for an earlier challenge round gets its full id back.
 */
#include <gtest/gtest.h>

#include "playerdata/record/ChallengeFields.h"

namespace game {
namespace {

TEST(ChallengeFieldsTest, APrizeFromBeforeTheServersFirstRoundWaitsForItsOwnServer) {
  VuvavedPlayerData record;
  record.activeAreaChallengeId = "AreaChallenge_Ice_2025-03-11T21:15:00.0000000Z_V1";
  record.nextAreaChallengeProgress["AreaChallenge_Ice_2025-03-04T21:15:00.0000000"] = 5;
  EXPECT_FALSE(TakeOldestChallenge(record, kAreaChallenge));
  // The saved round began one week before the active one, so its number is 8 - 1 = 7. Counted from
  // V1, there would be no such round.
  record.activeAreaChallengeId = "AreaChallenge_Ice_2025-03-11T21:15:00.0000000Z_V8";
  EXPECT_TRUE(TakeOldestChallenge(record, kAreaChallenge));
  EXPECT_EQ(record.activeAreaChallengeId, "AreaChallenge_Ice_2025-03-04T21:15:00.0000000Z_V7");
  EXPECT_EQ(record.areaChallengeProgress, 5);
}

}  // namespace
}  // namespace game
