/*
 * Plays games of a level in simulated time, with a SelfPlayer at the launcher. A Trial is one
 * game: its members take over clock, log and driver, then Play opens the scene and takes turns
 * between waiting until the level is ready and shooting. Full games are also searched for
 * misplaced and leftover bubbles, quick ones only watched for errors in the log. Whatever goes
 * wrong is thrown, and PlayChosenLevel adds the level, the seed and the state of the game to it.
 */
#include "tools/selfplay/LevelTrial.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>
#include <vector>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "foundation/pool/IPoolable.h"
#include "foundation/pool/PoolManager.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/creatures/ButterflyBubble.h"
#include "rules/creatures/GhostBubble.h"
#include "rules/shooter/SegmentedBubbleShooter.h"
#include "tools/selfplay/MixedLevel.h"
#include "tools/selfplay/PacedDriver.h"
#include "tools/selfplay/StoppedClock.h"

namespace game {

using engine::Log;
using shooter::BubbleShooter;
using shooter::IBubble;

namespace {

// Takes errors from the log as long as it lives, and lets nothing of it through.
class ErrorWatch {
 public:
  // SetSink gives back the sink it replaces, which the destructor puts in place again. The new one
  // writes to error_, which is declared before before_ and so exists by then.
  ErrorWatch()
      : before_(Log::SetSink([this](engine::LogLevel level, std::string_view text) {
          // Only the first error is kept.
          if (level == engine::LogLevel::Error && error_.empty()) error_ = text;
        })) {}
  // The sink holds the address of this very object, and a copy would also restore the old sink a
  // second time.
  ErrorWatch(const ErrorWatch&) = delete;
  ~ErrorWatch() { Log::SetSink(before_); }

  // Throws from the trial's own steps, not from the middle of whatever code logged the error.
  void Check() const {
    if (!error_.empty()) throw std::runtime_error("the log has an error: " + error_);
  }

 private:
  std::string error_;
  Log::Sink before_;
};

struct Terms {
  int seed;
  PlayerSkill skill = PlayerSkill::fair;
  Help help = Help::none;
  bool isQuick = false;
  std::optional<int> shots = {};
};

class Trial {
 public:
  // The driver is built from the parameter, because terms_ is declared after it and isn't set yet.
  explicit Trial(const Terms& terms)
      : clock_(terms.seed), driver_(terms.isQuick ? kLongFrame : engine::Driver::kFrame), terms_(terms) {}
  Trial(const Trial&) = delete;
  // The choice lives outside of the trial and would otherwise reach the next game.
  ~Trial() { StartBoosters::Clear(); }

  PlayedGame Play() {
    driver_.Open("VuvavedGameplay");
    // The condition itself stores the level it finds, so level_ is set once the wait is over.
    driver_.WaitUntil("the level is there",
                      [this] { return bool(level_ = engine::FindFirst<BubbleShooter>()); });
    // A win is certain some time before its celebration ends.
    level_->GameOverEvent.Add(level_.Get(), [this](bool) { isOver_ = true; });
    if (terms_.isQuick) level_->WinEventStart.Add(level_.Get(), [this] { isOver_ = true; });
    if (terms_.shots) level_->GetBubbleQueue()->SetBubbleCount(*terms_.shots);
    // Read after the count may have been replaced, so that shots spent are counted from what this
    // game really starts with.
    shots_ = ShotsLeft();
    SelfPlayer player(driver_, *level_, terms_.skill, terms_.seed);
    if (terms_.help == Help::all) ChooseStartBoosters();
    PlayTurns(player);
    if (terms_.help == Help::all && !level_->IsGameWon()) {
      // The lost first part has set this; left so, WaitForTurn would answer at once that the game
      // is over.
      isOver_ = false;
      level_->SecondChance();
      PlayTurns(player);
    }
    game_.isWon = level_->IsGameWon();
    game_.shotsLeft = ShotsLeft();
    game_.turns = level_->TurnCount;
    game_.seconds = engine::Time::Real();
    game_.waits = turnClock_.Waits();
    // A quick game has had its log checked in each WaitForTurn and skips the searches below.
    if (terms_.isQuick) return game_;
    // Leaves time for bubbles still on their way out, which the next check no longer excuses.
    driver_.Wait(3);
    CheckBubbles(false);
    CheckWhatStays();
    // Comes after the change of scene, so that errors logged while the level is taken down count
    // too.
    errors_.Check();
    return game_;
  }

