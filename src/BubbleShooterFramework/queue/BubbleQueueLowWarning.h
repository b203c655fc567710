/*
 * Joins a low count and a game in progress into one animator bool and a sound that plays twice.
 * The queue and the animator come from the serialized fields, while the shooter is handed over
 * through BindTo.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class AudioClip;
}  // namespace engine

namespace shooter {

class BubbleQueue;
class BubbleShooter;

// Warns while only a few shots are left, from the player's first action to the end of play.
class BubbleQueueLowWarning : public engine::Component {
 public:
  // The highest count that still warns; the lowest is 1.
  static constexpr int kLowWarningCount = 5;

  void BindTo(BubbleShooter* shooter);
  void UnbindFrom(BubbleShooter* shooter);

  bool IsWithinThreshold() const { return isWithinThreshold_; }
  void SetIsWithinThreshold(bool isWithinThreshold);
  bool IsGameActive() const { return isGameActive_; }
  void SetIsGameActive(bool isGameActive);

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void GameStart() { SetIsGameActive(true); }
  void GameEnd() { SetIsGameActive(false); }
  // Either kind of game over ends the warning, and a second chance makes it possible again.
  void OnGameOver(bool) { GameEnd(); }
  void OnBubbleCountChanged(int newAmount, bool hasBeenLow);
  void Change();
  engine::Routine PlaySound();

  engine::Ref<BubbleQueue> m_bubbleQueue;
  engine::Ref<engine::Animator> m_animator;
  std::string m_animatorBoolName = "lowBubble";
  std::shared_ptr<engine::AudioClip> m_sfx;
  // The wait between the first and the second play of the sound.
  float m_sfxRepeatTime = 0;  // Seconds.

  engine::Ref<BubbleShooter> shooter_;
  bool isWithinThreshold_ = false;
  bool isGameActive_ = false;
};

}  // namespace shooter
