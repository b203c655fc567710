#pragma once

#include "BubbleShooterFramework/bubbles/RidingBubble.h"

namespace engine {
class SkeletonData;
class SkeletonRenderer;
}  // namespace engine

namespace game {

// Haunts the coloured bubble in its cell and stands in for its art. Every other turn it is invisible: then
// that bubble is off the grid, and shots fly through. It goes when its bubble goes.
class GhostBubble : public shooter::RidingBubble,
                    public shooter::IHandleTurnStart,
                    public shooter::IHandleTurnEnd {
 public:
  static constexpr const char* VisibleKey = "GhostVis";
  static constexpr int GhostLayer = 1;
  static constexpr const char* VisibleClipName = "idle_eyesOpen";
  static constexpr const char* InvisibleClipName = "idle_eyesShut";

  bool IsVisible() const { return m_IsVisible; }
  void SetIsVisible(bool isVisible);
  bool IsInvisible() const { return !m_IsVisible; }
  void SetIsInvisible(bool isInvisible) { SetIsVisible(!isInvisible); }
  void UpdateVisibility();

  void SetAffectedBubble(IBubble* bubble) override;
  bool InLevelEditor() const { return isInLevelEditor; }
  void OnSegmentLoaded();

  int Layer() const override { return GhostLayer; }
  // Its bubble's.
  shooter::BubbleColorMask GetBubbleColorMask() const override;
  void SetBubbleColorMask(shooter::BubbleColorMask mask) override;
  shooter::BubbleColorMask PaintedColor() const override {
    return m_IsVisible ? GetBubbleColorMask() : shooter::BubbleColorMask::colorless;
  }
  bool IsObstacle() const override { return m_IsVisible; }
  bool IsPoppable() const override { return m_IsVisible && BaseBubble::IsPoppable(); }
  void Pop() override;
  void Drop() override { Pop(); }

  void OnTurnStart() override { UpdateVisibility(); }
  void OnTurnEnd() override { SetIsVisible(!m_IsVisible); }

  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;
  void OnDespawn() override;

 protected:
  void OnUpdate() override;

 private:
  void FindArt();
  engine::Routine Refresh();
  void OnAffectedBubblePopped(IBubble* bubble) override { HandleAffectedBubbleDroppedOrPopped(bubble); }
  void OnAffectedBubbleDropped(IBubble* bubble) override { HandleAffectedBubbleDroppedOrPopped(bubble); }
  void HandleAffectedBubbleDroppedOrPopped(IBubble* bubble);

  void TakeBubbleOffGrid();
  void PutBubbleBack();

  void SetColorBasedOn(const IBubble* underBubble) const;
  void ShowVisibility() const;

  bool m_IsVisible = false;
  bool isInLevelEditor = false;
  bool isAlone_ = false;  // In the editor, where a file may have it over nothing.
  // Nobody but the ghost knows of its bubble then.
  bool isBubbleOffGrid_ = false;
  engine::RoutineHandle refresh_;
  engine::Ref<engine::Animator> artAnimator_;
  std::vector<engine::Ref<engine::SkeletonRenderer>> skeletons_;
};

// The skeleton for those parts of a ghost's art that name none.
class SkeletonReference : public engine::Component {
 public:
  std::shared_ptr<engine::SkeletonData> skeletonDataAsset;
  void Fields(engine::Fields& f) override;
};

}  // namespace game