  std::string State() const {
    // Asked for after a failure, which may come before the level is found.
    if (!level_) return "outside of the level";
    return "turn " + std::to_string(level_->TurnCount) + ", \"" + Step() + "\"";
  }

 private:
  // Games are won as often with it as at 60 frames a second.
  static constexpr float kLongFrame = 1.0f / 5;

  int ShotsLeft() const { return level_->GetBubbleQueue()->BubbleCount(); }
  std::string Step() const { return level_->Object().Get<engine::StateGraph>()->CurrentState(); }

  // Once the level has taken what was chosen from the inventory, for this player has none.
  void ChooseStartBoosters() {
    driver_.WaitUntil("the level has begun", [this] { return Step() == "Level comes in"; });
    using enum BoosterType;
    engine::Random random(terms_.seed);
    // One draw for each booster, so a seed always chooses the same ones; another order in the list
    // would change the games of known seeds.
    for (BoosterType booster : {MoreBubbles, QueueExtend, SuperFill, StarShower})
      StartBoosters::Set(booster, random.Double() < 0.5);
  }

  void PlayTurns(SelfPlayer& player) {
    constexpr int kMostTurns = 1000, kFirstTurns = 2;
    constexpr double kLook = 0.7;
    for (int turn = 1; WaitForTurn(); ++turn) {
      if (level_->TurnCount > kMostTurns) throw std::runtime_error("the game doesn't end");
      if (!terms_.isQuick) {
        CheckBubbles(true);
        // People look first, and what still falls fills the super's meter meanwhile.
        driver_.Wait(kLook);
        CheckCells();
      }
      if (terms_.help == Help::all) player.TryABooster();
      SelfPlayer::Shot shot;
      // Not by the count of shots, which a super leaves as it was.
      for (int tries = 0; level_->InputEnabled() && !level_->GetBubbleLauncher()->IsShooting(); ++tries) {
        // Ten calls of Shoot have then left the launcher at rest with the input still open.
        if (tries == 10) throw std::runtime_error("no shot leaves the launcher");
        // Some bubbles give shots back, so the last turn needn't be the one that is shortest of them.
        const int spent = shots_ - ShotsLeft();
        shot = player.Shoot();
        // With 30 shots at the start and 22 left, 8 are spent, and a shot that needs 1 makes it 9.
        // If bubbles give shots back later, the spent count falls but the maximum stays.
        game_.shotsNeeded = std::max(game_.shotsNeeded, spent + shot.needed);
      }
      // A shot that could clear something ends the row: useless, useless, useful, useless counts
      // 1, 2, 0, 1, and the game's longest row is 2.
      uselessNow_ = shot.mostClearable > 0 ? 0 : uselessNow_ + 1;
      game_.uselessShots += shot.mostClearable == 0;
      int& most = shot.isSuper ? game_.mostByASuper : game_.mostByAnother;
      most = std::max(most, shot.clearedWhereAimed);
      game_.uselessAtFirst += turn <= kFirstTurns && !shot.loadedCouldClear;
      game_.uselessInARow = std::max(game_.uselessInARow, uselessNow_);
    }
  }

  // False when the game is over.
  bool WaitForTurn() {
    constexpr double kLongestTurn = 60;
    driver_.WaitUntil(
        "the turn is over",
        [this] {
          // Noted within the condition, so that the clock sees the level each time it is tested.
          // Quick games note nothing, and their waits stay empty.
          if (!terms_.isQuick) turnClock_.Note(*level_);
          return isOver_ || (level_->InputEnabled() && !level_->GetBubbleLauncher()->IsShooting() &&
                             !level_->GetBubbleQueue()->IsAnimating());
        },
        kLongestTurn);
    // Before the answer, so that an error which came with the end of the game isn't passed over.
    errors_.Check();
    return !isOver_;
  }

