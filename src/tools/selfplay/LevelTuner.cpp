#include "tools/selfplay/LevelTuner.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numeric>
#include <optional>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/files/Files.h"
#include "tools/generator/Generator.h"
#include "tools/selfplay/LevelBatch.h"
#include "tools/selfplay/LevelFigures.h"
#include "tools/selfplay/LevelTrial.h"
#include "tools/selfplay/ShotCount.h"

namespace game {
namespace {

using engine::Files;

constexpr std::string_view kMiss = "MISSES", kLeftAlone = "left alone";

// A game hardly depends on how many shots are left, so one with plenty tells how it ends with any count.
class Measurement {
 public:
  Measurement(const std::string& file, int plenty, PlayerSkill player = PlayerSkill::fair)
      : games_(file), plenty_(plenty), player_(player) {}

  // What each of the first so many games needs; a lost one more than there were.
  const std::vector<int>& ShotsNeeded(int games) {
    while (std::ssize(needed_) < games) {
      const PlayedGame game = games_.Play(static_cast<int>(needed_.size()) + 1, plenty_, player_);
      needed_.push_back(game.isWon ? game.shotsNeeded : plenty_ + 1);
      figures_.Add(game);
    }
    return needed_;
  }

  // Of the games so far.
  const LevelFigures& Figures() const { return figures_; }

 private:
  QuickGames games_;
  const int plenty_;
  const PlayerSkill player_;
  std::vector<int> needed_;
  LevelFigures figures_;
};

// Played with its own shots, which may be far fewer than a search plays with.
bool IsGood(const std::string& file, int games) {
  const LevelFigures figures = LevelFigures::Measure(file, games, 1);
  return !figures.HasTooManyUseless() && !figures.HasWeakSupers();
}

void Write(const std::string& file, const std::string& text) {
  if (!Files::Write(file, text)) throw std::runtime_error(file + " can't be written");
}

std::string Report(const ShotCount& count, const ShotGoal& goal, std::vector<int> needed) {
  using std::to_string;
  std::ranges::sort(needed);
  auto shots = [&](int number) {
    return number > goal.mostShots ? "over " + to_string(goal.mostShots) : to_string(number);
  };
  std::string text = to_string(count.shots) + " shots win " + to_string(count.winRate) + " % for a " +
                     engine::EnumName(goal.player) + " player (games need " + shots(needed.front()) + " to " +
                     shots(needed.back()) + ", half of them " + shots(needed[needed.size() / 2]) + ")";
  if (count.meetsGoal) return text;
  return text + ", which " + std::string(kMiss) + " " + to_string(goal.lowestRate) + " to " +
         to_string(goal.highestRate) + " %";
}

std::string TuneAsItIs(const PlannedLevel& level, int games) {
  // One with a name of its own is to be easy, and may be as short as it likes.
  const ShotGoal goal = ShelvedLevel::At(level.file) ? ShotGoal::Of(level.plan) : ShotGoal();
  const std::vector<int> needed = Measurement(level.file, goal.mostShots, goal.player).ShotsNeeded(games);
  const ShotCount count = ChooseShots(needed, goal);
  if (count.winRate == 0)
    throw std::runtime_error("no game is won with " + std::to_string(goal.mostShots) + " shots");
  // Whoever it suits, its text says how often a fair player wins.
  const ShotGoal sameShots{.fewestShots = count.shots, .mostShots = count.shots};
  const ShotCount told = ChooseShots(Measurement(level.file, count.shots).ShotsNeeded(games), sameShots);
  Write(level.file, WithShots(Files::ReadText(level.file).value(), told));
  return Report(count, goal, needed);
}

// Looks for a variant, length, colours and super of a generated level that meet its goal. A few games show
// when a board is far too long or too short, so that mostly only the one that is kept is played in full.
class Search {
 public:
  Search(const PlannedLevel& level, int games)
      : level_(level), goal_(ShotGoal::Of(level.plan)), fullGames_(games) {}
  Search(const Search&) = delete;
  ~Search() { Files::Delete(draft_); }

  std::string Run() {
    constexpr int kVariants = 400;
    // A text that is there tells where to begin.
    origin_ = generator::OriginOf(Files::ReadText(level_.file).value_or("")).value_or(generator::Origin());
    for (const int end = origin_.variant + kVariants; origin_.variant < end; NextVariant()) {
      try {
        if (const auto report = TryVariant()) return *report + faults_;
      } catch (const std::exception& error) {
        // Another variant gets round it, but it is a fault of the game's or the generator's all the same.
        const std::string what = error.what();
        faults_ += "\n  FAULT" + TextOf(origin_) + ": " + what.substr(0, what.find('\n'));
      }
    }
    throw std::runtime_error("no variant meets the goal; to search on, begin the text with \"// recipe: any" +
                             TextOf(origin_) + "\"" + faults_);
  }

 private:
  // After so many games the level must seem to need a count of shots in this range.
  struct Probe {
    int games, fewest, most;
  };
  static constexpr Probe kProbes[] = {{3, 21, 38}, {10, 21, 39}};
  // In percent. LevelFigures allows more, so that a board which just passes isn't turned down the next time.
  static constexpr double kMostUseless = 10;
  struct Candidate {
    std::string text;
    std::vector<int> needed;  // Shots, by each game.
    LevelFigures figures;
  };
  static constexpr int kPlenty = 56, kUsualShots = 29, kShotsOfALength = 3;

