/*
 * Has workers measure each level, takes the figures back as text, and then prints a row for each
 * level, the recipes and the totals. Figures are stored at the index of their level, so the rows
 * keep the order of the list whichever work ends first. A level whose work has failed keeps
 * figures with no games: it gets no row, but still counts in the total and so keeps the check from
 * passing.
 */
#include "tools/selfplay/LevelCheck.h"

#include <cstdio>
#include <stdexcept>
#include <vector>

#include "engine/files/Files.h"
#include "tools/selfplay/LevelBatch.h"
#include "tools/selfplay/LevelFigures.h"
#include "tools/selfplay/LevelTrial.h"
#include "tools/selfplay/RecipeFigures.h"

namespace game {
namespace {

// Thousands of levels can't all be played hundreds of times. Each is glanced at, and where that leaves doubts
// played as often as its tuning was. Of so many levels, some still seem at fault by chance: those are played
// until it is certain.
constexpr int kGlance = 8, kCertain = 300;

// Plays rounds until one leaves no doubt: 8, 40 and 300 games for a generated level. Each round
// starts again at firstSeed and replaces the figures of the one before instead of adding to them.
// A number given by the caller is set last and so overrides both other choices.
LevelFigures Measure(const PlannedLevel& level, std::optional<int> games, int firstSeed) {
  std::vector<int> rounds = {kGlance, GamesFor(level.plan), kCertain};
  if (level.plan.IsByHand()) rounds = {GamesFor(level.plan)};
  if (games) rounds = {*games};
  LevelFigures measured;
  for (const int many : rounds) {
    measured = LevelFigures::Measure(level.file, many, firstSeed);
    if (!measured.HasTooManyUseless() && !measured.HasWeakSupers() && measured.KeepsItsWord()) break;
  }
  // A hard level may well be lost many times in a row.
  constexpr int kMostTries = 200;
  // Reached without a win, the level gets these tries whatever was played before, and their
  // figures are returned even if they hold no win either.
  return measured.won > 0 ? measured : LevelFigures::Measure(level.file, kMostTries, firstSeed);
}

void PrintHead(int width) {
  std::printf("%-*s   won   says  useless  at first  in a row  shots  turns  super is best\n", width,
              "level");
}

void PrintRow(int width, const std::string& file, const LevelFigures& level) {
  std::printf("%-*s %3.0f %%  %3d %%   %4.1f %%  %6.1f %%  %8d  %5d  %5.1f  %11.0f %%", width, file.c_str(),
              level.WinRate(), level.target, level.UselessShare(), level.UselessShareAtFirst(),
              level.uselessInARow, level.shots, level.Turns(), level.ShareLedBySupers());
  if (level.won == 0) std::printf("  NEVER WON");
  if (!level.KeepsItsWord()) std::printf("  not won as it says");
  if (level.HasTooManyUseless()) std::printf("  too many useless");
  if (level.HasWeakSupers()) std::printf("  weak supers");
  std::printf("\n");
}

}  // namespace

void CheckLevels(const std::string& levels, const std::string& folder, std::optional<int> games,
                 int firstSeed) {
  const std::vector<PlannedLevel> found = FindLevels(levels, folder);
  std::vector<LevelFigures> figures(found.size());
  const auto play = [=](const PlannedLevel& level) {
    // The outcome of this full game is dropped. It is played for its checks, which throw and so
    // make the level a failed one.
    PlayGame(level.file, firstSeed, PlayerSkill::fair);
    return Measure(level, games, firstSeed).ToText();
  };
  const int failed = ForEachLevel(found, play, [&](const PlannedLevel& level, const std::string& text) {
    // The index comes from the address, which works because ForEachLevel hands on the elements of
    // found themselves. A copy would break it.
    figures[static_cast<std::size_t>(&level - found.data())] = LevelFigures::FromText(text);
  });

  // Needs at least one level in the list.
  const int width = static_cast<int>(found.front().file.size()) + 4;
  int won = 0, honest = 0, useless = 0, weak = 0, glanced = 0;
  RecipeFigures recipes;
  PrintHead(width);
  for (std::size_t i = 0; i < found.size(); ++i) {
    if (figures[i].games == 0) continue;
    PrintRow(width, found[i].file, figures[i]);
    won += figures[i].won > 0;
    honest += figures[i].KeepsItsWord();
    useless += figures[i].HasTooManyUseless();
    weak += figures[i].HasWeakSupers();
    glanced += figures[i].games == kGlance;
    recipes.Add(engine::Files::ReadText(found[i].file).value(), figures[i]);
  }
  const int gamesOfARecipe = recipes.Print();
  const int total = static_cast<int>(found.size());
  std::printf("%d levels, from seed %d\n", total, firstSeed);
  std::printf("%6d were won\n%6d hung, crashed or logged an error\n", won, failed);
  std::printf("%6d (%.1f %%) are won as often as they say\n", honest, 100.0 * honest / total);
  std::printf("%6d have too many useless shots\n%6d have weak supers\n", useless, weak);
  if (glanced > 0)
    std::printf("%6d were played only %d times, which shows grave faults; each recipe %d times or more\n",
                glanced, kGlance, gamesOfARecipe);
  std::printf("%6d recipes are at fault\n", recipes.CountAtFault());
  // Nine in ten, in whole numbers: of 50 levels, 45 are enough, while 44 give 440 < 450 and fail.
  if (won < total || useless > 0 || honest * 10 < total * 9 || recipes.CountAtFault() > 0)
    throw std::runtime_error("The levels don't pass");
}

}  // namespace game
