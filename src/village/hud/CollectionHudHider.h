#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"

namespace engine {
class CanvasGroup;
class Graphic;
class RectTransform;
}  // namespace engine

namespace game {

// Takes the buttons out of the way while the player handles the village, and brings them back a moment after.
class CollectionHudHider : public engine::Component {
 public:
  // For tutorials that point at the buttons: HubKeptInView.
  static inline engine::PerRun<bool> IsForceActive;

  // What happens on the placemat.
  void BeginDragOfCollectionScreen() { m_isCollectionScreenBeingDragged = true; }
  void EndDragOfCollectionScreen() { m_isCollectionScreenBeingDragged = false; }
  void OnPointerDown();
  void OnPointerUp() { m_pointerDownTime.reset(); }

  // Where something of the hub is seen, in pixels.
  std::vector<engine::Rect> Covered();

  // One frame toward the place on the screen, or the one beside it.
  void AnimationUpdate(bool isOn);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  using Group = std::vector<engine::Ref<engine::RectTransform>>;
  struct Element {
    engine::Ref<engine::RectTransform> rect;
    engine::Vec2 in, out;
  };

  Group m_topHud, m_bottomHud, m_leftHud, m_rightHud;
  std::vector<engine::Ref<engine::CanvasGroup>> m_canvasGroups;
  float m_moveBy = 235;
  float m_lerpFactor = 10;
  float m_noInputDurationThreshold = 1;
  float m_holdTreshold = 0.25f;

  std::vector<Element> elements_;
  // What can be seen of them; found anew when any object has come, gone or been switched since.
  std::vector<engine::Graphic*> seen_;
  std::uint64_t structures_ = 0;
  bool m_isCollectionScreenBeingDragged = false;
  std::optional<double> m_pointerDownTime;
  bool m_noInput = true;
  double returnTime_ = 0;
  float away_ = 0;  // From 0, in place, to 1.
};

// As long as it lives, the buttons give way to nothing.
struct HubKeptInView {
  HubKeptInView() { *CollectionHudHider::IsForceActive = true; }
  HubKeptInView(const HubKeptInView&) = delete;
  ~HubKeptInView() { *CollectionHudHider::IsForceActive = false; }
};

}  // namespace game