  // What a ghost hides or a butterfly sits on is off the grid.
  bool IsHeldByAnother(const IBubble& bubble) const {
    const shooter::IBoard& board = *level_->Board;
    // A ghost or butterfly in the same cell isn't enough: it has to hold this very bubble. Empty
    // cells do no harm, since the cast of a null pointer is null.
    const auto* ghost = dynamic_cast<GhostBubble*>(board.GetCell(bubble.Position(), GhostBubble::GhostLayer));
    const auto* butterfly = dynamic_cast<ButterflyBubble*>(board.GetCell(bubble.Position(), 0));
    return (ghost && ghost->AffectedBubble() == &bubble) ||
           (butterfly && butterfly->AffectedBubble() == &bubble);
  }

  // Each has to be where somebody looks after it.
  void CheckBubbles(bool mayBeLeaving) const {
    // There is none before the first bubble.
    const auto* pool = engine::FindFirst<shooter::PoolManager>();
    const std::vector<IBubble*> queued = level_->GetBubbleQueue()->Bubbles();
    for (const IBubble* bubble : engine::FindAll<IBubble>(engine::Inactive::Include)) {
      const engine::GameObject& object = bubble->GetGameObject();
      // Compares the bubble itself, so one that still names a cell now taken by another doesn't
      // pass as being on the board.
      const bool isOnBoard = level_->Board->GetCell(bubble->Position(), bubble->Layer()) == bubble;
      const bool isLeaving = mayBeLeaving && object.IsActive() && bubble->IsLeaving();
      const bool isStored = pool && object.IsBelow(pool->Object());
      if (isOnBoard || IsHeldByAnother(*bubble) || isLeaving || isStored ||
          std::ranges::count(queued, bubble) > 0)
        continue;
      // The last place to look. For another kind of shooter the cast gives null, and the bubble
      // counts as lost.
      const auto* segmented = dynamic_cast<const shooter::SegmentedBubbleShooter*>(level_.Get());
      if (segmented && segmented->IsWaiting(bubble)) continue;
      throw std::runtime_error("a bubble is left behind: " + object.Name());
    }
  }

  // Whatever has moved stands in its cell, whole, when the player has looked.
  void CheckCells() const {
    constexpr float kNear = 0.01f, kWhole = 0.75f;  // What a lily pad carries is drawn smaller.
    for (const IBubble* bubble : shooter::BoardSnapshot(*level_->Board)) {
      if (bubble->IsLeaving()) continue;
      const engine::Transform& place = bubble->GetGameObject().transform;
      const engine::GameObject* art = bubble->BubbleArt();
      const engine::Vec2 cell = level_->Board->GetLocalPosition(bubble->Position());
      // The object has to be at almost full size, its art only above kWhole; without art the
      // object alone decides.
      const bool isWhole = place.LocalScale().x > 0.99f && (!art || art->transform.LocalScale().x > kWhole);
      if ((engine::Vec2(place.LocalPosition()) - cell).Length() > kNear || !isWhole)
        throw std::runtime_error("a bubble isn't whole in its cell: " + bubble->GetGameObject().Name());
    }
  }

  // Nothing of a level outlives it.
  void CheckWhatStays() {
    // Another scene takes the place of the level's, and any poolable still found, active or not,
    // has to be one that says it persists.
    driver_.Open("EmptyScene");
    for (const auto* poolable : engine::FindAll<shooter::IPoolable>(engine::Inactive::Include))
      if (!poolable->ShouldPersistInPool())
        throw std::runtime_error("something outlives its level: " + poolable->GetGameObject().Name());
  }

