/*
 * Turns a held pointer into a path of wall bounces, shows it on the aim line, and on release sends
 * the active bubble along it. Each late update aims, which refreshes trajectory_, lets go, which
 * uses it up, or forgets it while input is blocked. GetTrajectory builds the path from circle
 * casts, one leg at a time, and mirrors the direction between legs. The flight is a coroutine, and
 * its handle flight_ blocks aiming until it ends. Init has to supply the board first, because the
 * cell radius comes from it.
 */
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"

#include <cmath>

#include "BubbleShooterFramework/aiming/AimLine.h"
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/aiming/MouseInput.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/base/Log.h"
#include "engine/canvas/Pointers.h"
#include "engine/device/Input.h"
#include "engine/objects/World.h"
#include "engine/physics/Physics.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

using engine::CastHit;
using engine::Vec2;
using game::LogIt;

ENGINE_COMPONENT(BubbleLauncher);

namespace {

constexpr float kFlattestShot = 25;  // Degrees from either side.
constexpr int kMostLegs = 9;

// The nearest thing that a moving circle meets.
CastHit Cast(Vec2 from, float radius, Vec2 direction, engine::LayerMask layers) {
  // There is room for one hit only. A miss leaves it as constructed, and callers recognise that by
  // the null object.
  CastHit hit;
  engine::Physics::CircleCast(from, radius, direction, engine::kEndless, layers, {&hit, 1});
  return hit;
}

bool IsOn(const CastHit& hit, int layer) {
  return hit.object && hit.object->Layer() == layer;
}

bool CanBeShotAlong(Vec2 direction) {
  // Exactly the limit is allowed, whatever the rounding says.
  constexpr float kRounding = 1e-4f;
  // Left and right count alike through abs. A direction of (-1, 0.5) rises about 26.6 degrees and
  // passes, (1, 0.4) rises about 21.8 and doesn't. Downward gives a negative angle and is refused
  // too.
  float fromSide = std::atan2(direction.y, std::abs(direction.x)) / engine::kDegrees;
  return fromSide >= kFlattestShot - kRounding;
}

// Uses up some of the way that is left; true on arrival.
bool MoveTowards(engine::Transform& mover, Vec2 target, float& wayLeft) {
  const Vec2 position = mover.Position();
  const Vec2 rest = target - position;
  const float distance = rest.Length();
  // With 0.5 left and a target 0.3 away, it arrives and 0.2 remains for the next leg. With the
  // target 2 away, it covers a quarter of the distance and nothing remains. A distance of zero
  // counts as arrival, so it is never divided by.
  const bool arrives = distance <= wayLeft;
  mover.SetPosition({arrives ? target : position + rest * (wayLeft / distance), mover.Position().z});
  wayLeft = arrives ? wayLeft - distance : 0;
  return arrives;
}

}  // namespace

void BubbleLauncher::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_aimLineMode", m_aimLineMode);
  f("bounceSfx", bounceSfx);
  f("bubbleFireSfx", bubbleFireSfx);
  f("aimLineOffset", aimLineOffset);
  f("smallBubbleRadiusFactor", smallBubbleRadiusFactor);
  f("m_shootingSpeed", m_shootingSpeed);
  f("aimLine", aimLine);
}

void BubbleLauncher::Init(IBoard* board, BubbleQueue* bubbleQueue) {
  board_ = board;
  bubbleQueue_ = bubbleQueue;
  trajectory_ = {};
}

void BubbleLauncher::Finish() {
  if (aimLine) aimLine->Clear();
  SetAimLineMode(AimLineMode::basic);
}

void BubbleLauncher::SetAimLineMode(AimLineMode mode) {
  m_aimLineMode = mode;
  // The line learns only whether the mode is basic. What sets bounces2 apart from infinite is
  // decided in PointsToShow.
  if (aimLine) aimLine->SetIsNormal(mode == AimLineMode::basic);
}

void BubbleLauncher::SetBubbleIndexForAimline(int bubbleIndex) {
  if (aimLine) aimLine->SetImpactAimLineBubbleIndex(bubbleIndex);
}

// --- aiming ---

void BubbleLauncher::OnLateUpdate() {
  // The finger put down last aims, unless another shows a line.
  for (const engine::Touch& touch : engine::Input::Touches())
    if (touch.phase == engine::TouchPhase::Began && trajectory_.WayPoints.empty()) finger_ = touch.id;
  const MouseInput mouse = MouseInput::GetMouse(finger_);
  // Read before the next line clears it: in the frame of the release the pointer is no longer
  // held, yet that release must still be ignored.
  const bool beganElsewhere = firstTouch;
  if (!mouse.mouseDown) firstTouch = false;
  if (IsBlocked() || !(mouse.mouseDown || mouse.mouseUp)) return ForgetAim();
  if (beganElsewhere) return;
  if (mouse.mouseDown) Aim(mouse.mouseInWorldSpace);
  // A release without a hold doesn't aim again, so the shot takes the path of the last frame that
  // aimed.
  if (mouse.mouseUp) LetGo();
}

