/*
 * Finds how many shots a level should grant, from how many each of a number of played games
 * needed, and writes the result into the level's text. The goal comes from the level's plan first;
 * the search then tries each allowed count against it. The text functions replace a setting's line
 * or add one, and the mark left behind the win rate is what later tells a tuned level from others.
 */
#include "tools/selfplay/ShotCount.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "tools/generator/Campaign.h"

namespace game {
namespace {

constexpr std::string_view kMark = "  // Measured.";

// The share of games won with this many shots: for needs of 12, 15, 18 and 30, 18 shots give 3 of
// 4, so 75. The list must not be empty, as its size is the divisor.
int RateWith(int shots, const std::vector<int>& shotsNeeded) {
  const auto won = std::ranges::count_if(shotsNeeded, [=](int needed) { return needed <= shots; });
  return static_cast<int>(std::lround(100.0 * won / shotsNeeded.size()));
}

// Where the line begins, or npos.
std::size_t FindSetting(const std::string& text, const std::string& name) {
  // The newline put in front lets the first line match like the others, and a name never matches
  // in mid-line. It also shifts the text by one, so the place of the found newline is where the
  // line begins in the text itself.
  return ("\n" + text).find("\n" + name + ":");
}

void Set(std::string& text, const std::string& name, const std::string& value) {
  const std::string line = name + ": " + value;
  if (const std::size_t at = FindSetting(text, name); at != text.npos) {
    // On a last line without a newline the length comes out huge, and replace stops at the end of
    // the text.
    text.replace(at, text.find('\n', at) - at, line);
  } else if (const std::size_t shots = FindSetting(text, "shots"); shots != text.npos) {
    text.insert(std::min(text.find('\n', shots), text.size()), "\n" + line);
  } else {
    text.insert(std::min(FindSetting(text, "board"), text.size()), line + "\n");
  }
}

// Those made by hand are for beginners, and get harder with every ten.
ShotGoal GoalByHand(const generator::LevelPlan& plan) {
  if (plan.number == 0) return {.lowestRate = 100, .bestRate = 100, .spareShots = 10};
  constexpr struct {
    int least, easy, middling, hard;
  } kRates[] = {{87, 90, 90, 90}, {68, 76, 72, 56}, {55, 58, 56, 41},
                {45, 56, 50, 30}, {45, 50, 48, 28}, {45, 48, 46, 26}};
  constexpr int kHarder = 20, kMargin = 15;
  // Levels 1 to 10 use the first row and 51 to 60 the last, so a number above 60 has no row.
  const auto& rates = kRates[(plan.number - 1) / 10];
  const bool isHard = plan.difficulty == generator::Difficulty::Hard;
  const int best = isHard                                             ? rates.hard
                   : plan.difficulty == generator::Difficulty::Medium ? rates.middling
                                                                      : rates.easy;
  // A hard level 15 gets 68 - 20 = 48 as its lowest rate, 56 as its best and 71 as its highest.
  return {.lowestRate = rates.least - isHard * kHarder,
          .bestRate = best,
          .highestRate = std::min(best + kMargin, 100),
          .player = PlayerSkill::beginner};
}

}  // namespace

ShotGoal ShotGoal::Of(const generator::LevelPlan& plan) {
  constexpr int kFirstLongLevel = 30;
  ShotGoal goal;
  if (plan.difficulty == generator::Difficulty::Hard) goal = {10, 15, 20};
  if (plan.difficulty == generator::Difficulty::Medium) goal = {21, 35, 49};
  // A run over an event's map wants five or ten wins in a row.
  if (plan.isEvent && plan.difficulty == generator::Difficulty::Easy) goal = {80, 90, 100};
  // Replaces the whole goal, including the player, so it has to come after the choices by
  // difficulty and before the limits below.
  if (plan.IsByHand()) goal = GoalByHand(plan);
  if (!plan.IsOfMap() || plan.number >= kFirstLongLevel) {
    goal.fewestShots = 20;
    goal.mostShots = 40;
    // A level that is always won with the fewest shots takes fewer.
    goal.highestRate = std::min(goal.highestRate, 95);
  }
  return goal;
}

ShotCount ChooseShots(const std::vector<int>& shotsNeeded, const ShotGoal& goal) {
  // Pairs compare by their first part, so staying within the allowed rates outweighs nearness to
  // the best one. For rates 10 to 20 with 15 as best, 8 percent gives (2, 7) and beats 24 percent
  // with (4, 9).
  auto faultOf = [&](int shots) {
    const int rate = RateWith(shots, shotsNeeded);
    const int outside = std::abs(rate - std::clamp(rate, goal.lowestRate, goal.highestRate));
    // Anything is better than a level that is never won.
    return std::pair(rate == 0 ? 100 : outside, std::abs(rate - goal.bestRate));
  };
  int best = goal.fewestShots;
  // Only a strictly smaller fault replaces the best, so the fewest shots win a tie.
  for (int shots = best; shots <= goal.mostShots; ++shots)
    if (faultOf(shots) < faultOf(best)) best = shots;
  // Spare shots raise the reported win rate, but whether the goal is met is judged without them.
  const int shots = best + goal.spareShots;
  return {shots, RateWith(shots, shotsNeeded), faultOf(best).first == 0};
}

std::string WithShots(std::string text, const ShotCount& count) {
  // Shots go first: a win rate that is not in the text yet is put right below that line.
  Set(text, "shots", std::to_string(count.shots));
  Set(text, "winRate", std::to_string(count.winRate) + std::string(kMark));
  return text;
}

std::string WithSuper(std::string text, const std::string& super) {
  Set(text, "super", super);
  return text;
}

bool IsTuned(std::string_view text) {
  return text.find(kMark) != text.npos;
}

}  // namespace game
