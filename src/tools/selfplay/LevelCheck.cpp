#include "tools/selfplay/LevelCheck.h"

#include <cmath>
#include <cstdio>
#include <sstream>
#include <stdexcept>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "engine/machine/Files.h"
#include "tools/levels/LevelText.h"
#include "tools/selfplay/LevelBatch.h"
#include "tools/selfplay/LevelTrial.h"

namespace game {
namespace {

struct Finding {
  double rate = 0;  // Like the target, in percent.
  int target = 0;
  bool wasWon = false;

  std::string ToText() const {
    return std::to_string(rate) + " " + std::to_string(target) + " " + std::to_string(wasWon);
  }
  static Finding FromText(const std::string& text) {
    Finding finding;
    std::istringstream(text) >> finding.rate >> finding.target >> finding.wasWon;
    return finding;
  }
};

Finding Check(const std::string& file, int games, int firstSeed) {
  Finding finding;
  finding.wasWon = PlayGame(file, firstSeed, PlayerSkill::fair).isWon;
  std::vector<std::string> problems;
  finding.target = ReadLevelText(engine::Files::ReadText(file).value(), problems)->targetWinRate;
  const QuickGames quick(file);
  int won = 0;
  for (int i = 0; i < games; ++i) won += quick.Play(firstSeed + i).isWon;
  finding.rate = 100.0 * won / games;
  finding.wasWon |= won > 0;
  // A hard level may well be lost many times in a row.
  constexpr int kMostTries = 200;
  for (int i = games; i < kMostTries && !finding.wasWon; ++i)
    finding.wasWon = quick.Play(firstSeed + i).isWon;
  return finding;
}

}  // namespace

void CheckLevels(const std::string& levels, const std::string& folder, int games, int firstSeed) {
  constexpr int kTolerance = 15;
  const std::vector<PlannedLevel> found = FindLevels(levels, folder);
  const int total = static_cast<int>(found.size());
  int won = 0, near = 0;
  double rates = 0, targets = 0;
  const int failed = ForEachLevel(
      found, [=](const PlannedLevel& level) { return Check(level.file, games, firstSeed).ToText(); },
      [&](const PlannedLevel& level, const std::string& text) {
        const Finding finding = Finding::FromText(text);
        const bool isNear = std::abs(std::lround(finding.rate) - finding.target) <= kTolerance;
        won += finding.wasWon;
        near += isNear;
        rates += finding.rate;
        targets += finding.target;
        if (!finding.wasWon) std::printf("%s: NEVER WON\n", level.file.c_str());
        if (!isNear)
          std::printf("%s: wins %.0f %%, not %d %%\n", level.file.c_str(), finding.rate, finding.target);
      });
  const int played = std::max(1, total - failed);
  std::printf("%d levels, %d games each, from seed %d\n", total, games, firstSeed);
  std::printf("%6d were won\n%6d hung, crashed or logged an error\n", won, failed);
  std::printf("%6d (%.1f %%) lie within %d points of their target\n", near, 100.0 * near / total, kTolerance);
  std::printf("%.1f %% of the games were won, for targets of %.1f %%\n", rates / played, targets / played);
  if (won < total || near * 10 < total * 9) throw std::runtime_error("The levels don't pass");
}

}  // namespace game
