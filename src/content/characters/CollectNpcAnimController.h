#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class AnimatorController;
class Graphic;
class Renderer;
class SkeletonRenderer;
}  // namespace engine

namespace game {

// The art of something that stands in the village.
class ICollectionAnimationController {
 public:
  virtual ~ICollectionAnimationController() = default;
  virtual void SetColor(engine::Color color) = 0;
  virtual engine::Transform& ArtTransform() const = 0;
  virtual void SetSortingLayer(std::string_view sortingLayer) = 0;
};

// A villager's or a decoration's art: a skeleton that its animator moves, or plain pictures. What the art
// can't do is left undone.
class CollectNpcAnimController : public engine::Component, public ICollectionAnimationController {
 public:
  static constexpr std::string_view PickedUpParameterName = "PickedUp";
  static constexpr std::string_view WalkingParameterName = "Walking";
  static constexpr std::string_view CelebratingParameterName = "RequestFulfilled";

  engine::Ref<engine::Graphic> clickTarget;

  // Models go under the first, skeletons under the second.
  engine::GameObject* ArtScalerRoot() const { return m_artScalerRoot.Get(); }
  engine::GameObject* ArtRoot() const { return m_artRoot.Get(); }
  // Takes the hit area, the views and the animator of a model that stands below it.
  void SetModel(engine::GameObject& model);
  void SetSkeletonAnimator(engine::SkeletonRenderer& skeleton,
                           std::shared_ptr<engine::AnimatorController> animatorController);

  bool IsPickedUp() const { return GetBool(PickedUpParameterName); }
  void SetPickedUp(bool isPickedUp) { SetBool(PickedUpParameterName, isPickedUp); }
  bool IsWalking() const { return GetBool(WalkingParameterName); }
  void SetIsWalking(bool isWalking) { SetBool(WalkingParameterName, isWalking); }
  bool IsCelebrating() const { return GetBool(CelebratingParameterName); }
  void SetIsCelebrating(bool isCelebrating) { SetBool(CelebratingParameterName, isCelebrating); }
  engine::Vec2 Direction() const { return direction_; }
  void SetDirection(engine::Vec2 direction);
  // Fires the trigger of that name.
  void DoAnimation(std::string_view animationName);

  void ShowNormalView();
  // While it is handled as an item.
  void ShowToolboxView();

  void SetAlpha(float alpha);
  void SetColor(engine::Color color) override;
  engine::Transform& ArtTransform() const override { return GetTransform(); }
  void SetSortingLayer(std::string_view sortingLayer) override;
  void SetSortingOrder(int order);

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  bool GetBool(std::string_view parameter) const;
  void SetBool(std::string_view parameter, bool value);
  // The bound skeleton alone, or else all that the art has. Warns in the caller's name where there are none.
  const std::vector<engine::Ref<engine::Renderer>>& RenderersFor(std::string_view caller);

  engine::Ref<engine::SkeletonRenderer> m_skeleton;
  engine::Ref<engine::Animator> m_animator;
  engine::Ref<engine::GameObject> m_artScalerRoot;
  engine::Ref<engine::GameObject> m_artRoot;
  engine::Ref<engine::GameObject> normalView;
  engine::Ref<engine::GameObject> toolboxView;

  std::vector<engine::Ref<engine::Renderer>> cachedRenderers_;
  engine::Vec2 direction_;
};

}  // namespace game
