/*
 * Plays generated levels by itself and checks before each shot that the bubbles rest while nobody
 * touches the screen. Each turn notes the places, lets some frames go by, compares, shoots, and
 * waits until the next shot is possible or the game is over.
 */
#include "rules/AimingTest.h"
#include "tools/selfplay/MixedLevel.h"
#include "tools/selfplay/PacedDriver.h"
#include "tools/selfplay/SelfPlayer.h"

namespace game {
namespace {

class StillBoardTest : public AimingTest {
 protected:
  std::map<const shooter::IBubble*, Vec2> Places() const {
    std::map<const shooter::IBubble*, Vec2> places;
    for (const shooter::IBubble* bubble : shooter_->Board->Cells())
      places[bubble] = bubble->GetGameObject().transform.Position();
    return places;
  }
};

// Whatever its kind: the line would jump under a still finger.
TEST_F(StillBoardTest, NoBubbleMovesWhileThePlayerAims) {
  for (int seed = 1; seed <= 10; ++seed) {
    Begin(MixedLevelText(seed));
    PacedDriver paced(driver_);
    SelfPlayer player(paced, *shooter_, PlayerSkill::fair, static_cast<std::uint64_t>(seed));
    bool isOver = false;
    // Begin opens a new scene for each seed, so the handler is added to the new shooter every
    // time.
    shooter_->GameOverEvent.Add(shooter_, [&](bool) { isOver = true; });
    const auto mayShoot = [&] {
      return shooter_->InputEnabled() && !shooter_->GetBubbleLauncher()->IsShooting() &&
             !shooter_->GetBubbleQueue()->IsAnimating();
    };
    for (int turn = 1; turn <= 15 && !isOver; ++turn) {
      const auto places = Places();
      driver_.Frames(20);
      // A bubble that has appeared since fails the check just like one that moved by 0.02 or more.
      // One that has vanished is not noticed.
      for (const auto& [bubble, place] : Places()) {
        const auto before = places.find(bubble);
        ASSERT_TRUE(before != places.end() && (place - before->second).Length() < 0.02f)
            << bubble->GetGameObject().Name() << " in turn " << turn << " of level " << seed;
      }
      player.Shoot();
      // A finished game brings no further turn, so its end must stop the wait too.
      driver_.WaitUntil(
          "the next turn", [&] { return isOver || mayShoot(); }, 60);
    }
  }
}

}  // namespace
}  // namespace game
