/*
 * Makes a list of level texts with their plans, and runs work over such a list through Workers.
 * Each answer comes with the index of its job, which leads back to the level: a failure is printed
 * and counted, anything else is handed to the caller, and both move the progress on.
 */
#include "tools/selfplay/LevelBatch.h"

#include <chrono>
#include <cstdio>

#include "tools/selfplay/Workers.h"

namespace game {
namespace {

// A line every few seconds.
class Progress {
 public:
  explicit Progress(std::size_t total) : total_(total) {}

  void Step() {
    constexpr double kPause = 10;
    ++done_;
    const double now = std::chrono::duration<double>(std::chrono::steady_clock::now() - start_).count();
    // Since shownAt_ starts at 0, a batch that is done within ten seconds shows no line at all.
    if (now < shownAt_ + kPause) return;
    shownAt_ = now;
    // Assumes that the rest goes at the average pace so far: 50 of 200 levels after 20 s leave 20
    // / 50 * 150 = 60 s.
    std::fprintf(stderr, "%zu of %zu levels after %.0f s, about %.0f s to go\n", done_, total_, now,
                 now / done_ * (total_ - done_));
  }

 private:
  std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
  std::size_t total_;
  std::size_t done_ = 0;
  double shownAt_ = 0;
};

}  // namespace

std::vector<PlannedLevel> FindLevels(const std::string& levels, const std::string& folder) {
  if (levels.ends_with(".txt")) {
    constexpr ShelvedLevel kUsual{.number = generator::kFirstGeneratedLevel};
    return {{levels, generator::PlanOf(ShelvedLevel::At(levels).value_or(kUsual))}};
  }
  std::vector<PlannedLevel> found;
  for (const generator::LevelPlan& plan : generator::PlansOf(levels))
    found.push_back({folder + "/" + plan.TextPath(), plan});
  return found;
}

int GamesFor(const generator::LevelPlan& plan) {
  return plan.IsByHand() ? 300 : 40;
}

int ForEachLevel(const std::vector<PlannedLevel>& levels,
                 const std::function<std::string(const PlannedLevel&)>& work,
                 const std::function<void(const PlannedLevel&, const std::string&)>& take) {
  Progress progress(levels.size());
  int failed = 0;
  Workers().Run(
      levels.size(), [&](std::size_t job) { return work(levels[job]); },
      [&](std::size_t job, const Workers::Answer& answer) {
        if (answer.hasFailed) {
          ++failed;
          std::printf("%s: FAILED: %s\n", levels[job].file.c_str(), answer.text.c_str());
        } else {
          take(levels[job], answer.text);
        }
        progress.Step();
      });
  return failed;
}

}  // namespace game
