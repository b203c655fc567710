/*
 * Plays a level shot by shot, with the errors of a player of some skill. Shoot loads a full super,
 * has Sweep trace where each direction ends, and joins directions that end alike into ways. Choose
 * rates each way by a forecast and by the chance to hit it, for the loaded bubble and perhaps for
 * the next one. The shot and the swap are then carried out as taps through the driver.
 * Misjudgement, stray aim and boosters draw on the same random numbers, so the order of calls
 * decides how a game goes.
 */
#include "tools/selfplay/SelfPlayer.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/render/Camera.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/BounceSuperBubble.h"
#include "rules/supers/SuperBubbles.h"
#include "rules/supers/SuperManager.h"
#include "tools/selfplay/PacedDriver.h"
#include "tools/selfplay/ShotForecast.h"

namespace game {

using engine::Vec2;
using shooter::BubbleType;
using shooter::IBubble;

struct Habits {
  float aimError;      // How far a shot strays, in degrees.
  float bankError;     // The same off a wall, where the aim line no longer shows the end.
  float misjudgement;  // Of what a shot brings, as a share.
};

namespace {

// Picked by the number of the PlayerSkill, so the rows must keep the order of that enum. With
// zeros a player neither strays nor misjudges.
constexpr Habits kHabits[] = {{1.5f, 4, 0.8f}, {0.8f, 2.5f, 0.45f}, {0, 0, 0}};

Vec2 DirectionOf(float angle) {
  return {std::cos(angle * engine::kDegrees), std::sin(angle * engine::kDegrees)};
}

// A bubble that goes counts 1, or less if the level can be won with it. A shot that stays is in the way, more
// so below all others, but it may be the second of three.
float WorthOf(const ShotForecast::Outcome& outcome, int rowsBelow, bool isNextAlike) {
  float worth = 0;
  for (const IBubble* bubble : outcome.cleared) worth += HasColor(bubble->GetBubbleColorMask()) ? 1 : 0.4f;
  if (outcome.isShotGone) return worth;
  // With nothing cleared and no row below the others, a second of three is worth 1.5 - 0.8 = 0.7
  // if the next bubble can complete it, 0.6 - 0.8 = -0.2 if not, and a lone bubble -0.8.
  const float pair = outcome.groupSize < 2 ? 0 : isNextAlike ? 1.5f : 0.6f;
  return worth + pair - 0.8f - 0.2f * static_cast<float>(rowsBelow);
}

// People aim a super where it marks most, and nobody misjudges marks. All that it clears, which they don't
// show, only decides between equal places.
float WorthByMarks(const ShotForecast::Outcome& outcome) {
  constexpr float kShareOfCleared = 0.001f;
  return static_cast<float>(outcome.marked) + kShareOfCleared * static_cast<float>(outcome.cleared.size());
}

// The cell where a shot comes to rest.
std::optional<shooter::VectorHex> FindLanding(const shooter::IBoard& board, Vec2 end) {
  shooter::VectorHex cell = board.GetIndexFromWorldPoint(end);
  const IBubble* there = board.GetCell(cell, 0);
  // The shot makes its own way through foam.
  if (there && there->GetBubbleType() == BubbleType::FoamBubble) return cell;
  // Overwrites the cell with the nearest free one. If there is none, this direction has no
  // landing.
  if (!board.GetNearestAvailableIndexFromWorldPoint(end, cell)) return {};
  return cell;
}

// The number of points is compared as well, so a direct path and one off a wall aren't taken for
// the same, even if they reach the same cell.
struct Landing {
  std::optional<shooter::VectorHex> cell;
  std::size_t points = 0;  // Of the path there.

  friend bool operator==(const Landing&, const Landing&) = default;
};

// Where the bubble in the launcher lands, for each direction. Between two that are close and end alike, no
// other is tried.
class Sweep {
 public:
  static constexpr float kFlattest = 25, kStep = 0.5f;
  static float AngleOf(std::size_t index) { return kFlattest + kStep * static_cast<float>(index); }

