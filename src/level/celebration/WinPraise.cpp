/*
 * Shows the words of praise and a sum of berries that grows during the fireworks. At the win it
 * counts the reward without any shots left over; then each burst that the firework launcher
 * reports adds the bonus of one shot and, while the words are at full size, sends a text flying to
 * the sum.
 */
#include "level/celebration/WinPraise.h"

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/effects/BubbleFireworkLauncher.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/animation/Tween.h"
#include "engine/objects/World.h"
#include "engine/render/TextMesh.h"
#include "engine/resources/Template.h"
#include "level/play/LevelReward.h"
#include "level/play/WumpleGameInitializer.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "ui/texts/BaseLocalizer.h"

namespace game {

ENGINE_COMPONENT(WinPraise);

void WinPraise::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("words", words);
  f("sum", sum);
  f("gain", gain);
}

void WinPraise::OnEnable() {
  if (auto* initializer = engine::FindFirst<WumpleGameInitializer>())
    initializer->BubbleShooterInstantiated.AddIfNew(this, &WinPraise::OnShooterMade);
}

void WinPraise::OnShooterMade(shooter::BubbleShooter* shooter) {
  shooter_ = shooter;
  shooter->WinEventStart.AddIfNew(this, &WinPraise::OnWinStart);
}

void WinPraise::OnWinStart() {
  const shooter::BubbleQueue& queue = *shooter_->GetBubbleQueue();
  // An infinite queue has no last shot, whatever it counts.
  const bool wasLastShot = !queue.isBubbleInfinite && queue.BubbleCount() == 0;
  words->SetId(wasLastShot ? "Level_Won_LastShot" : "Level_Won");
  LevelReward reward;
  // 0 shots here, since OnShotBurst adds them one by one.
  reward.ComputeBerryBonus(shooter_->LevelData()->targetWinRate, 0);
  Count(reward.Berries());
  // Without a launcher the sum stays at its first value.
  if (auto* fireworks = shooter_->FireworkLauncher())
    fireworks->BubblePopEndedEvent.AddIfNew(this, &WinPraise::OnShotBurst);
}

void WinPraise::OnShotBurst(shooter::IBubble* shot) {
  constexpr float kFlight = 0.4f;
  LevelReward reward;
  reward.ComputeBerryBonus(0, 1);
  const int berries = reward.shotsRemainingBerryBonus;
  // Counted before the look at the scale, so that the sum is right even when no text flies any
  // more. From 50, a shot worth 5 makes 55.
  Count(berries_ + berries);
  // The words make way for the popups.
  if (GetTransform().LocalScale().x < 1) return;
  engine::GameObject& flying = engine::Instantiate(gain);
  flying.Get<engine::TextMesh>()->text = "+" + std::to_string(berries);
  flying.transform.SetPosition(shot->GetGameObject().transform.Position());
  engine::MoveTo(flying, sum->GetTransform().Position(), kFlight)
      .With(engine::Ease::InCubic)
      .OnEnd([flying = engine::Ref(&flying)] { engine::Destroy(flying.Get()); });
}

void WinPraise::Count(int berries) {
  berries_ = berries;
  sum->text = std::to_string(berries);
}

}  // namespace game
