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
  return std::array{&figures.games,          &figures.won,
                    &figures.target,         &figures.shots,
                    &figures.turns,          &figures.uselessShots,
                    &figures.uselessInARow,  &figures.uselessAtFirst,
                    &figures.supers,         &figures.clearedBySupers,
                    &figures.clearedByOthers};
}

}  // namespace

LevelFigures LevelFigures::Measure(const std::string& file, int games, int firstSeed) {
  std::vector<std::string> problems;
  const auto level = ReadLevelText(engine::Files::ReadText(file).value(), problems);
  if (!level) throw std::runtime_error(problems.front());
  LevelFigures figures{.target = level->targetWinRate, .shots = level->bubbleCount};
  const QuickGames quick(file);
  while (figures.games < games) {
    const PlayedGame game = quick.Play(firstSeed + figures.games++);
    figures.won += game.isWon;
    figures.turns += game.turns;
    figures.uselessShots += game.uselessShots;
    figures.uselessInARow = std::max(figures.uselessInARow, game.uselessInARow);
    figures.uselessAtFirst += game.uselessAtFirst;
    figures.supers += game.supers;
    figures.clearedBySupers += game.clearedBySupers;
    figures.clearedByOthers += game.clearedByOthers;
  }
  return figures;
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

double LevelFigures::ClearedByASuper() const {
  return 1.0 * clearedBySupers / std::max(1, supers);
}

double LevelFigures::ClearedByAnother() const {
  return 1.0 * clearedByOthers / std::max(1, turns - supers);
}

double LevelFigures::Turns() const {
  return 1.0 * turns / games;
}

bool LevelFigures::KeepsItsWord() const {
  constexpr double kPart = 0.2, kMostPoints = 10, kDeviations = 1.5;
  const double chance = kDeviations * std::sqrt(target * (100.0 - target) / games);
  return std::abs(WinRate() - target) <= std::min(kPart * target, kMostPoints) + chance;
}

bool LevelFigures::HasTooManyUseless() const {
  constexpr double kMost = 12;
  return UselessShare() > kMost;
}

}  // namespace game
