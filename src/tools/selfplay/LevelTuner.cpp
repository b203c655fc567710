#include "tools/selfplay/LevelTuner.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

#include "engine/machine/Files.h"
#include "tools/selfplay/LevelBatch.h"
#include "tools/selfplay/LevelTrial.h"
#include "tools/selfplay/ShotCount.h"

namespace game {
namespace {

using engine::Files;

constexpr std::string_view kMiss = "MISSES";

// A game doesn't depend on how many shots are left, so one with plenty tells how it ends with any count.
class Measurement {
 public:
  Measurement(const std::string& file, int plenty) : games_(file), plenty_(plenty) {}

  // What each of the first so many games needs; a lost one more than there were.
  const std::vector<int>& ShotsNeeded(int games) {
    while (std::ssize(needed_) < games) {
      const PlayedGame game = games_.Play(static_cast<int>(needed_.size()) + 1, plenty_);
      needed_.push_back(game.isWon ? game.shotsNeeded : plenty_ + 1);
    }
    return needed_;
  }

 private:
  QuickGames games_;
  int plenty_;
  std::vector<int> needed_;
};

void Write(const std::string& file, const std::string& text) {
  if (!Files::Write(file, text)) throw std::runtime_error(file + " can't be written");
}

std::string Report(const ShotCount& count, const ShotGoal& goal, std::vector<int> needed) {
  using std::to_string;
  std::ranges::sort(needed);
  auto shots = [&](int number) {
    return number > goal.mostShots ? "over " + to_string(goal.mostShots) : to_string(number);
  };
  std::string text = to_string(count.shots) + " shots win " + to_string(count.winRate) + " % (games need " +
                     shots(needed.front()) + " to " + shots(needed.back()) + ", half of them " +
                     shots(needed[needed.size() / 2]) + ")";
  if (count.meetsGoal) return text;
  return text + ", which " + std::string(kMiss) + " " + to_string(goal.lowestRate) + " to " +
         to_string(goal.highestRate) + " %";
}

std::string TuneAsItIs(const PlannedLevel& level) {
  const ShotGoal goal = ShotGoal::Of(level.plan);
  const std::vector<int> needed = Measurement(level.file, goal.mostShots).ShotsNeeded(kTuningGames);
  const ShotCount count = ChooseShots(needed, goal);
  if (count.winRate == 0)
    throw std::runtime_error("no game is won with " + std::to_string(goal.mostShots) + " shots");
  Write(level.file, WithShots(Files::ReadText(level.file).value(), count));
  return Report(count, goal, needed);
}

}  // namespace

void TuneLevels(const std::string& levels, const std::string& folder) {
  const std::vector<PlannedLevel> found = FindLevels(levels, folder);
  int missed = 0;
  const int failed = ForEachLevel(found, TuneAsItIs, [&](const PlannedLevel& level, const std::string& report) {
    missed += report.find(kMiss) != report.npos;
    std::printf("%s: %s\n", level.file.c_str(), report.c_str());
  });
  if (failed + missed > 0)
    throw std::runtime_error(std::to_string(failed) + " levels have failed, and " + std::to_string(missed) +
                             " miss their difficulty");
}

}  // namespace game
