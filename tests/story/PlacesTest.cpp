// The places of the village, for a player who goes from level to level and visits it only when led there.

#include "playerdata/saving/VuvavedSaveService.h"
#include "support/StoryTest.h"

namespace game {
namespace {

using testing::ElementsAre;

using PlacesTest = StoryTest;

TEST_F(PlacesTest, WhoAlwaysTapsNextIsLedToEachAndHearsItsStory) {
  constexpr int kLevels = 160;
  StartToPlay();
  EnterGame();
  while (LevelsWon() < kLevels)
    ASSERT_NO_FATAL_FAILURE(PlayUntil([next = LevelsWon() + 1] { return LevelsWon() >= next; }));
  EXPECT_THAT(met["gymLocation_Dialog"], ElementsAre(15));
  EXPECT_THAT(met["NewLocationPopup"], ElementsAre(49, 149));
  EXPECT_THAT(met["winterLocation_Dialog"], ElementsAre(49));
  EXPECT_THAT(met["beachLocation_Dialog"], ElementsAre(149));
  EXPECT_EQ(Record().CurrentCollectionLocationId, "beachLocation");
}

}  // namespace
}  // namespace game
