/*
 * Sums up quick games of one level and judges it by the sums. Only whole numbers are stored and
 * each rate is worked out when asked for, so nothing is lost on the way through ToText and
 * FromText. The rates per game need at least one game.
 */
#include "tools/selfplay/LevelFigures.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "engine/files/Files.h"
#include "tools/levels/LevelText.h"
#include "tools/selfplay/LevelTrial.h"

namespace game {
namespace {

// As a text has them.
template <class Figures>
auto NumbersOf(Figures& figures) {
  // ToText and FromText both walk through this list, so its order is that of the text, and a new
  // figure has to be added here to arrive on the other side.
  return std::array{
      &figures.games,      &figures.won,          &figures.target,        &figures.shots,
      &figures.turns,      &figures.uselessShots, &figures.uselessInARow, &figures.uselessAtFirst,
      &figures.withSupers, &figures.ledBySupers};
}

}  // namespace

LevelFigures LevelFigures::Measure(const std::string& file, int games, int firstSeed, PlayerSkill player) {
  std::vector<std::string> problems;
  const auto level = ReadLevelText(engine::Files::ReadText(file).value(), problems);
  if (!level) throw std::runtime_error(problems.front());
  LevelFigures figures{.target = level->targetWinRate, .shots = level->bubbleCount};
  // Add raises the count that also gives the next seed: three games from seed 5 on use 5, 6 and 7.
  const QuickGames quick(file);
  while (figures.games < games) figures.Add(quick.Play(firstSeed + figures.games, {}, player));
  return figures;
}

void LevelFigures::Add(const PlayedGame& game) {
  ++games;
  won += game.isWon;
  turns += game.turns;
  uselessShots += game.uselessShots;
  uselessInARow = std::max(uselessInARow, game.uselessInARow);
  uselessAtFirst += game.uselessAtFirst;
  withSupers += game.mostByASuper > 0;
  // A tie goes to the super.
  ledBySupers += game.mostByASuper > 0 && game.mostByASuper >= game.mostByAnother;
}

std::string LevelFigures::ToText() const {
  std::ostringstream text;
  for (const int* number : NumbersOf(*this)) text << *number << ' ';
  return text.str();
}

LevelFigures LevelFigures::FromText(const std::string& text) {
  LevelFigures figures;
  std::istringstream numbers(text);
  for (int* number : NumbersOf(figures)) numbers >> *number;
  return figures;
}

double LevelFigures::WinRate() const {
  return 100.0 * won / games;
}

double LevelFigures::UselessShare() const {
  return 100.0 * uselessShots / std::max(1, turns);
}

double LevelFigures::UselessShareAtFirst() const {
  return 100.0 * uselessAtFirst / (2 * games);
}

double LevelFigures::ShareLedBySupers() const {
  return 100.0 * ledBySupers / std::max(1, withSupers);
}

double LevelFigures::Turns() const {
  return 1.0 * turns / games;
}

bool LevelFigures::KeepsItsWord() const {
  constexpr double kPart = 0.2, kMostPoints = 10, kDeviations = 1.5;
  // Fewer games widen what is allowed. With a target of 50, 40 games allow 10 + 1.5 * sqrt(50 * 50
  // / 40), about 21.9 points either way, and 300 games about 14.3.
  const double chance = kDeviations * std::sqrt(target * (100.0 - target) / games);
  return std::abs(WinRate() - target) <= std::min(kPart * target, kMostPoints) + chance;
}

bool LevelFigures::HasTooManyUseless() const {
  constexpr double kMost = 12;
  return UselessShare() > kMost;
}

bool LevelFigures::HasWeakSupers() const {
  constexpr double kLeast = 85;
  // Without a super in any game there is nothing to judge.
  return withSupers > 0 && ShareLedBySupers() < kLeast;
}

}  // namespace game