  explicit Sweep(const shooter::BubbleShooter& level)
      : level_(level), shot_(*level.GetBubbleQueue()->ActiveBubble()) {
    // The last index, 260, is a multiple of the stride, so the loop reaches it. If the angles or
    // the stride change, this must still hold, or the last directions stay empty.
    constexpr std::size_t kStride = 4;
    Try(0);
    for (std::size_t i = kStride; i < landings.size(); i += kStride) {
      Try(i);
      FillBetween(i - kStride, i);
    }
  }

  // From 25 to 155 degrees in steps of 0.5, which makes 130 / 0.5 + 1 = 261; index 130 is straight
  // up. One without a cell is a direction that can't be shot.
  std::vector<Landing> landings = std::vector<Landing>(std::lround((180 - 2 * kFlattest) / kStep) + 1);

 private:
  void Try(std::size_t index) {
    shooter::TrajectoryData path;
    const Vec2 from = shot_.GetGameObject().transform.Position();
    const shooter::BubbleLauncher& launcher = *level_.GetBubbleLauncher();
    if (!launcher.GetTrajectory(from, DirectionOf(AngleOf(index)), false, path)) return;
    // It would stay in the sling.
    if (launcher.BanksTooOften(shot_, path) || (launcher.IsWasted && launcher.IsWasted(path))) return;
    landings[index] = {FindLanding(*level_.Board, path.WayPoints.back()), path.WayPoints.size()};
  }

  // Both ends must be filled before. Indexes 0 and 4 lead to 2, then to 1 and 3, until no index
  // lies between. If the ends are alike, the copy in the middle makes both halves alike too, so
  // nothing more is traced there.
  void FillBetween(std::size_t first, std::size_t last) {
    const std::size_t middle = (first + last) / 2;
    if (middle == first) return;
    if (landings[first] == landings[last]) {
      landings[middle] = landings[first];
    } else {
      Try(middle);
    }
    FillBetween(first, middle);
    FillBetween(middle, last);
  }

