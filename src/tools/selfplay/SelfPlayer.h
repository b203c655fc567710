#pragma once

#include <vector>

#include "BubbleShooterFramework/board/VectorHex.h"
#include "engine/base/Enum.h"
#include "engine/base/Ref.h"
#include "engine/data/Random.h"

namespace shooter {
class BubbleShooter;
class IBubble;
}  // namespace shooter

namespace game {

struct Habits;
class PacedDriver;

enum class PlayerSkill { beginner, fair, expert };
ENGINE_ENUM(PlayerSkill, beginner, fair, expert)

// Plays the level in the open scene with a finger of its own: looks for the shots that the launcher allows,
// weighs what they bring, aims a little off as people do, and swaps when the next bubble does more.
class SelfPlayer {
 public:
  SelfPlayer(PacedDriver& driver, shooter::BubbleShooter& level, PlayerSkill skill, std::uint64_t seed);

  struct Shot {
    int needed = 1;  // Bubbles in the queue: two for a swap, none for a super.
    int clearedWhereAimed = 0;
    int mostClearable = 0;          // By it or the next bubble, aimed best.
    bool loadedCouldClear = false;  // The loaded one alone had anything to clear.
    bool isSuper = false;
  };
  // One shot, with a swap before it if that is better. The level has to wait for the player.
  Shot Shoot();
  // Now and then takes a booster that a player could buy during a level, and may put it back.
  void TryABooster();

 private:
  // All directions that bring the bubble into one cell the same way.
  struct Way {
    shooter::VectorHex cell;
    float angle = 0;   // In degrees, from the right. The middle one.
    float spread = 0;  // To either side of it.
    bool isBanked = false;
  };

  // The best way for a bubble, and what it is worth to this player.
  struct Choice {
    float worth = 0;
    Way way;
    int clearedWhereAimed = 0;
    int mostClearable = 0;  // By any way.
  };

  std::vector<Way> FindWays() const;
  Choice Choose(const std::vector<Way>& ways, const shooter::IBubble& shot, const shooter::IBubble* next);
  // What a super that bounces hits from there on.
  std::vector<shooter::VectorHex> StruckByBounce(const Way& way) const;
  float AimErrorOf(const Way& way) const;
  // As soon as the meter is full.
  void LoadSuper();
  void Swap();
  void ShootAt(float angle);
  // Normally distributed around 0.
  float Stray(float deviation);

  PacedDriver& driver_;
  engine::Ref<shooter::BubbleShooter> level_;
  const Habits& habits_;
  engine::Random random_;
};

}  // namespace game
