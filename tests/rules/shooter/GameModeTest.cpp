/*
 * Pins down that boss modes are matched by exact spelling: a change of case or one trailing space
 * is enough to miss.
 */
#include <gtest/gtest.h>

#include "BubbleShooterFramework/data/GameMode.h"

namespace game {
namespace {

TEST(GameModeTest, KnowsBossModesByTheirExactName) {
  for (std::string_view name : {"BossOnly", "BossWithNpc", "BossMorvath", "BossProwlix", "BossQuibb"})
    EXPECT_TRUE(IsBossGameMode(name)) << name;
  for (std::string_view name : {"PopBubbles", "RescueWumple", "bossonly", "BossOnly ", "3", ""})
    EXPECT_FALSE(IsBossGameMode(name)) << name;
}

}  // namespace
}  // namespace game