  std::optional<std::string> TryVariant() {
    constexpr std::size_t kMostTries = 4;
    std::set<std::pair<int, int>> tried;  // Lengths, and how many colours.
    // What turns a board down changes its length or its colours, if that may help.
    while (tried.size() < kMostTries && tried.emplace(origin_.length, origin_.colors).second) {
      const std::string board = generator::Generate(level_.plan, origin_);
      Write(draft_, board);
      Measurement probe(draft_, kPlenty);
      if (!PassesProbes(probe)) continue;
      const std::optional<Candidate> candidate = WithSuperThatLeads(board);
      // No length mends a board on which no super leads.
      if (!candidate) return {};
      if (candidate->figures.UselessShare() > kMostUseless) {
        // The fewer colours a board has, the more of them are in sight.
        TakeColor();
        continue;
      }
      const ShotCount count = ChooseShots(candidate->needed, goal_);
      if (count.meetsGoal) {
        const std::string text = WithShots(candidate->text, count);
        Write(draft_, text);
        if (!IsGood(draft_, fullGames_)) return {};
        Write(level_.file, text);
        return Report(count, goal_, candidate->needed) + TextOf(origin_);
      }
      ChangeLength(count.shots);
    }
    return {};
  }

  // As the plan has it: what made another board the right length says nothing of this one.
  void NextVariant() { origin_ = {.variant = origin_.variant + 1}; }

  // The board with the first super that is its best shot, if one is.
  std::optional<Candidate> WithSuperThatLeads(const std::string& board) const {
    for (const std::string& super : generator::SupersOf(level_.plan, origin_)) {
      const std::string text = WithSuper(board, super);
      Write(draft_, text);
      Measurement games(draft_, goal_.mostShots);
      if (Leads(games)) return Candidate{text, games.ShotsNeeded(fullGames_), games.Figures()};
    }
    return {};
  }

  // In 95 % of 40 games, but one that seldom does is found out by a few.
  bool Leads(Measurement& measurement) const {
    constexpr int kByChance = 1, kForEachMiss = 20;
    for (int games = 1; games <= fullGames_; ++games) {
      measurement.ShotsNeeded(games);
      if (games - measurement.Figures().ledBySupers > kByChance + games / kForEachMiss) return false;
    }
    return true;
  }

  void TakeColor() {
    constexpr int kFewestColors = 3;
    const int colors = origin_.colors > 0 ? origin_.colors : static_cast<int>(level_.plan.colors.size());
    if (colors <= kFewestColors) return;
    origin_.colors = colors - 1;
    // Which takes fewer shots.
    constexpr int kMakesUp = 3;
    origin_.length = std::min(origin_.length + kMakesUp, generator::kLongestLength);
  }

  bool PassesProbes(Measurement& measurement) {
    for (const Probe& probe : kProbes) {
      const double shots = Estimate(measurement.ShotsNeeded(probe.games));
      if (shots >= probe.fewest && shots <= probe.most) continue;
      ChangeLength(shots);
      return false;
    }
    return true;
  }

  // The count for the best rate.
  double Estimate(const std::vector<int>& needed) const {
    // What games need lies some 22 % around its mean, so each percent of wins costs 0.6 % more shots.
    constexpr double kForAPercent = 0.006;
    const double mean = std::accumulate(needed.begin(), needed.end(), 0.0) / needed.size();
    return mean * (1 + kForAPercent * (goal_.bestRate - 50));
  }

  void ChangeLength(double shots) {
    const int steps = static_cast<int>(std::lround((kUsualShots - shots) / kShotsOfALength));
    if (steps < 0 && origin_.length == generator::kShortestLength) return TakeColor();
    origin_.length =
        std::clamp(origin_.length + steps, generator::kShortestLength, generator::kLongestLength);
  }

  const PlannedLevel& level_;
  ShotGoal goal_;
  std::string draft_ =
      Files::PathOf(Files::Folder::Cache, "level_" + std::to_string(level_.plan.number) + ".txt");
  generator::Origin origin_;  // Of the board that is tried.
  int fullGames_;             // For one that may be kept.
  std::string faults_;
};

}  // namespace

void TuneLevels(const std::string& levels, const std::string& folder, std::optional<int> games) {
  auto tune = [&](const PlannedLevel& level) {
    const int count = games.value_or(GamesFor(level.plan));
    if (level.file == levels || level.plan.IsByHand()) return TuneAsItIs(level, count);
    const std::string text = Files::ReadText(level.file).value_or("");
    const bool isDesigned = !text.empty() && !generator::OriginOf(text);
    if (IsTuned(text) && (isDesigned || IsGood(level.file, count))) return std::string(kLeftAlone);
    return isDesigned ? TuneAsItIs(level, count) : Search(level, count).Run();
  };
  int missed = 0, leftAlone = 0;
  const auto take = [&](const PlannedLevel& level, const std::string& report) {
    if (report == kLeftAlone) return void(++leftAlone);
    missed += report.find(kMiss) != report.npos;
    std::printf("%s: %s\n", level.file.c_str(), report.c_str());
  };
  const int failed = ForEachLevel(FindLevels(levels, folder), tune, take);
  if (leftAlone > 0) std::printf("%d levels are tuned already\n", leftAlone);
  if (failed + missed > 0)
    throw std::runtime_error(std::to_string(failed) + " levels have failed, and " + std::to_string(missed) +
                             " miss their difficulty");
}

}  // namespace game
