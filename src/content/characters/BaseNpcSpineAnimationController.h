#pragma once

#include <vector>

#include "content/characters/BaseNpcAnimationController.h"
#include "foundation/collections/Raffle.h"

namespace engine {
class SkeletonPlayer;
class SkeletonView;
}  // namespace engine

namespace game {

struct IdleClip {
  std::string name;
  int weight = 0;

  void Fields(engine::Fields& f);
};

struct SometimesClip {
  std::string name;
  float chance = 0;  // From 0 to 1.

  void Fields(engine::Fields& f);
};

// A character on a skeleton. Between its reactions it idles, in one of several ways.
class BaseNpcSpineAnimationController : public BaseNpcAnimationController {
 public:
  void Idle() override;
  void Hit() override;
  void Miss() override;
  void Super() override;
  void Win() override;
  void Lose(Callback finishedCallback) override;
  void LoopSuperWumpleAnim(const std::string& animClipName) override;
  void PlaySuperWumpleAnim(const std::string& animClipName, Callback finishedCallback) override;
  bool HasClip(const std::string& animClipName) const;

  void Fields(engine::Fields& f) override;

 protected:
  // Null for a character without one.
  virtual engine::SkeletonView* View() const = 0;

  void OnEnable() override;
  void OnDisable() override;

 private:
  // Null while the skeleton isn't ready.
  engine::SkeletonPlayer* AnimationState() const;
  engine::Routine WatchIdling();
  void OnIdleCompleted(const std::string& clip);
  void PlaySometimes(const SometimesClip& clip);
  void PlayThenIdle(const std::string& clip);
  void PlayAndReport(const std::string& clip, Callback finishedCallback);
  void OnClipCompleted(const std::string& clip);

  std::vector<IdleClip> m_idleClips;  // The first is the usual one.
  SometimesClip m_hitClip;
  SometimesClip m_missClip;
  std::string m_superClipName = "Super";
  std::string m_winClipName;
  std::string m_loseClipName = "Lose";

  std::string playingAnimClipName_;
  Callback animFinishedCallback_;
  Raffle<std::string> idleRaffle_;
};

}  // namespace game
