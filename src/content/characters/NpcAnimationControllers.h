#pragma once

#include "content/characters/BaseNpcSpineAnimationController.h"

namespace engine {
class ImageView;
class SkeletonRenderer;
}  // namespace engine

namespace game {

// A character in the world.
class NpcSkeletonAnimationController : public BaseNpcSpineAnimationController {
 public:
  // The default skin stands in for one that the skeleton lacks.
  void SetSkin(const std::string& skinName) override;
  void Fields(engine::Fields& f) override;

 protected:
  engine::SkeletonView* View() const override;

 private:
  engine::Ref<engine::SkeletonRenderer> m_skeletonAnimation;
};

// A character on a canvas.
class NpcSkeletonGraphicController : public BaseNpcSpineAnimationController {
 public:
  void SetSkin(const std::string& skinName) override;
  void Fields(engine::Fields& f) override;

 protected:
  engine::SkeletonView* View() const override;

 private:
  engine::Ref<engine::SkeletonRenderer> m_skeletonGraphic;
};

// A character that has only a still image so far. Nobody is kept waiting for it.
class StubImageNpcAnimationController : public BaseNpcAnimationController {
 public:
  void SetSkin(const std::string& skinName) override;
  void Idle() override { Decline(); }
  void Hit() override { Decline(); }
  void Miss() override { Decline(); }
  void Super() override { Decline(); }
  void Win() override { Decline(); }
  void Lose(Callback finishedCallback) override { Decline(finishedCallback); }
  void LoopSuperWumpleAnim(const std::string&) override { Decline(); }
  void PlaySuperWumpleAnim(const std::string&, Callback finishedCallback) override {
    Decline(finishedCallback);
  }
  void Fields(engine::Fields& f) override;

 private:
  void Decline(const Callback& finishedCallback = nullptr) const;

  engine::Ref<engine::ImageView> m_stubImage;
};

}  // namespace game
