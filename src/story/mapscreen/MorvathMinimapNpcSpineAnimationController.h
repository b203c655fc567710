#pragma once

#include "content/characters/BaseNpcAnimationController.h"

namespace engine {
class SkeletonRenderer;
}

namespace game {

// The villain at the end of the event map. His skeleton begins with the start clip; what follows it is
// decided here.
class MorvathMinimapNpcSpineAnimationController : public BaseNpcAnimationController {
 public:
  // He is beaten, and goes when his start clip next ends.
  void SetLose();

  void Idle() override;
  // The player's win, and so his defeat.
  void Win() override;

  // He stands beside no board: these throw.
  void SetSkin(const std::string&) override { Unsupported(); }
  void Hit() override { Unsupported(); }
  void Miss() override { Unsupported(); }
  void Super() override { Unsupported(); }
  void Lose(Callback) override { Unsupported(); }
  void LoopSuperWumpleAnim(const std::string&) override { Unsupported(); }
  void PlaySuperWumpleAnim(const std::string&, Callback) override { Unsupported(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override { StartRoutine(ListenToSkeleton()); }
  void OnDisable() override;

 private:
  using Self = MorvathMinimapNpcSpineAnimationController;

  [[noreturn]] static void Unsupported();
  engine::Routine ListenToSkeleton();
  void HandleComplete(const std::string& clip);
  engine::Routine Die();

  engine::Ref<engine::SkeletonRenderer> skeleton;
  std::string m_idleClip, m_loseClip, m_startClip;
  float m_dieDelay = 0.25f;

  bool m_lose = false;
};

}  // namespace game
