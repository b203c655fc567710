/*
 * Tells whether the active bubble, sent along a given path, would clear nothing, and whether that
 * is so for nearly all directions. Include looks in turn for foam on the way, for what a bounce or
 * a bucket would take, and last asks the forecast about the landing cell; the first gain found
 * settles it. IncludeNearlyAll puts a fan of directions through Include.
 */
#include "rules/aiming/WastedShots.h"

#include <algorithm>
#include <cmath>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/kinds/FoamBubble.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/objects/GameObject.h"
#include "rules/blasts/ColorClearBoosterBubbleManager.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/shooter/WumpleBoard.h"
#include "rules/supers/BounceSuperBubble.h"

namespace game {

using shooter::BubbleType;
using shooter::IBubble;

// Binds the active bubble by reference, so the queue must hold one by now.
WastedShots::WastedShots(const VuvavedBubbleShooter& level)
    : level_(level),
      shot_(*level.GetBubbleQueue()->ActiveBubble()),
      forecast_(*level.Board, level.FirstRowIndex) {}

bool WastedShots::Include(const shooter::TrajectoryData& path) {
  const auto& board = dynamic_cast<const WumpleBoard&>(*level_.Board);
  const std::vector<engine::Vec2>& points = path.WayPoints;
  // Foam near any leg counts as a gain, wherever the shot ends.
  for (std::size_t i = 1; i < points.size(); ++i)
    if (!shooter::FoamBubble::FindOnWay(points[i - 1], points[i], board.CellRadius()).empty()) return false;
  // Judged by the last leg alone, so the path needs two points or more.
  if (shot_.GetBubbleType() == BubbleType::BounceSuper)
    return std::ranges::none_of(
        BounceSuperBubble::FindTargets(points[points.size() - 2], points.back(), board),
        [](const auto& object) {
          const auto* bubble = object->template Get<IBubble>();
          return bubble && bubble->IsPoppable();
        });
  shooter::VectorHex landing = board.FindLanding(points.back());
  if (shot_.GetBubbleType() == BubbleType::ColorClearBooster && path.HitBubble) {
    if (!ColorClearBoosterBubbleManager::CalculateBubblesToPop(*path.HitBubble, board).empty()) return false;
    // Going into the bubble, it touches those around it.
    landing = path.HitBubble->Position();
  }
  return forecast_.Predict(landing, shot_).cleared.empty();
}

bool WastedShots::IncludeNearlyAll() {
  constexpr int kFew = 8;                          // One in so many.
  constexpr float kFurthestAside = 64, kStep = 2;  // Degrees from straight up.
  const engine::Vec2 from = shot_.GetGameObject().transform.Position();
  int useful = 0, all = 0;
  for (float aside = -kFurthestAside; aside <= kFurthestAside; aside += kStep) {
    const engine::Vec2 direction{std::sin(aside * engine::kDegrees), std::cos(aside * engine::kDegrees)};
    shooter::TrajectoryData path;
    // A direction without a possible path adds to all, but never to useful.
    const bool isPossible = level_.GetBubbleLauncher()->GetTrajectory(from, direction, false, path) &&
                            !shooter::BubbleLauncher::BanksTooOften(shot_, path);
    useful += isPossible && !Include(path);
    ++all;
  }
  // The fan has 65 directions, from -64 to 64 by 2. With 8 useful ones 64 < 65 holds, with 9 it is
  // 72 and fails.
  return kFew * useful < all;
}

}  // namespace game