  // Members are built in this order and destroyed in reverse, so time is simulated and the log
  // watched before the driver exists and until it is gone.
  StoppedClock clock_;
  ErrorWatch errors_;
  PacedDriver driver_;
  engine::Ref<BubbleShooter> level_;
  bool isOver_ = false;
  Terms terms_;
  int shots_ = 0;  // At the start.
  PlayedGame game_;
  TurnClock turnClock_;
  int uselessNow_ = 0;  // In a row.
};

PlayedGame PlayChosenLevel(const std::string& name, const Terms& terms) {
  // Made outside of the try block, so that it is still there to tell its state when the error is
  // caught.
  Trial trial(terms);
  try {
    return trial.Play();
  } catch (const std::exception& error) {
    throw std::runtime_error("Level " + name + ", seed " + std::to_string(terms.seed) + ", " + trial.State() +
                             ": " + error.what());
  }
}

std::vector<std::string> LevelsOf(const std::string& levels) {
  int first = 0, last = 0;
  char rest = 0;
  // The last %c catches anything behind the second number. "1-20" fills two values and is a range;
  // "7" fills one and "1-20.txt" three, so each of these stays a single level.
  if (std::sscanf(levels.c_str(), "%d-%d%c", &first, &last, &rest) != 2) return {levels};
  std::vector<std::string> numbers;
  for (int number = first; number <= last; ++number) numbers.push_back(std::to_string(number));
  return numbers;
}

}  // namespace

PlayedGame PlayGame(const std::string& level, int seed, PlayerSkill skill, Help help) {
  // Has to live until the game is over. The name passed on below serves only for the text of an
  // error.
  ChosenLevel chosen(level);
  return PlayChosenLevel(level, {seed, skill, help});
}

PlayedGame QuickGames::Play(int seed, std::optional<int> shots, PlayerSkill skill) const {
  // Here the member level_ holds the choice, for as long as the QuickGames live.
  return PlayChosenLevel(name_, {.seed = seed, .skill = skill, .isQuick = true, .shots = shots});
}

void PlayLevels(const std::string& levels, int games, int firstSeed, PlayerSkill skill) {
  std::printf("%-30s %6s %12s %7s %9s  %s\n", "level", "won", "shots left", "turns", "seconds",
              "longest wait for a shot");
  for (const std::string& level : LevelsOf(levels)) {
    int won = 0;
    double shotsLeft = 0, turns = 0, seconds = 0;
    Wait longest;
    for (int i = 0; i < games; ++i) {
      const PlayedGame game = PlayGame(level, firstSeed + i, skill);
      won += game.isWon;
      // Averaged over won games only, so lost ones don't pull it down.
      if (game.isWon) shotsLeft += game.shotsLeft;
      for (const Wait& wait : game.waits)
        if (wait.seconds > longest.seconds) longest = wait;
      turns += game.turns;
      seconds += game.seconds;
    }
    std::printf("%-30s %4.0f %% %12.1f %7.1f %9.0f  %.2f%s\n", level.c_str(), 100.0 * won / games,
                won ? shotsLeft / won : 0.0, turns / games, seconds / games, longest.seconds,
                longest.Reasons().c_str());
    // Shows each row as soon as its level is done.
    std::fflush(stdout);
  }
}

void PlayMixedLevels(int games, int firstSeed, PlayerSkill skill) {
  using engine::Files;
  int won = 0, failed = 0;
  for (int seed = firstSeed; seed < firstSeed + games; ++seed) {
    const std::string file = Files::PathOf(Files::Folder::Cache, "mixed_" + std::to_string(seed) + ".txt");
    // Outside of the try block, so a failed write ends the whole run instead of counting as one
    // bad game.
    if (!Files::Write(file, MixedLevelText(seed))) throw std::runtime_error(file + " can't be written");
    try {
      // A game that throws adds nothing here, so it counts as failed and not as lost: of 5 games
      // with 2 won and 1 failed, 2 were lost.
      won += PlayGame(file, seed, skill, Help::all).isWon;
    } catch (const std::runtime_error& error) {
      ++failed;
      std::puts(error.what());
      if (games == 1) std::puts(MixedLevelText(seed).c_str());
      std::fflush(stdout);
    }
    // Reached after a failed game too, since its error has been caught above.
    Files::Delete(file);
  }
  std::printf("%d games: %d won, %d lost, %d went wrong\n", games, won, games - won - failed, failed);
  if (failed > 0) throw std::runtime_error("Not every game was played to its end");
}

}  // namespace game
