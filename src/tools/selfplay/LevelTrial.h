#pragma once

#include <optional>
#include <string>
#include <vector>

#include "tools/levels/ChosenLevel.h"
#include "tools/selfplay/SelfPlayer.h"
#include "tools/selfplay/TurnClock.h"

namespace game {

// How a game went.
struct PlayedGame {
  bool isWon = false;
  int shotsLeft = 0;
  int turns = 0;
  int shotsNeeded = 0;  // The fewest with which it would have gone the same way.
  double seconds = 0;   // On the player's clock.
  // Shots for which neither the loaded nor the next bubble had anything to clear.
  int uselessShots = 0;
  int uselessInARow = 0;   // The most.
  int uselessAtFirst = 0;  // Of the first two bubbles, as they come: those with nothing to clear.
  // The most bubbles that one super would have cleared where it was aimed, or one other ball.
  int mostByASuper = 0;
  int mostByAnother = 0;
  // One for each shot but the last; none of a quick game.
  std::vector<Wait> waits;

  friend bool operator==(const PlayedGame&, const PlayedGame&) = default;
};

// All: boosters before and during the level, and a second chance.
enum class Help { none, all };

// Plays a level from its start to its end, in simulated time; the same seed gives the same game. Throws
// std::runtime_error, which tells the level, the seed and how far the game was, when the game hangs, logs an
// error or loses a bubble.
PlayedGame PlayGame(const std::string& level, int seed, PlayerSkill skill, Help help = Help::none);

// Plays one level again and again for nothing but the outcome, without help: in long frames, with no search
// for lost bubbles, and only until the game is decided. Throws as PlayGame does.
class QuickGames {
 public:
  explicit QuickGames(const std::string& level) : name_(level), level_(level) {}

  // With the level's own count of shots, unless another is given.
  PlayedGame Play(int seed, std::optional<int> shots = {}, PlayerSkill skill = PlayerSkill::fair) const;

 private:
  std::string name_;
  ChosenLevel level_;
};

// Plays so many games of each level, from the seed on, and prints how they went. Levels are files or numbers,
// and "1-20" are several.
void PlayLevels(const std::string& levels, int games, int firstSeed, PlayerSkill skill);

// Plays a game with all help on the mixed level of each seed, and prints those that go wrong; a single game
// with its level's text. Throws std::runtime_error at the end if there were any.
void PlayMixedLevels(int games, int firstSeed, PlayerSkill skill);

}  // namespace game
