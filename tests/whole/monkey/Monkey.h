#pragma once

#include <deque>
#include <initializer_list>
#include <span>
#include <string>
#include <vector>

#include "engine/data/Random.h"
#include "support/StoryTest.h"
#include "whole/monkey/Receipts.h"
#include "whole/monkey/SeededChance.h"
#include "whole/monkey/Targets.h"

namespace game {

// A player without a plan. All that he does follows from a seed.
//
// MONKEY_SEED names another seed than the usual ones, or a row of them (100-199), and MONKEY_TRACE has every
// move told as it is made.
class Monkey : private SeededChance, public StoryTest {
 public:
  static std::vector<int> Seeds(std::vector<int> usual);

 protected:
  struct Habit {
    int weight;
    void (Monkey::*move)();
  };

  explicit Monkey(int seed);

  static int NumberIn(const char* variable, int otherwise);
  static std::string Scene();
  // By a popup, or a form of the platform's.
  static bool IsCovered();

  void BeginAt(int level);
  // One of them, and what follows from it for a moment or two.
  void Move(std::span<const Habit> habits);
  // With a sound line, but without a restart.
  bool GoHome();
  // One step of the way there: what looks like a way out, and anything else where that doesn't help.
  void StepTowardsHome();
  void Reopen();

  bool OneIn(int n) { return dice_.Int(0, n) == 0; }
  template <class List>
  auto AnyOf(const List& list) {
    return list[dice_.Int(0, static_cast<int>(std::size(list)))];
  }

  // --- habits ---

  void TapTarget();
  void TapTwice();
  void TapAnywhere();
  void TapHand();
  void Drag();
  void BackKey();
  void Idle();
  void SwitchAway();
  void ChangeLine();
  void JumpClock();
  void KillNow();
  void KillWhileSaving();

  // --- what was done ---

  void Note(const std::string& what);
  // With a picture of where they led.
  std::string LastMoves();

  Receipts receipts;
  int moves = 0;
  // Of all that was done and where: two runs that agree in it went the same way.
  std::size_t fingerprint = 0;

 private:
  engine::Vec2 Anywhere();
  engine::TimeSpan AnyTime();
  void Tap(const Target& target);
  static bool IsHome();
  bool VillageAnswers();

  int seed_;
  engine::Random dice_;
  std::deque<std::string> lastMoves_;
};

}  // namespace game