  const shooter::BubbleShooter& level_;
  const IBubble& shot_;
};

}  // namespace

SelfPlayer::SelfPlayer(PacedDriver& driver, shooter::BubbleShooter& level, PlayerSkill skill,
                       std::uint64_t seed)
    : driver_(driver), level_(&level), habits_(kHabits[static_cast<int>(skill)]), random_(seed) {}

SelfPlayer::Shot SelfPlayer::Shoot() {
  // First of all, as a super changes which bubble is loaded, and the rest reads that from the
  // queue.
  LoadSuper();
  const shooter::BubbleQueue& queue = *level_->GetBubbleQueue();
  const std::vector<IBubble*> bubbles = queue.Bubbles();
  // Needs a second bubble both in the list and by the queue's count; otherwise there is nothing to
  // swap with.
  const IBubble* next = std::min<int>(bubbles.size(), queue.BubbleCount()) > 1 ? bubbles[1] : nullptr;
  const std::vector<Way> ways = FindWays();
  if (ways.empty()) throw engine::DriverError("no shot is possible");
  Choice choice = Choose(ways, *bubbles[0], next);
  const bool isSuper = dynamic_cast<const BaseSuperBubble*>(bubbles[0]);
  Shot shot{.needed = isSuper ? 0 : 1,
            .mostClearable = choice.mostClearable,
            .loadedCouldClear = choice.mostClearable > 0,
            .isSuper = isSuper};
  const bool canSwap = next && bubbles[0]->GetBubbleType() == BubbleType::NormalColored;
  // With equal colours a swap would gain nothing. The ways were traced for the loaded bubble and
  // serve for both.
  if (canSwap && next->GetBubbleColorMask() != bubbles[0]->GetBubbleColorMask()) {
    const Choice other = Choose(ways, *next, bubbles[0]);
    // Counts even if the swap isn't made, while loadedCouldClear stays with the bubble that was
    // loaded at first.
    shot.mostClearable = std::max(shot.mostClearable, other.mostClearable);
    if (other.worth > choice.worth) {
      choice = other;
      shot.needed = 2;
      Swap();
    }
  }
  // What the forecast said for the chosen way, before the aim strays.
  shot.clearedWhereAimed = choice.clearedWhereAimed;
  ShootAt(choice.way.angle + Stray(AimErrorOf(choice.way)));
  return shot;
}

void SelfPlayer::TryABooster() {
  using enum BoosterType;
  constexpr BoosterType kBoosters[] = {RainbowBubble, HorizontalZap,    VerticalZap,
                                       ColorClear,    SuperFillInLevel, MoreBubblesInGame};
  constexpr double kShareOfTurns = 0.3, kSharePutBack = 0.2;
  auto* level = dynamic_cast<VuvavedBubbleShooter*>(level_.Get());
  // One draw decides both whether and which. Below 0.3 it gives 0 to 5, anything else 6 or more,
  // which means none: 0.12 gives 2.4 and so VerticalZap, 0.5 gives 10.
  const auto drawn = static_cast<std::size_t>(random_.Double() / kShareOfTurns * std::size(kBoosters));
  if (!level || level->BoosterOrSuperIsActiveInLauncher() || drawn >= std::size(kBoosters)) return;
  const BoosterType booster = kBoosters[drawn];
  if (booster == SuperFillInLevel) {
    level->FillSuperMeter();
  } else if (booster == MoreBubblesInGame) {
    level->ActivateAddMoreBubbles(2);
  } else if (!level->ActivateBoosterBubble(booster)) {
    throw engine::DriverError(engine::EnumName(booster) + " can't be switched on");
  } else if (random_.Double() < kSharePutBack) {
    level->DeactivateBoosterBubble(booster);
  }
  // Shoot takes the queue's first bubble for the loaded one, so the queue must have come to rest
  // before it goes on.
  driver_.WaitUntil("the booster is ready", [&] {
    return level->GetBubbleLauncher()->shootingEnabled && !level->GetBubbleQueue()->IsAnimating();
  });
}

// --- choosing ---

std::vector<SelfPlayer::Way> SelfPlayer::FindWays() const {
  const std::vector<Landing> landings = Sweep(*level_).landings;
  std::vector<Way> ways;
  for (std::size_t i = 0; i < landings.size(); ++i) {
    const Landing& landing = landings[i];
    if (!landing.cell) continue;
    // Equal neighbours widen one way: 40, 40.5 and 41 degrees become angle 40.5 with spread 0.75,
    // the middle and half the width. The previous landing had the same cell, so there is a way to
    // widen. A cell reached from two separate ranges gets two ways.
    if (i > 0 && landing == landings[i - 1]) {
      ways.back().angle += Sweep::kStep / 2;
      ways.back().spread += Sweep::kStep / 2;
    } else {
      // A straight path has only its start and its end; more points mean that it goes off a wall.
      ways.push_back({*landing.cell, Sweep::AngleOf(i), Sweep::kStep / 2, landing.points > 2});
    }
  }
  return ways;
}

SelfPlayer::Choice SelfPlayer::Choose(const std::vector<Way>& ways, const IBubble& shot,
                                      const IBubble* next) {
  ShotForecast forecast(*level_->Board, level_->FirstRowIndex);
  const bool bounces = shot.GetBubbleType() == BubbleType::BounceSuper;
  const bool isNextAlike = next && next->GetBubbleColorMask() == shot.GetBubbleColorMask();
  // Any way beats this, so the result is a real one as long as there are ways, which Shoot has
  // checked.
  Choice best{.worth = -engine::kEndless};
  for (const Way& way : ways) {
    const int rowsBelow = std::max(0, way.cell.Row() - forecast.LastRow());
    // A bounce super clears what it strikes in passing, so its forecast takes the struck cells
    // instead of a resting place.
    const ShotForecast::Outcome outcome =
        bounces ? forecast.PredictPassing(StruckByBounce(way)) : forecast.Predict(way.cell, shot);
    const int clearable = static_cast<int>(outcome.cleared.size());
    best.mostClearable = std::max(best.mostClearable, clearable);
    float worth = 0;
    if (outcome.marked > 0) {
      worth = WorthByMarks(outcome);
    } else {
      worth = WorthOf(outcome, rowsBelow, isNextAlike);
      // The error grows with the size of the worth, so a shot that promises much can be misjudged
      // by more.
      worth += Stray(habits_.misjudgement * std::abs(worth));
    }
    // How likely it is to get there; a shot that goes astray is in the way.
    const float error = AimErrorOf(way);
    // The chance that a normal error stays within the spread. With spread 0.75 and error 1.5 it is
    // about 0.38, so a worth of 5 falls to 5 * 0.38 - 0.62, about 1.3. Without an error there is
    // nothing to divide by, and the shot is certain.
    const float chance = error > 0 ? std::erf(way.spread / error / std::sqrt(2.0f)) : 1;
    worth = worth * chance - (1 - chance);
    // Keeps mostClearable, which is the most over the ways so far and not that of the best one.
    if (worth > best.worth) best = {worth, way, clearable, best.mostClearable};
  }
  return best;
}

std::vector<shooter::VectorHex> SelfPlayer::StruckByBounce(const Way& way) const {
  const Vec2 from = level_->GetBubbleQueue()->ActiveBubble()->GetGameObject().transform.Position();
  shooter::TrajectoryData path;
  std::vector<shooter::VectorHex> cells;
  if (!level_->GetBubbleLauncher()->GetTrajectory(from, DirectionOf(way.angle), false, path)) return cells;
  // The last two points are the final stretch of the path, after any walls, and the targets are
  // looked for along it. The path must have at least two.
  const std::span last = std::span(path.WayPoints).last(2);
  for (const auto& object : BounceSuperBubble::FindTargets(last[0], last[1], *level_->Board))
    if (const auto* bubble = object->Get<IBubble>()) cells.push_back(bubble->Position());
  return cells;
}

float SelfPlayer::AimErrorOf(const Way& way) const {
  return way.isBanked ? habits_.bankError : habits_.aimError;
}

float SelfPlayer::Stray(float deviation) {
  // A sum of dice is normal enough.
  float sum = -6;
  // Twelve even draws from 0 to 1 have mean 6 and variance 12 * 1/12 = 1, so the sum less 6 is
  // spread like a standard normal one, but never beyond 6 deviations. The draws are made even if
  // the deviation is 0.
  for (int i = 0; i < 12; ++i) sum += static_cast<float>(random_.Double());
  return sum * deviation;
}

// --- the finger ---

void SelfPlayer::LoadSuper() {
  const SuperManager* supers = SuperManager::Current();
  auto* level = dynamic_cast<VuvavedBubbleShooter*>(level_.Get());
  if (level && supers && supers->supersAreEnabled && supers->IsFull()) level->ActivateSuper();
}

void SelfPlayer::Swap() {
  const shooter::BubbleQueue& queue = *level_->GetBubbleQueue();
  driver_.TapAt(engine::Camera::Main()->WorldToScreen(queue.GetPositionOfSpawnPoint(1)));
  // The tap's own frames are few enough that the change must still be under way; if nothing moves,
  // the tap had no effect.
  if (!queue.IsAnimating()) throw engine::DriverError("a tap on the queue doesn't swap");
  driver_.WaitUntil("the bubbles have changed places", [&] { return !queue.IsAnimating(); });
}

void SelfPlayer::ShootAt(float angle) {
  constexpr float kFlattest = 25.01f, kReach = 5;
  const Vec2 from = level_->GetBubbleQueue()->ActiveBubble()->GetGameObject().transform.Position();
  // A stray can push the angle beyond what Sweep has tried; this brings it back to just inside 25
  // to 155 degrees.
  angle = std::clamp(angle, kFlattest, 180 - kFlattest);
  driver_.TapAt(engine::Camera::Main()->WorldToScreen(from + DirectionOf(angle) * kReach));
}

}  // namespace game
