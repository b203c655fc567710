/*
 * Plays out the end of a level: the character's win or lose clip, fireworks for the unused shots
 * with a label that counts them down, and the tap that cuts it short. The state is polled, so a
 * caller's loop asks AreUnderWay and HasCome and calls CountDown frame by frame.
 */
#include "rules/shooter/LevelEnding.h"

#include "BubbleShooterFramework/effects/BubbleFireworkLauncher.h"
#include "BubbleShooterFramework/queue/BubbleCounterLabel.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/characters/BaseNpcAnimationController.h"
#include "engine/animation/Tween.h"
#include "engine/device/Input.h"

namespace game {

SuperCharacter::SuperCharacter(BaseNpcAnimationController* character) : character_(character) {}

void SuperCharacter::Cheer() {
  // The callback owns a copy, since the object Cheer was called on may be a temporary, gone before
  // the clip ends.
  if (character_) character_->PlaySuperWumpleAnim("Win", [self = *this]() mutable { self.Leave(); });
}

// Shared, since the clip may outlast the wait.
std::shared_ptr<const bool> SuperCharacter::Sulk() {
  // Starts false without a character, so nobody waits for a clip that never plays.
  const auto isSulking = std::make_shared<bool>(bool(character_));
  if (character_) character_->PlaySuperWumpleAnim("Lose", [isSulking] { *isSulking = false; });
  return isSulking;
}

void SuperCharacter::Leave() {
  if (!character_) return;
  engine::GameObject& object = character_->Object();
  engine::Vec3 aside = object.transform.Position();
  aside.x = -50;
  engine::MoveTo(object, aside, 2).With(engine::Ease::InCubic);
}

LeftoverFireworks::LeftoverFireworks(const shooter::BubbleQueue& queue,
                                     shooter::BubbleFireworkLauncher* launcher) {
  // An infinite queue counts as 0 shots; both references then stay null and the other methods do
  // nothing.
  const int shots = queue.isBubbleInfinite ? 0 : queue.BubbleCount();
  if (!launcher || shots <= 0) return;
  show_ = launcher;
  label_ = queue.Object().GetInChildren<shooter::BubbleCounterLabel>();
  show_->StartBubbleFireworks(shots);
}

bool LeftoverFireworks::AreUnderWay() const {
  return show_ && (show_->IsPlaying() || show_->HasBubblesInTheAir());
}

void LeftoverFireworks::CountDown() const {
  if (show_ && label_) label_->SetBubbleCount(show_->BubbleCount());
}

void LeftoverFireworks::End() const {
  if (label_) label_->SetBubbleCount(0);
}

bool ImpatientTap::HasCome() const {
  constexpr double kSurprise = 0.8;
  // Measured from construction: a press after 0.5 s is ignored, one after 0.9 s counts.
  return engine::Input::WasPressed() && engine::Time::Now() - begin_ > kSurprise;
}

}  // namespace game