bool BubbleLauncher::IsBlocked() const {
  return !shootingEnabled || !isApplicationFocus_ || IsShooting() ||
         InputLocker::IsLocked(InputLocker::SHOOT) || !bubbleQueue_ || bubbleQueue_->IsAnimating() ||
         bubbleQueue_->IsPressedBy(finger_) || !bubbleQueue_->ActiveBubble() ||
         engine::Pointers::IsOverInterface(finger_);
}

void BubbleLauncher::ForgetAim() {
  // Empty way points also let the next finger that is put down take over the aiming.
  trajectory_.WayPoints.clear();
  if (aimLine) aimLine->Clear();
}

void BubbleLauncher::Aim(Vec2 pointer) {
  const IBubble& active = *bubbleQueue_->ActiveBubble();
  const Vec2 from = active.GetGameObject().transform.Position();
  // Whoever goes back to the sling keeps the shot.
  const bool isBack = Distance(pointer, from) < 2 * board_->CellRadius();
  // GetTrajectory writes straight into trajectory_, so this call is also what stores the path for
  // LetGo.
  if (isBack || !GetTrajectory(from, pointer - from, false, trajectory_)) return ForgetAim();
  if (!aimLine) return;
  aimLine->SetColorMask(active.GetBubbleColorMask());
  aimLine->bubbleBeingHit = trajectory_.HitBubble;
  aimLine->SetWorldSpacePoints(PointsToShow());
  // LetGo reads this flag back to refuse the shot, so it has to be set anew for each path.
  aimLine->SetIsDisabled(BanksTooOften(active, trajectory_) || (IsWasted && IsWasted(trajectory_)));
}

std::vector<Vec2> BubbleLauncher::PointsToShow() const {
  // Needs at least two points, which a successful GetTrajectory guarantees.
  std::vector<Vec2> points = trajectory_.WayPoints;
  const std::size_t count = points.size();
  const Vec2 first = (points[1] - points[0]).Normalized();
  const Vec2 last = (points[count - 1] - points[count - 2]).Normalized();
  points.front() += first * aimLineOffset;
  points.back() += last * board_->CellRadius();

  // A short line ends soon after its last bounce.
  constexpr float kShortEnd = 1, kEnd = 2;
  // Basic keeps three points, so one bounce, and bounces2 keeps four. Infinite asks for more than
  // there are and always returns early. In basic mode a straight shot has two points and stays
  // whole, while after a bounce a leg of 6 units is cut to 2 and one of 0.8 is left as it is.
  const std::size_t shown = m_aimLineMode == AimLineMode::basic      ? 3
                            : m_aimLineMode == AimLineMode::bounces2 ? 4
                                                                     : count + 1;
  if (count < shown) return points;
  points.resize(shown);
  const Vec2 bounce = points[shown - 2], rest = points.back() - bounce;
  if (rest.Length() > kShortEnd) points.back() = bounce + rest.Normalized() * kEnd;
  return points;
}

bool BubbleLauncher::BanksTooOften(const IBubble& shot, const TrajectoryData& path) {
  // Three points are launch, one bounce and landing; a fourth means a second bounce.
  return shot.GetBubbleType() == BubbleType::BounceSuper && path.WayPoints.size() > 3;
}

void BubbleLauncher::LetGo() {
  LogIt::Brask(this, "trajectoryData has " + std::to_string(trajectory_.WayPoints.size()) + " waypoints.");
  TrajectoryData path = std::exchange(trajectory_, {});
  // Asked before ForgetAim clears the line that holds the answer.
  const bool isRefused = aimLine && aimLine->IsDisabled();
  ForgetAim();
  if (path.WayPoints.size() < 2) return;
  if (isRefused) return ShotKeptEvent();
  // Taken from the queue only after both refusals, so that a shot that is kept leaves the queue
  // untouched.
  IBubble* bubble = bubbleQueue_->Dequeue();
  if (dynamic_cast<IDontLandOnBoard*>(bubble)) {
    // The same way, but on through the bubbles.
    TrajectoryData through;
    if (GetTrajectory(path.WayPoints[0], path.WayPoints[1] - path.WayPoints[0], true, through))
      path = through;
  }
  Shoot(bubble, path, m_shootingSpeed);
}

// --- the path ---

bool BubbleLauncher::GetTrajectory(Vec2 initialPoint, Vec2 direction, bool ignoreBubbles,
                                   TrajectoryData& trajectoryData) const {
  // Cleared first, so that every refusal below leaves the caller with an empty path.
  trajectoryData = {};
  if (!CanBeShotAlong(direction)) return false;
  direction = direction.Normalized();
  std::vector<Vec2> path{initialPoint};
  engine::GameObject* stop = nullptr;
  while (!stop) {
    const std::optional<Leg> leg = FindLeg(path.back(), direction, ignoreBubbles);
    if (!leg) return false;
    stop = leg->stop;
    // The narrow cast can put the end behind the start of the leg. Such a leg is dropped and the
    // bubble lands at its last bounce; on the first leg that leaves one point, which is refused
    // below.
    if (stop && leg->end.y < path.back().y) break;
    if (path.size() > kMostLegs) {
      engine::Log::Warning("Going On Infinite Loop. Breaking the loop.");
      return false;
    }
    path.push_back(leg->end);
    // Walls are taken as upright: only the sideways part turns round, so the shot keeps climbing.
    direction.x = -direction.x;
  }
  if (path.size() < 2) {
    LogIt::Error(this, "Cannot have a trajectory with 1 points. Went through 0 raycasts.");
    return false;
  }
  trajectoryData = {std::move(path), stop->GetInChildren<IBubble>()};
  return true;
}

