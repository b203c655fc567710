#pragma once

#include <string>

#include "tools/selfplay/SelfPlayer.h"

namespace game {

struct PlayedGame;

// How a level goes, by many quick games.
struct LevelFigures {
  // From the seed on.
  static LevelFigures Measure(const std::string& file, int games, int firstSeed,
                              PlayerSkill player = PlayerSkill::fair);

  std::string ToText() const;
  static LevelFigures FromText(const std::string& text);
  void Add(const PlayedGame& game);

  double WinRate() const;       // In percent, like the next.
  double UselessShare() const;  // Of all shots.
  double UselessShareAtFirst() const;
  double ShareLedBySupers() const;  // Of the games with a super, those in which no other ball did more.
  double Turns() const;             // That a game takes.

  // Whether it is won as often as its text says: but for a part of that rate, and for what chance makes of so
  // few games.
  bool KeepsItsWord() const;
  bool HasTooManyUseless() const;
  bool HasWeakSupers() const;

  int games = 0;
  int won = 0;
  int target = 0;  // The win rate in the level's text.
  int shots = 0;   // That the level gives.
  int turns = 0;   // Of all games, like the next.
  int uselessShots = 0;
  int uselessInARow = 0;   // The most in any game.
  int uselessAtFirst = 0;  // Of the first two bubbles of each game.
  int withSupers = 0;      // Games, like the next.
  int ledBySupers = 0;
};

}  // namespace game
