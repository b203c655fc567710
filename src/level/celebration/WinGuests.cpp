/*
 * Brings figures onto the screen when a level is won. It finds the initializer, waits for its
 * shooter and subscribes to the shooter's WinEventStart. Each guest then runs a JumpIn routine of
 * its own, so that they leap one after the other; the captive villager, if the level has one, must
 * first be loaded and jumps when its model is there.
 */
#include "level/celebration/WinGuests.h"

#include <algorithm>

#include "content/characters/CollectNpcAnimController.h"
#include "content/characters/CollectionNpcAnimationLoader.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/SkeletonPlayer.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "level/play/WumpleGameInitializer.h"
#include "progression/missions/MissionService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/analytics/UserLevelStats.h"

namespace game {

ENGINE_COMPONENT(WinGuests);

namespace {

using Initializer = WumpleGameInitializer;

constexpr int kFewest = 3;
constexpr const char* kCheer = "happy";

// Empty for a chest, and where somebody else's levels are played.
std::string CaptiveOf(const shooter::BubbleShooter& shooter) {
  const auto* ours = dynamic_cast<const VuvavedBubbleShooter*>(&shooter);
  const bool isOfMainMap =
      !Initializer::isTestGame() && !Initializer::isInfinityGame() && !Initializer::isMinimapGame();
  if (!ours || !ours->hasRainbowChest() || !isOfMainMap || !MissionService::Instance()) return {};
  // A negative index counts as 0.
  return MissionService::GetNpcRewardForMission(std::max(Initializer::LevelIndex(), 0));
}

}  // namespace

void WinGuests::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("pomble", pomble);
  f("places", places);
  f("captivePlace", captivePlace);
  f("captiveSize", captiveSize);
}

void WinGuests::OnEnable() {
  if (auto* initializer = engine::FindFirst<Initializer>())
    initializer->BubbleShooterInstantiated.AddIfNew(this, &WinGuests::OnShooterMade);
}

void WinGuests::OnShooterMade(shooter::BubbleShooter* shooter) {
  shooter_ = shooter;
  shooter->WinEventStart.AddIfNew(this, &WinGuests::OnWinStart);
}

void WinGuests::OnWinStart() {
  // With 5 places, 0 collected make 3 guests and 9 make 5. The number of places has the last word,
  // so places[i] stays in range.
  const int count =
      std::min(std::max(*UserLevelStats::collectedItems, kFewest), static_cast<int>(places.size()));
  for (int i = 0; i < count; ++i) {
    constexpr float kOneAfterTheOther = 0.11f;
    engine::GameObject& guest = engine::Instantiate(pomble, &Object());
    StartRoutine(JumpIn(&guest, places[i], kOneAfterTheOther * static_cast<float>(i)));
  }
  if (const std::string captive = CaptiveOf(*shooter_); !captive.empty()) StartRoutine(FetchCaptive(captive));
}

// The id is taken by value: the caller's string is gone while the routine still waits for the
// model.
engine::Routine WinGuests::FetchCaptive(std::string id) {
  const BasePlaceableData* villager = WumpleDatabase::Instance()->TryGetBasePlaceableData(id);
  if (!villager) co_return;
  const CollectionNpcAnimationLoader loader(this);
  CollectNpcAnimController* model = co_await loader.GetAnimInstanceAsync(id, villager->modelData, &Object());
  if (!model) co_return;
  model->GetTransform().SetLocalScale(captiveSize);
  model->SetSortingLayer("BubbleQueueBack");
  model->SetIsCelebrating(true);
  co_await JumpIn(&model->Object(), captivePlace, 0);
}

engine::Routine WinGuests::JumpIn(engine::Ref<engine::GameObject> guest, engine::Vec2 place, float delay) {
  constexpr float kSeconds = 0.6f, kHeight = 3.2f, kBelowTheScreen = -5;
  const engine::Vec2 start{place.x * 0.7f, place.y + kBelowTheScreen};
  // Set before the delay, so that a guest does not wait in view at the spot where it was made.
  guest->transform.SetLocalPosition(start);
  co_await engine::Seconds(delay);
  for (float t = 0; guest && t < 1; t += engine::Time::Delta() / kSeconds) {
    // The added parabola is 0 at both ends and kHeight in the middle. For the place (2, 1) the
    // guest starts at (1.4, -4) and is at (1.7, 1.7) at half time.
    guest->transform.SetLocalPosition(Lerp(start, place, t) + engine::Vec2{0, 4 * kHeight * t * (1 - t)});
    co_await engine::NextFrame();
  }
  if (!guest) co_return;
  // The steps seldom meet t = 1 exactly, so the place is set outright.
  guest->transform.SetLocalPosition(place);
  if (auto* figure = guest->GetInChildren<engine::SkeletonRenderer>()) figure->Play(kCheer, true);
}

}  // namespace game