std::optional<BubbleLauncher::Leg> BubbleLauncher::FindLeg(Vec2 from, Vec2 direction,
                                                           bool ignoreBubbles) const {
  // Away from the wall that the bubble touches.
  const Vec2 start = from + direction * 0.1f;
  const float radius = board_->CellRadius(), smallRadius = radius * smallBubbleRadiusFactor;
  // Without the board and sink hole layers, the shot passes on until a wall or a stopper.
  const engine::LayerMask layers =
      ignoreBubbles ? engine::Layers(kWallLayer, kStopperLayer)
                    : engine::Layers(kBoardLayer, kWallLayer, kStopperLayer, kSinkHoleLayer);

  const CastHit big = Cast(start, radius, direction, layers);
  if (!big.object) return std::nullopt;
  if (IsOn(big, kWallLayer)) return Leg{big.center};
  // What the shot only grazes doesn't stop it.
  const CastHit small = Cast(from, smallRadius, direction, layers);
  if (!small.object) return Leg{big.center};
  // The full circle met something else first, but the narrow one gets past it to the wall. A cast
  // against walls alone then finds where the full bubble touches.
  if (IsOn(small, kWallLayer)) {
    const CastHit wall = Cast(start, radius, direction, engine::Layers(kWallLayer));
    return Leg{wall.object ? wall.center : big.center};
  }
  // The narrow circle gets closer than the whole bubble could, so the end is drawn back by the
  // difference; into a sink hole it goes on instead. With a radius of 0.5 and a factor of 0.4 that
  // is -0.3 or +0.7.
  const float further = IsOn(small, kSinkHoleLayer) ? smallRadius + radius : smallRadius - radius;
  return Leg{small.center + direction * further, small.object};
}

// --- flight ---

void BubbleLauncher::Shoot(IBubble* thrownBubble, const TrajectoryData& trajectoryData, float speed) {
  if (IsShooting()) {
    LogIt::Error(this, "Attempting to Shoot while we are already shooting.");
    return;
  }
  lastBubbleShot_ = thrownBubble;
  // Started before the event is raised, so that its handlers can already find the shot under way.
  flight_ = StartRoutine(ShootBubbleCoroutine(thrownBubble, trajectoryData, speed));
  game::AudioManager::Instance().PlaySoundEffect(bubbleFireSfx);
  BubbleThrownEvent(thrownBubble);
}

// The path is held by value and the bubble by Ref, because the flight outlasts the call. A bubble
// destroyed on the way ends it without a landing.
engine::Routine BubbleLauncher::ShootBubbleCoroutine(engine::Ref<IBubble> bubble, TrajectoryData path,
                                                     float speed) {
  if (bubbleQueue_) bubbleQueue_->PlayFireAnimation();
  // What moves the launcher doesn't move the shot.
  bubble->GetGameObject().SetParent(nullptr);
  if (auto* notified = dynamic_cast<INotifyWhenShot*>(bubble.Get())) notified->NotifyShot();
  auto* staysOff = dynamic_cast<IDontLandOnBoard*>(bubble.Get());

  const long long begin = engine::Time::Frame();
  // At speed 30 and 60 frames a second this is 0.5 units. What a leg leaves over goes into the
  // next, so a bounce costs no time.
  float wayLeft = speed * engine::Time::Delta();
  for (std::size_t i = 1; i < path.WayPoints.size(); ++i) {
    while (!(staysOff && staysOff->IsDone()) &&
           !MoveTowards(bubble->GetGameObject().transform, path.WayPoints[i], wayLeft)) {
      co_await engine::NextFrame();
      if (!bubble) co_return;
      wayLeft = speed * engine::Time::Delta();
    }
    // The last point is the landing, not a wall.
    if (i + 1 < path.WayPoints.size()) OnBubbleHitWall();
  }
  // A path short enough for one frame gets here without having waited.
  if (engine::Time::Frame() == begin) co_await engine::NextFrame();
  if (!bubble) co_return;
  if (staysOff) {
    staysOff->FinishedTrajectory();
  } else {
    OnBubbleLanded(bubble.Get(), path.HitBubble.Get());
  }
}

void BubbleLauncher::OnBubbleHitWall() {
  game::AudioManager::Instance().PlaySoundEffect(bounceSfx);
}

void BubbleLauncher::OnBubbleLanded(IBubble* thrownBubble, IBubble* hitBubble) {
  // The launcher doesn't put the bubble on the board itself but leaves that to the handlers, so a
  // landing that nobody hears is logged.
  if (!BubbleLandedEvent.HasHandlers()) LogIt::Error(this, "OnBubbleLanded has no listeners.");
  BubbleLandedEvent(thrownBubble, hitBubble);
}

}  // namespace shooter
