/*
 * Adds up the figures of levels under each recipe found in their texts, then prints and judges the
 * sums. Add turns a level's totals into those of one game, so the shares are taken over levels,
 * not games.
 */
#include "tools/selfplay/RecipeFigures.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>
#include <vector>

#include "tools/generator/Generator.h"

namespace game {

void RecipeFigures::Add(const std::string& text, const LevelFigures& level) {
  for (const std::string& recipe : generator::RecipesOf(text)) {
    Sum& sum = sums_[recipe];
    ++sum.levels;
    sum.games += level.games;
    // There must be at least one game, as the totals are divided by it.
    const double games = level.games;
    sum.won += level.won / games;
    sum.promised += level.target / 100.0;
    // A single game varies by p * (1 - p), at most 0.25 where p is one half, and the mean of n
    // games by an nth of that.
    sum.variance += 0.25 / games;
    sum.turns += level.turns / games;
    sum.useless += level.uselessShots / games;
  }
}

int RecipeFigures::Print() const {
  std::vector<std::pair<std::string, Sum>> rows(sums_.begin(), sums_.end());
  std::ranges::stable_sort(rows, std::greater(), [](const auto& row) { return row.second.UselessShare(); });
  std::printf("%-18s levels  games   won   says  useless\n", "recipe");
  int fewest = rows.empty() ? 0 : std::numeric_limits<int>::max();
  for (const auto& [name, sum] : rows) {
    std::printf("%-18s %6d %6d %3.0f %%  %3.0f %%   %4.1f %%%s\n", name.c_str(), sum.levels, sum.games,
                100 * sum.won / sum.levels, 100 * sum.promised / sum.levels, sum.UselessShare(),
                sum.IsAtFault() ? "  at fault" : "");
    fewest = std::min(fewest, sum.games);
  }
  return fewest;
}

int RecipeFigures::CountAtFault() const {
  return static_cast<int>(
      std::ranges::count_if(sums_, [](const auto& row) { return row.second.IsAtFault(); }));
}

double RecipeFigures::Sum::UselessShare() const {
  return turns > 0 ? 100 * useless / turns : 0;
}

bool RecipeFigures::Sum::IsAtFault() const {
  constexpr double kMostUseless = 12, kPart = 0.15;
  // Two standard deviations. For 4 levels of 25 games the variance is 0.04 and this is 0.4; with 2
  // wins promised, a difference up to 0.15 * 2 + 0.4 = 0.7 passes.
  const double chance = 2 * std::sqrt(variance);
  return UselessShare() > kMostUseless || std::abs(won - promised) > kPart * promised + chance;
}

}  // namespace game
