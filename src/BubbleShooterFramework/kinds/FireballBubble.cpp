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
  const engine::Vec3 position = GetTransform().Position();
  if (lastRow_ && position.y >= *lastRow_) {
    GetTransform().SetPosition({position.x, *lastRow_, position.z});
    return Finish();
  }
  if (previousPosition_ == engine::Vec2(position)) return Finish();
  Burn();
  previousPosition_ = position;
}

void FireballBubble::Burn() {
  std::array<engine::GameObject*, 32> touched;
  const int count = engine::Physics::OverlapCircle(GetTransform().Position(), Board()->CellRadius() / 2,
                                                   engine::Layers(kBoardLayer), touched);
  auto heightOf = [](const engine::GameObject* object) { return object->transform.Position().y; };
  const std::span found(touched.data(), count);
  if (!lastRow_ && count > 0)
    lastRow_ = heightOf(*std::ranges::min_element(found, {}, heightOf)) +
               Board()->VerticalDistanceBetweenBubbles() * static_cast<float>(rowLength - 1);
  constexpr float kRounding = 1e-3f;
  for (engine::GameObject* object : found) {
    auto* bubble = object->Get<IBubble>();
    if (bubble && !bubble->IsLeaving() && heightOf(object) <= *lastRow_ + kRounding)
      bubble->SchedulePop(0, false);
  }
}

void FireballBubble::Finish() {
  isDone_ = true;
  SchedulePop(0, false);
  BaseBubble::Activate();
}

}  // namespace shooter
