/*
 * Burns a vertical stretch of the board along the path that the bubble flies. After Activate,
 * OnLateUpdate hands the way since the last frame to BurnAlong, which calls Burn at short
 * intervals. The first bubbles that Burn touches fix lastRow_, and reaching that height, or
 * standing still for a frame, leads to Finish.
 */
#include "BubbleShooterFramework/kinds/FireballBubble.h"

#include <algorithm>
#include <array>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "engine/objects/GameObject.h"
#include "engine/physics/Physics.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

ENGINE_COMPONENT(FireballBubble);

void FireballBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("rowLength", rowLength);
  f("swooshSfx", swooshSfx);
}

void FireballBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  isDone_ = isActivated_ = false;
  previousPosition_.reset();
  lastRow_.reset();
}

void FireballBubble::Activate() {
  isActivated_ = true;
  game::AudioManager::Instance().PlaySoundEffect(swooshSfx);
}

void FireballBubble::OnLateUpdate() {
  if (!isActivated_ || isDone_ || !Board()) return;
  const engine::Vec2 position = GetTransform().Position();
  // Empty in the first frame after activation, so that frame can't count as standing still and
  // burns only in place.
  const std::optional<engine::Vec2> previous = std::exchange(previousPosition_, position);
  if (previous == position) return Finish();
  BurnAlong(previous.value_or(position), position);
}

// In short steps, since a slow frame carries it further than a row.
void FireballBubble::BurnAlong(engine::Vec2 from, engine::Vec2 to) {
  const float longestStep = Board()->CellRadius() / 4;
  // With a cell radius of 0.5 a step is at most 0.125, so a move of 1.0 gives 1 + 8 = 9 steps. The
  // 1 keeps the division below from being by zero.
  const int steps = 1 + static_cast<int>((to - from).Length() / longestStep);
  for (int step = 1; step <= steps; ++step) {
    engine::Vec2 place = Lerp(from, to, static_cast<float>(step) / static_cast<float>(steps));
    const bool isAtEnd = lastRow_ && place.y >= *lastRow_;
    if (isAtEnd) place.y = *lastRow_;
    Burn(place);
    if (!isAtEnd) continue;
    GetTransform().SetPosition({place, GetTransform().Position().z});
    return Finish();
  }
}

void FireballBubble::Burn(engine::Vec2 place) {
  std::array<engine::GameObject*, 32> touched;
  const int count =
      engine::Physics::OverlapCircle(place, Board()->CellRadius() / 2, engine::Layers(kBoardLayer), touched);
  auto heightOf = [](const engine::GameObject* object) { return object->transform.Position().y; };
  const std::span found(touched.data(), count);
  // Set once, from the lowest bubble touched. A rowLength of 6 puts the end five row distances
  // above it, so that the lowest row counts as the first.
  if (!lastRow_ && count > 0)
    lastRow_ = heightOf(*std::ranges::min_element(found, {}, heightOf)) +
               Board()->VerticalDistanceBetweenBubbles() * static_cast<float>(rowLength - 1);
  constexpr float kRounding = 1e-3f;
  for (engine::GameObject* object : found) {
    auto* bubble = object->Get<IBubble>();
    // The small margin keeps rounding from sparing bubbles of the last row itself.
    if (bubble && !bubble->IsLeaving() && heightOf(object) <= *lastRow_ + kRounding)
      bubble->SchedulePop(0, false);
  }
}

// The base activation waits until here, when the flight is over, instead of running in Activate.
void FireballBubble::Finish() {
  isDone_ = true;
  SchedulePop(0, false);
  BaseBubble::Activate();
}

}  // namespace shooter
